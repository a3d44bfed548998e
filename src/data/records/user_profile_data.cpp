#include "data/records/user_profile_data.h"

#include "core/event_dispatcher.h"
#include "core/game_config.h"
#include "core/home_arrival.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/services/analytics.h"
#include "data/profile/account_level.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_turret_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "engine/base/utf8.h"
#include "engine/platform/device.h"

// ---- name, avatar and frame
void UserProfileData::RandomAvatar() {
  const StaticHeroData& heroes = GameData::staticData.units->heroes;
  ChangeAvatar(int(heroes[std::size_t(looks.Index(int(heroes.size())))].id));
}

void UserProfileData::LoadNewUserInfo() {
  RandomAvatar();
  isDataChanged = true;
}

void UserProfileData::SetNewUserName() {
  const std::string id = ThisDevice().Id();
  userName = "PLAYER_" + ToUpper(id.substr(id.size() - std::min<std::size_t>(id.size(), 6)));
  isChangedName = false;
  isDataChanged = true;
}

void UserProfileData::ChangeName(const std::string& newName) {
  if (newName.empty()) return;
  userName = newName;
  isChangedName = true;
  isDataChanged = true;
  PostEvent(EventID::ChangeName);
}

void UserProfileData::ChangeAvatar(int id) {
  if (id == avatarId) return;
  avatarId = id;
  isDataChanged = true;
  PostEvent(EventID::ChangeAvatar);
}

bool UserProfileData::IsAcquiredFrame(int id) const {
  return id == 0 || std::count(acquiredFrames.begin(), acquiredFrames.end(), id) > 0;
}

void UserProfileData::UnlockFrame(int id) { AddOnce(acquiredFrames, id); }

void UserProfileData::ChangeFrame(int id) {
  if (!IsAcquiredFrame(id)) return DebugCustom::LogError(Format("Frame not acquired={0}", id));
  if (id == frameId) return;
  frameId = id;
  isDataChanged = true;
  PostEvent(EventID::ChangeFrame);
}

// ---- exp and VIP points
int UserProfileData::GetQuantityHave(ItemType type) const {
  if (type == ItemType::EXP) return exp;
  if (type == ItemType::VIP_POINT) return vipPoints;
  DebugCustom::LogError("Variable not in profileData=" + NameOf(type));
  return 0;
}

void UserProfileData::Receive(ItemType type, int quantity) {
  if (quantity <= 0) return;
  isDataChanged = true;
  if (type == ItemType::EXP) return ReceiveAccountExp(quantity);
  if (type == ItemType::VIP_POINT) return ReceiveVipPoints(quantity);
  DebugCustom::LogError("Type not in profile=" + NameOf(type));
}

int UserProfileData::GetAccountLevel() const { return GameData::staticData.accountLevels->GetLevelByExp(exp); }
float UserProfileData::GetAccountLevelProgress() const {
  return GameData::staticData.accountLevels->GetLevelProgress(exp);
}

void UserProfileData::ReceiveAccountExp(int quantity) {
  constexpr int kGemsPerLevel = 10;
  const int levelBefore = GetAccountLevel();
  exp += quantity;
  exp = std::min<int>(exp, GameData::staticData.accountLevels->MaxExp());
  if (const int levelAfter = GetAccountLevel(); levelAfter > levelBefore) {
    const std::vector<RewardData> rewards{{ItemType::GEM, kGemsPerLevel * (levelAfter - levelBefore)}};
    ItemUtils::Receive(rewards, "level_up_account");
    PostEvent(EventID::LevelUp, LevelUpData{levelBefore, levelAfter, rewards});
  }
  PostEvent(EventID::ReceiveAccountExp, quantity);
}

void UserProfileData::ReceiveVipPoints(int value) {
  ThisRun<HomeArrival>().lastVipLevel = VipUtils::GetCurrentVipLevel();  // the header compares
  vipPoints += value;
  PostEvent(EventID::ReceiveVipPoint, value);
}

void UserProfileData::ReceiveVipDailyGifts(bool showRewards) {
  const VipData* vip = VipUtils::GetCurrentVipLevel() > 0 ? VipUtils::GetCurrentVipData() : nullptr;
  if (!vip || isReceiveVipGiftToday) return;
  isReceiveVipGiftToday = true;
  isDataChanged = true;
  BringGifts(vip->GetDailyRewards(), false, showRewards);
}

void UserProfileData::ClaimVipRewards(int vipId) { AddOnce(claimedVipRewards, vipId); }

