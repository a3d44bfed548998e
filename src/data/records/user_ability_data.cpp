#include "data/records/user_ability_data.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/master_info.h"
#include "core/static_value.h"
#include "data/campaign/campaign_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/talents/talent_data.h"
#include "data/user_data.h"

// ---- points
int UserAbilityData::GetQuantityHave(ItemType type) const {
  return type == ItemType::TALENT_POINTS ? int(talentPoints) : 0;
}

void UserAbilityData::Receive(ItemType type, int quantity) {
  if (quantity > 0) Adjust(type, quantity);
}
void UserAbilityData::Consume(ItemType type, int quantity) {
  if (quantity > 0) Adjust(type, -quantity);
}
void UserAbilityData::Adjust(ItemType type, int change) {
  isDataChanged = true;
  if (type != ItemType::TALENT_POINTS) return DebugCustom::LogError(Format("Type not in ability={0}", NameOf(type)));
  AdjustTalentPoints(change);
}
void UserAbilityData::AdjustTalentPoints(int quantity) {
  talentPoints = std::max(0, talentPoints + quantity);
  isDataChanged = true;
}

// ---- levels
int UserAbilityData::GetTalentLevel(TalentID id) const { return upgradedTalents.ValueOr(id, 0); }

int UserAbilityData::GetTotalTalentLevels() const {
  int total = 0;
  for (const auto& [id, level] : upgradedTalents) total += level;
  return total;
}

int UserAbilityData::GetGoldRequireUpgradeNextTalent() const {
  const float levels = float(GetTotalTalentLevels());
  return int(std::nearbyint(levels * 200 + 1000 + levels * levels * levels * 0.0033333334f));
}

int UserAbilityData::GetTalentPointRequireUpgradeNextTalent() const { return GetTotalTalentLevels() / 30 + 1; }

std::vector<TalentID> UserAbilityData::GetUnmaxTalent(Tier tier) const {
  std::vector<TalentID> talents;
  for (const TalentData* talent : GameData::staticData.talents->GetTalentByTier(tier))
    if (GetTalentLevel(talent->id) < talent->GetMaxLevel()) talents.push_back(talent->id);
  return talents;
}

void UserAbilityData::UpgradeTalent(TalentID id) {
  ++upgradedTalents[id];
  isDataChanged = true;
}

TalentID UserAbilityData::UpgradeRandomTalent() {
  std::vector<TalentID> draw;
  for (const Tier tier : {Tier::R, Tier::SR, Tier::SSR})
    for (const TalentID id : GetUnmaxTalent(tier))
      draw.insert(draw.end(), std::size_t(TalentTierData::Of(tier).weight), id);
  if (draw.empty()) return TalentID::NONE;
  const TalentID drawn = draw[std::size_t(chance.Index(int(draw.size())))];
  UpgradeTalent(drawn);
  return drawn;
}

// ---- the store
void UserAbilityData::ActiveTalentSystem() {
  if (isActiveTalentSystem) return;
  isActiveTalentSystem = true;
  idleTalentPoints = 0;
  StartRecovering();
}

// Without the server's time, ValidateData does it as soon as that is known.
void UserAbilityData::StartRecovering() {
  isDataChanged = true;
  isRecoveringTalentPoints = MasterInfo::IsFetchedData();
  if (isRecoveringTalentPoints) lastTimeRecoverTalentPoints = MasterInfo::GetCurrentDateTime();
}

int UserAbilityData::HoursToRecover() const {
  if (!isActiveTalentSystem || !isRecoveringTalentPoints || !MasterInfo::IsFetchedData()) return 0;
  return int((MasterInfo::GetCurrentDateTime() - lastTimeRecoverTalentPoints).TotalHours());
}

void UserAbilityData::RecoverTalentPoints(int quantity) {
  if (!isActiveTalentSystem) return;
  StartRecovering();
  idleTalentPoints = std::min(idleTalentPoints + quantity, StaticValue::MAX_TALENT_POINTS_IDLE);
  if (idleTalentPoints == StaticValue::MAX_TALENT_POINTS_IDLE) isRecoveringTalentPoints = false;
  PostEvent(EventID::RecoverTalentPoint, quantity);
}

void UserAbilityData::ClaimIdleTalentPoints() {
  if (idleTalentPoints <= 0) return;
  Receive(ItemType::TALENT_POINTS, idleTalentPoints);
  idleTalentPoints = 0;
  if (!isRecoveringTalentPoints) StartRecovering();
}

void UserAbilityData::ViewAdsFasterRecoverTalentPoint() {
  if (countViewAdsFastRecover >= StaticValue::DAILY_LIMIT_WATCH_ADS_FASTER_RECOVER_TALENT) return;
  constexpr int kSooner = StaticValue::TIME_REDUCE_BY_FASTER_RECOVER_TALENT_POINTS;
  lastTimeRecoverTalentPoints = lastTimeRecoverTalentPoints - TimeSpan::OfSeconds(kSooner);
  ++countViewAdsFastRecover;
  isDataChanged = true;
}

bool UserAbilityData::IsNotifyTalent() const { return idleTalentPoints > 0 || HoursToRecover() > 0; }

// ---- the record
void UserAbilityData::ValidateData() {
  for (auto& [id, level] : upgradedTalents)
    if (const TalentData* talent = GameData::staticData.talents->Find(TalentID(id)))
      Limit(level, 0, talent->GetMaxLevel());
  if (!MasterInfo::IsFetchedData()) return;
  if (HasReached(CampaignUtils::STAGE_UNLOCK_TALENT)) {
    ActiveTalentSystem();
    if (idleTalentPoints < StaticValue::MAX_TALENT_POINTS_IDLE && !isRecoveringTalentPoints) StartRecovering();
  }
  if (lastTimeRecoverTalentPoints <= MasterInfo::GetCurrentDateTime()) return;
  lastTimeRecoverTalentPoints = MasterInfo::GetCurrentDateTime();
  isDataChanged = true;
}

void UserAbilityData::RefreshNewDay() {
  countViewAdsFastRecover = 0;
  isDataChanged = true;
}

float TalentUtils::GetIdleRewardBonus() {
  const int level = User().abilities.GetTalentLevel(TalentID::INCREASE_IDLE_REWARDS);
  const TalentData* talent = GameData::staticData.talents->Find(TalentID::INCREASE_IDLE_REWARDS);
  return talent ? talent->GetValueBonus(level, false) : 0;
}
