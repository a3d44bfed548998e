// The challenges that are battles in real time.
#include "challenge/challenge_banner.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/modes/dynamic_value.h"
#include "data/profile/vip_data.h"
#include "data/records/user_challenge_data.h"
#include "data/user_data.h"
#include "home/prepare/begin_battle.h"

namespace {
// Those that begin at once, so many times a day.
class DailyBattle : public ChallengeBanner {
public:
  void OnCreate() override {
    ChallengeBanner::OnCreate();
    for (const Ref<Button>& button : WaysIn())
      button->refused.Connect(*this,
                              [] { UIManager::Instance()->ShowToastMessage(MessageTemplateType::COMEBACK_TOMORROW); });
  }
  void Refresh() override {
    ChallengeBanner::Refresh();
    for (const Ref<Button>& button : WaysIn()) button->SetInteractable(Today()->IsAnyLeft());
  }
};

class BannerModeGoldFarming : public DailyBattle {
  std::optional<Entries> Today() const override {
    return Entries{User().challenges.countPlayedGoldFarming, VipUtils::GetDailyLimitGoldFarming()};
  }
  bool IsDone() const override { return !Today()->IsAnyLeft(); }
  void Play() override { PrepareBattle(GameMode::FARM_GOLD); }
};
COMPONENT(BannerModeGoldFarming)

class BannerModeBossHunting : public DailyBattle {
public:
  FIELDS_OF(DailyBattle, btPlayHard)
  void OnCreate() override {
    DailyBattle::OnCreate();
    btPlayHard->clicked.Connect(*this, [this] { Hunt(true); });
  }

private:
  Ref<Button> btPlayHard;

  std::optional<Entries> Today() const override {
    return Entries{User().challenges.countPlayedBossHunting, VipUtils::GetDailyLimitBossHunting()};
  }
  std::vector<Ref<Button>> WaysIn() const override { return {btPlay, btPlayHard}; }
  void Play() override { Hunt(false); }
  void Hunt(bool isHard) {
    DynamicValue::Instance().isBossHard = isHard;
    PrepareBattle(GameMode::BOSS);
  }
};
COMPONENT(BannerModeBossHunting)
}  // namespace
