#include "startup/tutorial/tutorial_controller.h"

#include "core/debug_custom.h"
#include "core/game_config.h"
#include "core/ids/heroes.h"
#include "core/ids/profile.h"
#include "core/ui/popup_notice.h"
#include "data/campaign/campaign_utils.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_castle_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/base/content_files.h"
#include "engine/base/utf8.h"
#include "startup/tutorial/tutorial.h"

COMPONENT(TutorialController)

namespace {
std::string FileOf(TutorialType type) { return "tutorials/" + ToLower(NameOf(type)); }

// Lessons that the player's progress has made pointless count as done.
void ValidateData() {
  using enum TutorialType;
  UserData& user = User();
  const int stage = user.campaign.currentStageId;
  const std::size_t heroes = user.heroes.acquired.size();
  const auto Skip = [&](bool isPointless, std::initializer_list<TutorialType> types) {
    if (!isPointless) return;
    for (const TutorialType type : types) user.profile.SetCompleteTutorial(type);
  };
  Skip(stage >= 102, {WELCOME, CONTROL_TURRET, SWITCH_AUTO_MODE, USE_SKILL_TURRET});
  Skip(stage >= 103 || heroes >= 2, {GET_FIRST_HERO, USE_DALTON_GRENADE_AND_RECHARGE_MANA});
  const bool hasJustMetPavel = heroes <= 2 && user.heroes.IsAcquired(HeroID::PAVEL) && user.castle.level < 2;
  Skip(stage >= 104 || (stage == 103 && !hasJustMetPavel), {GET_SECOND_HERO});
  Skip(stage >= 105 || user.profile.isClaimedLoginRewardToday, {CLAIM_REWARDS});
  Skip(stage >= 111, {LEVEL_UP_HERO_AND_TURRET});
  Skip(stage > CampaignUtils::STAGE_UNLOCK_SHOP || user.profile.isOpenedTutorialChest, {SUMMON_AND_EVOLVE_HERO});
  Skip(stage > CampaignUtils::STAGE_UNLOCK_GEMSTONES, {GEMSTONE});
  Skip(stage > CampaignUtils::STAGE_UNLOCK_TALENT, {TALENT});
}
}  // namespace

void TutorialController::OnCreate() {
  PopupNotice::Confirmed().Connect(*this, [] {
    if (SceneName() != "Login") Next();
  });
}

bool TutorialController::Begin(TutorialType type) {
  const Ref<TutorialController> controller = Instance();
  return controller && controller->BeginAllowed(type);
}

bool TutorialController::Begin(TutorialType type, const std::vector<RewardData>& needed) {
  std::vector<RewardData> missing = needed;
  for (RewardData& item : missing) item.quantity -= std::min(item.quantity, ItemUtils::GetQuantityHave(item));
  std::erase_if(missing, [](const RewardData& item) { return item.quantity == 0; });
  if (missing.empty()) return Begin(type);
  if (User().profile.HasTutorialGiven(type) || !Begin(type)) return false;
  ItemUtils::Receive(missing, "lesson");
  User().profile.NoteTutorialGift(type);
  return true;
}

bool TutorialController::IsDue(TutorialType type) {
  const Ref<TutorialController> controller = Instance();
  return controller && controller->IsWanted(type);
}

bool TutorialController::IsWanted(TutorialType type) const {
  if (!GameConfig::Instance()->isEnableTutorial) return false;
  ValidateData();
  return !IsCompleted(type) && !givenUp.contains(type) && HasContent(FileOf(type));
}

bool TutorialController::BeginAllowed(TutorialType type) {
  if (!IsWanted(type)) return false;
  if (tutorialInstance) {
    DebugCustom::LogError("Tutorial instance exists, type=" + NameOf(curTutorialType));
    return false;
  }
  tutorialInstance = Object::Instantiate(FileOf(type), &object).Get<Tutorial>();
  curTutorialType = type;
  tutorialInstance->Begin(*this);
  DebugCustom::Log("[BEGIN TUTORIAL] " + NameOf(type));
  return true;
}

void TutorialController::Next() {
  const Ref<TutorialController> controller = Instance();
  if (controller && controller->tutorialInstance) controller->tutorialInstance->Next();
}

void TutorialController::GiveUp() {
  const Ref<TutorialController> controller = Instance();
  if (!controller || !controller->tutorialInstance) return;
  DebugCustom::LogWarning("Lesson left: " + NameOf(controller->curTutorialType));
  controller->givenUp.insert(controller->curTutorialType);
  controller->End();
}

void TutorialController::StepAside(bool isAside) {
  const Ref<TutorialController> controller = Instance();
  if (controller && controller->tutorialInstance) controller->tutorialInstance->StepAside(isAside);
}

bool TutorialController::IsTeaching() {
  const Ref<TutorialController> controller = Instance();
  return IsActivating() && !controller->tutorialInstance->IsCovered();
}

bool TutorialController::PointsInto(const Object& group) {
  const Ref<TutorialController> controller = Instance();
  return IsActivating() && controller->tutorialInstance->PointsInto(group);
}

void TutorialController::Forget() {
  const Ref<TutorialController> controller = Instance();
  if (!controller) return;
  controller->givenUp.clear();
  if (controller->tutorialInstance) controller->End();
}

TutorialType TutorialController::CurTutorialType() {
  const Ref<TutorialController> controller = Instance();
  return controller ? controller->curTutorialType : TutorialType::NONE;
}

bool TutorialController::IsCompleted(TutorialType type) { return User().profile.IsCompletedTutorial(type); }
bool TutorialController::IsCompletedAllTutorials() { return User().profile.IsCompletedAllTutorials(); }

void TutorialController::SetComplete(TutorialType type) {
  if (!tutorialInstance) return DebugCustom::LogError("Tutorial Instance NULL");
  DebugCustom::Log("[COMPLETE TUTORIAL] " + NameOf(type));
  End();
}

void TutorialController::End() {
  std::exchange(tutorialInstance, {})->End();
  curTutorialType = TutorialType::NONE;
}