bool UserProfileData::HasVipRewards(int first, int last) const {
  for (int level = first; level <= std::min(last, VipUtils::GetCurrentVipLevel()); ++level)
    if (std::ranges::count(claimedVipRewards, level) == 0) return true;
  return false;
}

// ---- what is counted each day
namespace {
void CountUpTo(int limit, int& count) { count = std::min(count + 1, limit); }
}  // namespace

void UserProfileData::WatchAdsSpin() {
  CountUpTo(StaticValue::DAILY_LIMIT_WATCH_ADS_SPIN, countWatchAdsSpin);
  isDataChanged = true;
}

void UserProfileData::WatchAdsOpenChestFreeGems() {
  CountUpTo(StaticValue::DAILY_LIMIT_FREE_GEM_CHEST, countWatchAdsOpenChestFreeGems);
  isDataChanged = true;
}

void UserProfileData::ExchangeGold(int index) {
  if (index == 0) CountUpTo(StaticValue::DAILY_LIMIT_EXCHANGE_GOLD, countWatchAdsExchangeGold);
  if (index == 1) ++countExchangeGold2;
  if (index == 2) ++countExchangeGold3;
  isDataChanged = true;
}

void UserProfileData::WatchAdWinCampaign() {
  countSkipAdsCampaign = 0;
  isWatchedAdsCampaign = true;
  isDataChanged = true;
}

bool UserProfileData::IsBestAdDue() const {
  constexpr int kPatience = 5;
  return !isWatchedAdsCampaign || countSkipAdsCampaign > kPatience;
}

void UserProfileData::SkipAdCampaign() {
  if (!IsBestAdDue()) {
    ++countSkipAdsCampaign;
    isDataChanged = true;
  }
  DebugCustom::LogFormat("SkipAdCampaign, count={0}", countSkipAdsCampaign);
}

void UserProfileData::TrackWatchAds() {
  ++totalAdsWatched;
  isDataChanged = true;
  for (const int milestone : {10, 20, 50})
    if (totalAdsWatched == milestone) Service<Analytics>().ReportEvent(Format("Watch {0} videos ads", milestone));
}

bool UserProfileData::IsAvailableShowRate() const { return !isRated && !isShowedRateToday && countShowRate < 3; }

void UserProfileData::ShowPopupRate() {
  isShowedRateToday = true;
  ++countShowRate;
  isDataChanged = true;
}

void UserProfileData::OpenStoreRate() {
  isRated = true;
  isDataChanged = true;
}

// ---- tutorials and gift codes
bool UserProfileData::IsCompletedTutorial(TutorialType type) const {
  return std::count(completedTutorials.begin(), completedTutorials.end(), SavedId(type)) > 0;
}

void UserProfileData::SetCompleteTutorial(TutorialType type) { AddOnce(completedTutorials, type); }

bool UserProfileData::HasTutorialGiven(TutorialType type) const {
  return std::ranges::count(givenTutorials, SavedId(type)) > 0;
}

void UserProfileData::NoteTutorialGift(TutorialType type) { AddOnce(givenTutorials, type); }

bool UserProfileData::IsCompletedAllTutorials() const {
  const auto& all = NamesOf(TutorialType()).All();
  return std::all_of(all.begin(), all.end(),
                     [&](const auto& tutorial) { return IsCompletedTutorial(TutorialType(tutorial.first)); });
}

void UserProfileData::CompleteAllTutorials() {
  for (const auto& [type, name] : NamesOf(TutorialType()).All()) SetCompleteTutorial(TutorialType(type));
}

void UserProfileData::OpenTutorialChest() {
  isOpenedTutorialChest = true;
  isDataChanged = true;
}

bool UserProfileData::IsUsedGiftcode(const std::string& code) const {
  return std::count(usedGiftcodes.begin(), usedGiftcodes.end(), code) > 0;
}

void UserProfileData::UseGiftcode(const std::string& code) { AddOnce(usedGiftcodes, code); }

// ---- the last real-time team
SaveTeamData UserProfileData::GetLastPlayedTeam() const {
  const UserData& user = User();
  SaveTeamData team{lastPlayedTeam.turretId};
  if (!user.turrets.IsAcquired(team.turretId)) team.turretId = GameConfig::Instance()->startingTurret.id;
  for (const auto& [slot, hero] : lastPlayedTeam.heroes)
    if (slot >= 0 && slot <= 3 && user.heroes.IsAcquired(hero)) team.heroes[slot] = hero;
  return team;
}

void UserProfileData::SaveLastPlayedTeam(const SaveTeamData& team) {
  lastPlayedTeam = team;
  isDataChanged = true;
}
