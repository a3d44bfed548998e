// What the castle earns while nobody plays, and rewards that are told in hours of it.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/master_info.h"
#include "core/static_value.h"
#include "data/campaign/campaign_map.h"
#include "data/campaign/campaign_utils.h"
#include "data/goods/gear_data.h"
#include "data/goods/gemstone_data.h"
#include "data/profile/premium.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_profile_data.h"
#include "data/talents/talent_data.h"
#include "data/user_data.h"

namespace {
const TimeSpan kLongest = TimeSpan::OfMinutes(StaticValue::MAX_IDLE_TIME_BY_MINUTES);

int Rounded(float amount) { return int(std::nearbyint(amount)); }

// Draws once for each minute of an absence, from one to another.
class IdleFinds {
public:
  IdleFinds(int from, int minutes, std::vector<RewardData>& found) : from(from), minutes(minutes), found(found) {}

  void DrawGemstones() {
    EachMinute([&] {
      const float drawn = chance.Unit();
      const int level = drawn <= 0.00005f ? 3 : drawn <= 0.0002f ? 2 : drawn <= 0.002f ? 1 : 0;
      if (level == 0) return;
      const GemstoneID id = GameData::staticData.gemstones->GetRandomGemstone(level);
      if (id != GemstoneID::NONE) found.emplace_back(RewardGemstoneDetail{id});
    });
  }

  void DrawGears(const GearDropData& drop) {
    if (GameData::staticData.gears->GetListGearBySet(drop.setId).empty()) return;
    EachMinute([&] {
      if (!chance.Roll(drop.rateDropPerMinute)) return;
      const GearID id = GameData::staticData.gears->GetRandomGearBySet(drop.setId)->id;
      found.emplace_back(RewardGearDetail{id});
    });
  }

  // Better emblems need longer absences.
  void DrawEmblems(const CampaignMapData& map) {
    EachMinute([&] {
      if (minutes >= 5 && chance.Roll(map.rateEmblemLv1)) Find(ItemType::SIGNATURE_ITEM_MATERIAL_LV_1);
      if (minutes >= 30 && chance.Roll(map.rateEmblemLv2)) Find(ItemType::SIGNATURE_ITEM_MATERIAL_LV_2);
      if (minutes >= 90 && chance.Roll(map.rateEmblemLv3))
        Find(ItemType(chance.Whole(int(ItemType::SIGNATURE_ITEM_MATERIAL_LV_3_FIRE),
                                   int(ItemType::SIGNATURE_ITEM_MATERIAL_LV_3_DARK))));
    });
  }

private:
  template <class Draw>
  void EachMinute(Draw draw) {
    for (int minute = from; minute < minutes; ++minute) draw();
  }
  void Find(ItemType type) { found.push_back({type, 1}); }

  int from, minutes;
  std::vector<RewardData>& found;
};

const CampaignStageData* StageForHours() {
  const CampaignStageData* stage = CampaignUtils::CurrentStageData();
  if (!stage) DebugCustom::LogError("currentStageData NULL");
  return stage;
}
}  // namespace

// ---- the clock
// What has gathered during a membership stays when that ends.
double UserCampaignData::GetAfkTimeInSeconds() const {
  const DateTime now = MasterInfo::GetCurrentDateTime();
  const DateTime fastUntil = VipUtils::IsUnlockX2IdleSpeed() ? now : std::min(now, User().profile.timeExpiredPremium);
  const double fast = std::max((fastUntil - lastTimeGetAfkRewards).TotalSeconds(), 0.0);
  const double seconds = (now - lastTimeGetAfkRewards).TotalSeconds() + fast * PremiumUtils::IDLE_SPEED_BONUS;
  return std::clamp(seconds, 0.0, kLongest.TotalSeconds());
}

void UserCampaignData::FillAfkTime() {
  lastTimeGetAfkRewards = MasterInfo::GetCurrentDateTime() - kLongest;
  isDataChanged = true;
}

// ---- what the player gets
// What was found stays when he looks again: another look is no other draw.
const std::vector<RewardData>& UserCampaignData::LookAtIdleRewards() {
  const int minutes = int(GetAfkTimeInSeconds() / 60);
  if (idle.since != lastTimeGetAfkRewards || minutes < idle.minutes)  // less when the device's clock was fast
    idle = {.since = lastTimeGetAfkRewards};
  const CampaignStageData* stage = StageForHours();
  if (!stage) return idle.rewards;
  std::ranges::copy(stage->DrawIdleFinds(std::exchange(idle.minutes, minutes), minutes),
                    std::back_inserter(idle.finds));
  idle.rewards = stage->GetIdleRewards(minutes, idle.finds);
  std::erase_if(idle.rewards,
                [](const RewardData& reward) { return reward.quantity <= 0; });  // too short a time for one
  return idle.rewards;
}

