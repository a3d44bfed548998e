#include "home/lobby/first_lessons.h"

#include "core/home_arrival.h"
#include "core/home_screen.h"
#include "core/ids/gemstones.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/ids/profile.h"
#include "core/ids/turrets.h"
#include "data/campaign/campaign_utils.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_castle_data.h"
#include "data/records/user_mission_data.h"
#include "data/records/user_profile_data.h"
#include "data/units/level_up_cost.h"
#include "data/user_data.h"
#include "home/lobby/gold_gift.h"
#include "startup/tutorial/tutorial_controller.h"

namespace {
// The upgrade tab opens where the lessons expect it.
void ResetUpgradeTab() {
  HomeArrival& home = ThisRun<HomeArrival>();
  home.upgradePage = MenuUpgradeType::HEROES;
  home.upgradeHero = HeroID::DALTON;
  home.upgradeTurret = TurretID::BALISTA;
}

// Today's first rewards wait: of the calendar, of a mission, and of the chest.
bool DoRewardsWait() {
  const MissionProgressData& missions = User().missions.daily;
  return !User().profile.isClaimedLoginRewardToday && missions.claimedChests.empty() &&
         missions.GetNumberReadyMission() > 0 && User().campaign.GetAfkTimeInSeconds() >= kLeastAfkSecondsInLesson;
}

// The castle's next level has room for the second hero. The gift is worth far more than that: who has left the lesson
// and spent some of it can still do all that it asks.
bool BeginWithSecondHero() {
  constexpr TutorialType kLesson = TutorialType::GET_SECOND_HERO;
  constexpr int kGift = 15000;
  const int price = GameData::staticData.castleLevelUpCost->GetGoldToNextLevel(User().castle.level);
  const int needed = User().profile.HasTutorialGiven(kLesson) ? price : kGift;
  ThisRun<GoldGift>() = {.quantity = std::max(0, needed - ItemUtils::GetQuantityHave(ItemType::GOLD))};
  return TutorialController::Begin(kLesson, {{ItemType::GOLD, needed}});
}

bool BeginGrowing(HomeNavigation target) {
  constexpr int kFirst = 105, kLast = 110;
  HomeArrival& home = ThisRun<HomeArrival>();
  const int stage = User().campaign.currentStageId;
  if (stage < kFirst || stage > kLast || !home.isShowTutorialUpgrade) return false;
  if (!TutorialController::Begin(TutorialType::LEVEL_UP_HERO_AND_TURRET)) return false;
  home.isShowTutorialUpgrade = false;
  ResetUpgradeTab();
  if (target != HomeNavigation::NONE) HomeScreen::Instance()->OpenUpgrade(MenuUpgradeType::HEROES);  // he is there
  return true;
}
}  // namespace

bool CheckTutorials(HomeNavigation target) {
  using enum TutorialType;
  if (BeginGrowing(target)) return true;
  if (target != HomeNavigation::NONE) return false;
  switch (User().campaign.currentStageId) {
    case 101: TutorialController::Begin(WELCOME); return true;         // nothing else disturbs these two,
    case 102: TutorialController::Begin(GET_FIRST_HERO); return true;  // also when their lesson is over
    case 103: return BeginWithSecondHero();
    case 104: return DoRewardsWait() && TutorialController::Begin(CLAIM_REWARDS);
    case CampaignUtils::STAGE_UNLOCK_SHOP:
      if (!TutorialController::Begin(SUMMON_AND_EVOLVE_HERO, {{ItemType::KEY_DELUXE_CHEST, 1}})) return false;
      ResetUpgradeTab();
      return true;
    case CampaignUtils::STAGE_UNLOCK_MODE_GOLD_HUNTING: return TutorialController::Begin(UNLOCK_CHALLENGES);
    case CampaignUtils::STAGE_UNLOCK_GEMSTONES:
      if (!TutorialController::Begin(GEMSTONE, {RewardData(RewardGemstoneDetail{GemstoneID::SAPPHIRE_LEVEL_1}, 1),
                                                RewardData(RewardGemstoneDetail{GemstoneID::TOPAZ_LEVEL_1}, 3)}))
        return false;
      ResetUpgradeTab();
      return true;
    default: return false;
  }
}
