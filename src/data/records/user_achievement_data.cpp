#include "data/records/user_achievement_data.h"

#include <algorithm>

#include "data/campaign/campaign_utils.h"
#include "data/missions/achievement_data.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_castle_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"

// ---- one achievement
const AchievementData* UserAchievement::GetStaticData() const {
  return GameData::staticData.achievements->GetData(type);
}

std::int64_t UserAchievement::GetProgress() const {
  const UserData& user = User();
  switch (type) {
    case MissionType::ACCOUNT_LEVEL: return user.profile.GetAccountLevel();
    case MissionType::CASTLE_LEVEL: return user.castle.level;
    case MissionType::HERO_LEVEL: return user.heroes.GetHighestLevel();
    case MissionType::HERO_6_STARS:
      return std::ranges::count_if(user.heroes.acquired,
                                   [](const auto& hero) { return hero.second.quality > int(Quality::LEGENDARY); });
    case MissionType::COMPLETE_CAMPAIGN_MAP: return CampaignUtils::GetLastCompletedMap();
    case MissionType::WORLD_BOSS_POINT: return user.challenges.worldBossHighestScore;
    case MissionType::COMPLETE_DUNGEON: return user.challenges.countCompleteDungeon;
    case MissionType::ARENA_VICTORY: return user.challenges.arenaWins;
    case MissionType::ARENA_POINTS: return user.challenges.arenaHighestPoints;
    case MissionType::PURCHASE_SHOP_ARENA: return user.purchases.countBuyShopArena;
    case MissionType::PURCHASE_SHOP_DUNGEON: return user.purchases.countBuyShopDungeon;
    default: DebugCustom::LogError("Not implements=" + NameOrNumber(type)); return 0;
  }
}

const AchievementMilestone& UserAchievement::GetCurMilestone() const {
  const auto& milestones = GetStaticData()->milestones;
  return milestones.at(std::min(std::size_t(claimedTimes), milestones.size() - 1));
}
std::int64_t UserAchievement::GetCurTarget() const { return GetCurMilestone().requirement; }
std::string UserAchievement::GetDescription() const { return GetStaticData()->GetDescription(GetCurTarget()); }

bool UserAchievement::IsCompleted() const {
  const AchievementData* data = GetStaticData();
  return data && claimedTimes >= int(data->milestones.size());
}
bool UserAchievement::IsReady() const { return GetStaticData() && !IsCompleted() && GetProgress() >= GetCurTarget(); }

bool UserAchievement::Claim() {
  if (!IsReady()) return false;
  ++claimedTimes;
  return User().achievements.isDataChanged = true;
}

// ---- the record
void UserAchievementData::AddMissing() {
  for (const AchievementData& data : *GameData::staticData.achievements)
    if (!inventory.Has(data.type)) AddAchievement({data.type});
}

void UserAchievementData::AddAchievement(const UserAchievement& data) {
  inventory[data.type] = data;
  isDataChanged = true;
}

bool UserAchievementData::IsAnythingReady() const {
  return std::ranges::any_of(inventory, [](const auto& one) { return one.second.IsReady(); });
}

void UserAchievementData::ValidateData() {
  IdMap<UserAchievement> known;
  for (const auto& [type, achievement] : inventory) {
    const AchievementData* data = GameData::staticData.achievements->Find(MissionType(type));
    if (!data) {
      DebugCustom::LogError(Format("Remove invalid achievement={0}", int(type)));
      continue;
    }
    known[type] = {data->type, std::min(achievement.claimedTimes, int(data->milestones.size()))};
  }
  hasDroppedData = ToText(known) != ToText(inventory);
  isDataChanged |= hasDroppedData;
  inventory = std::move(known);
  AddMissing();
}