std::vector<RewardData> UserCampaignData::ClaimIdleRewards(int times) {
  return ClaimIdleRewards(times, LookAtIdleRewards());
}

bool UserCampaignData::IsMultiplied(const RewardData& reward) {
  return reward.type == ItemType::GOLD || reward.type == ItemType::TOKEN_LEVEL_UP;
}

std::vector<RewardData> UserCampaignData::ClaimIdleRewards(int times, std::vector<RewardData> claimed) {
  for (RewardData& reward : claimed)
    if (IsMultiplied(reward)) reward.quantity *= times;
  ResetAfkTime();
  claimed = ItemUtils::Receive(claimed, "idle_rewards");
  PostEvent(EventID::CollectIdleRewards);
  return claimed;
}

// ---- a stage's income
int CampaignStageData::GetIdleExp(int minutes) const { return std::max(minutes, 0) * expAccountPerMinute; }
int CampaignStageData::GetIdleGold(int minutes) const { return std::max(minutes, 0) * goldPerMinute; }
int CampaignStageData::GetIdleTokens(int minutes) const {
  return Rounded(float(std::max(minutes, 0)) / 60 * float(tokenPerHour));
}

IdleBonus IdleBonus::OfPlayer() {
  const float talent = TalentUtils::GetIdleRewardBonus();
  return {.exp = VipUtils::GetIdleExpBonus(),
          .gold = VipUtils::GetIdleGoldBonus() + talent,
          .tokens = VipUtils::GetIdleTokenBonus() + talent};
}

std::vector<RewardData> CampaignStageData::GetIdleRewards(int minutes, const std::vector<RewardData>& finds) const {
  DebugCustom::LogFormat("[GetIdleRewards] mins={0}", minutes);
  if (minutes <= 0) return {};
  minutes = std::min(minutes, StaticValue::MAX_IDLE_TIME_BY_MINUTES);
  const IdleBonus bonus = IdleBonus::OfPlayer();
  const auto withBonus = [](int income, float share) { return Rounded((1 + share) * float(income)); };
  std::vector<RewardData> rewards{{ItemType::EXP, withBonus(GetIdleExp(minutes), bonus.exp)},
                                  {ItemType::GOLD, withBonus(GetIdleGold(minutes), bonus.gold)},
                                  {ItemType::TOKEN_LEVEL_UP, withBonus(GetIdleTokens(minutes), bonus.tokens)}};
  std::ranges::copy(finds, std::back_inserter(rewards));
  return Shorten(rewards);
}

std::vector<RewardData> CampaignStageData::DrawIdleFinds(int from, int minutes) const {
  std::vector<RewardData> found;
  IdleFinds finds(from, std::min(minutes, StaticValue::MAX_IDLE_TIME_BY_MINUTES), found);
  if (id >= CampaignUtils::STAGE_UNLOCK_GEMSTONES) finds.DrawGemstones();
  for (const GearDropData& drop : gearDropData) finds.DrawGears(drop);
  if (const CampaignMapData* map = GameData::staticData.campaign->GetMapDataByStageId(id)) finds.DrawEmblems(*map);
  return found;
}

std::vector<RewardData> CampaignStageData::GetTimeMachineRewards(int hours, int count) const {
  if (hours <= 0 || count <= 0) return {};
  return {{ItemType::GOLD, GetIdleGold(hours * 60) * count},
          {ItemType::TOKEN_LEVEL_UP, GetIdleTokens(hours * 60) * count},
          {ItemType::EXP, GetIdleExp(hours * 60) * count}};
}

// ---- hours of income
int CampaignUtils::GetIdleGold(float hours, const CampaignStageData* stage) {
  constexpr float kLeastPerHour = 3000;
  if (!stage) stage = StageForHours();
  return stage ? Rounded(std::max(float(stage->GetIdleGold(int(hours * 60))), hours * kLeastPerHour)) : 0;
}
int CampaignUtils::GetIdleExp(float hours) {
  constexpr float kLeastPerHour = 600;
  const CampaignStageData* stage = StageForHours();
  return stage ? Rounded(std::max(float(stage->GetIdleExp(int(hours * 60))), hours * kLeastPerHour)) : 0;
}
int CampaignUtils::GetIdleTokens(float hours, const CampaignStageData* stage) {
  if (!stage) stage = StageForHours();
  return stage ? stage->GetIdleTokens(int(hours * 60)) : 0;
}
