// Asks how the player likes the game, now and then, until he has answered once.
#include "core/game_config.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/platform/device.h"

namespace {
class LRateUs : public BaseUI {
public:
  FIELDS_OF(BaseUI, AS(starButtons, "btStar"), AS(litStars, "lit"), btRate, btLater)

  void OnCreate() override {
    for (int i = 0; i < int(starButtons.size()); ++i)
      starButtons[std::size_t(i)]->clicked.Connect(*this, [this, i] { Choose(i + 1); });
    btRate->clicked.Connect(*this, [this] { Rate(); });
    btLater->clicked.Connect(*this, [this] { Back(); });
  }
  void OnEnable() override { Choose(0); }

private:
  std::vector<Ref<Button>> starButtons;
  std::vector<Ref<Object>> litStars;
  Ref<Button> btRate, btLater;
  int rateCount = 0;

  void Choose(int count) {
    rateCount = count;
    for (int i = 0; i < int(litStars.size()); ++i) litStars[std::size_t(i)]->SetShown(i < rateCount);
  }

  void Rate() {
    UIManager& screens = *UIManager::Instance();
    if (IsClosing()) return;
    if (rateCount == 0) return screens.ShowToastMessage("Tap a star to give us your rating!");
    if (rateCount == int(starButtons.size())) ThisDevice().OpenLink(GameConfig::Instance()->gameUrl);
    screens.ShowToastMessage("Thanks for rating!");
    User().profile.OpenStoreRate();
    Close();
  }
};
COMPONENT(LRateUs)
}  // namespace
