// Where players meet outside the game.
#include "core/game_config.h"
#include "core/ui/base_ui.h"
#include "engine/platform/device.h"

namespace {
class PopupCommunity : public BaseUI {
public:
  FIELDS_OF(BaseUI, btGroup, btDiscord)

  void OnCreate() override {
    btGroup->clicked.Connect(*this, [] { ThisDevice().OpenLink(GameConfig::Instance()->communityFacebookUrl); });
    btDiscord->clicked.Connect(*this, [] { ThisDevice().OpenLink(GameConfig::Instance()->communityDiscordUrl); });
  }
  void OnEnable() override {
    btGroup->object.SetShown(!GameConfig::Instance()->communityFacebookUrl.empty());
    btDiscord->object.SetShown(!GameConfig::Instance()->communityDiscordUrl.empty());
  }

private:
  Ref<Button> btGroup, btDiscord;
};
COMPONENT(PopupCommunity)
}  // namespace
