// Tells of other games by the same makers. The server says where they are found.
#include "core/game_config.h"
#include "core/ui/base_ui.h"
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
}  // namespace
