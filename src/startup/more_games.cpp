// Tells of other games by the same makers. The server says where they are found.
#include "core/feature.h"
#include "core/game_config.h"
#include "core/ui/base_ui.h"
#include "data/records/user_campaign_data.h"
#include "data/user_data.h"
#include "engine/platform/device.h"

namespace {
class LMoreGames : public BaseUI {
public:
  FIELDS_OF(BaseUI, btCancel, btTryNow)

  void OnCreate() override {
    btCancel->clicked.Connect(*this, [this] { Back(); });
    btTryNow->clicked.Connect(*this, [] { ThisDevice().OpenLink(GameConfig::Instance()->moreGameUrl); });
  }

private:
  Ref<Button> btCancel, btTryNow;
};
COMPONENT(LMoreGames)

bool AreThereMoreGames() {
  return User().campaign.currentStageId > 200 && !GameConfig::Instance()->moreGameUrl.empty();
}
const Feature kMoreGames(UIKey::MORE_GAMES, {.isActive = AreThereMoreGames});
}  // namespace
