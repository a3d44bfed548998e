// A trial shows what a hero, an outfit or a turret can do at its best, before the player has it. Whoever offers it puts
// the line-up into DynamicValue's playerTeamData. Small waves come until the player has seen enough; nobody can lose.
#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/units/base_enemy.h"
#include "core/home_arrival.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/modes/dynamic_value.h"

namespace {
constexpr int kEnemyLevel = 400;

class ModeTrial : public BaseMode {
public:
  void StartGame() override {
    BaseMode::StartGame();
    Start(SendWaves());
    constexpr float kFirstLook = 1;  // seconds; at the field
    After(kFirstLook, [] {
      UIManager::Instance()->ShowToastMessage(
          Localize("A trial is fought at level {0} and has its own castle. Yours stays as it is.",
                   DynamicValue::Instance().playerTeamData.castle.level),
          false);
    });
    castle->changed.Connect(*this, [this] {
      if (isOutOfHp || castle->hp > 0) return;
      isOutOfHp = true;
      UIManager::Instance()->ShowToastMessage("In a trial the castle can't fall.");
    });
  }

  bool MayReplay() const override { return true; }
  const char* WayOut() const override { return "Back [to the screen before]"; }
  void BackToHome() override {
    DynamicValue& values = DynamicValue::Instance();
    ThisRun<HomeArrival>().homeNavigation =
        values.isTrialHero ? HomeNavigation::UPGRADE_HEROES : HomeNavigation::UPGRADE_TURRETS;
    BaseMode::BackToHome();
  }

protected:
  void LoadTeam() override {}
  void SetLayoutMap() override { LayGroundOfCampaign(); }
  void Finish(bool) override {}
  const char* ResultScreen(bool) const override { return ""; }

private:
  bool isOutOfHp = false;  // which he is told once

  Routine SendWaves() {
    const std::vector<EnemyID> kinds = CampaignUtils::GetListEnemyByCurrentMap();
    while (!kinds.empty()) {
      const std::vector<EnemyID> wave{kinds[std::size_t(chance.Index(int(kinds.size())))]};
      const float interval = chance.Range(.3f, 1.2f);
      for (int left = chance.Whole(2, 8); left > 0; --left) {
        SpawnOneOf(wave, kEnemyLevel);
        co_await Seconds(interval);
      }
      co_await Seconds(chance.Range(1, 2.5f));
    }
  }
};
COMPONENT(ModeTrial)
}  // namespace
