// The settings: what is heard, the player's account, and the doors to smaller popups, which are
// parts of this screen.
#include "core/audio_manager.h"
#include "core/event_dispatcher.h"
#include "core/game_config.h"
#include "core/ids/event_id.h"
#include "core/ui/base_ui.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "startup/outside/fb_controller.h"
#include "views/account_door.h"

namespace {
class LSettings : public BaseUI {
public:
  FIELDS_OF(BaseUI, txVersion, toggleMusic, toggleSfx, btLanguage, btChangeName, btCommunity, btGiftcode, btMoreGames,
            btDeleteAccount, popupLanguage, popupChangeName, popupCommunity)

  void OnCreate() override {
    toggleMusic->clicked.Connect(*this, [this] { AudioManager::Instance()->ToggleMusic(toggleMusic->IsOn()); });
    toggleSfx->clicked.Connect(*this, [this] { AudioManager::Instance()->ToggleSfx(toggleSfx->IsOn()); });
    const auto opens = [this](Button& button, const Ref<BaseUI>& popup) {
      button.clicked.Connect(*this, [popup] { popup->object.Show(); });
    };
    opens(*btLanguage, popupLanguage);
    opens(*btChangeName, popupChangeName);
    opens(*btCommunity, popupCommunity);
    btGiftcode->clicked.Connect(*this, [this] { EnterGiftcode(); });
    Listen(EventID::ChangeName, *this, [this] { btChangeName->object.Hide(); });
    Listen(EventID::ReloadSceneLogin, *this, [this] {
      isPlayAnimationClose = false;
      Close();
    });
    popupLanguage->Initialize(*this);
  }

  void OnEnable() override {
    const GameConfig& config = *GameConfig::Instance();
    txVersion->text = Format("v{0}", config.version);
    if (const Ref<AudioManager> audio = AudioManager::Instance()) {
      toggleMusic->Set(!audio->IsMuteMusic());
      toggleSfx->Set(!audio->IsMuteSfx());
    }
    btChangeName->object.Show();
    btGiftcode->object.SetShown(config.isEnableGiftcode);
    btCommunity->object.SetShown(!config.communityFacebookUrl.empty() || !config.communityDiscordUrl.empty());
    btMoreGames->object.SetShown(!config.moreGameUrl.empty());
    btDeleteAccount->object.SetShown(FbController::IsLinked());
  }

  void Back() override {
    for (const Ref<BaseUI>& popup : {popupLanguage, popupChangeName, popupCommunity})
      if (popup->object.Shown()) return popup->Back();
    BaseUI::Back();
  }

private:
  Ref<Button> btLanguage, btChangeName, btCommunity, btGiftcode, btMoreGames, btDeleteAccount;
  Ref<Text> txVersion;
  Ref<Toggle> toggleMusic, toggleSfx;
  Ref<BaseUI> popupLanguage, popupChangeName, popupCommunity;

  void EnterGiftcode() {
    if (FbController::IsLinked()) return WithAccount([] { OpenUI(UIKey::GIFTCODE); });
    UIManager::Instance()->ShowNotice(
        {.content = "You need an account for gift codes.",
         .type = PopupNoticeType::YesNo,
         .labelYes = "Link account",
         .labelNo = "Later",
         .yes = WhileOpen(*this, [this] { object.Part("btLink").Get<Button>().clicked(); })});
  }
};
COMPONENT(LSettings)
}  // namespace
