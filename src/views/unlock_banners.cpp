// Celebrate what the player has just unlocked: a banner grows, its lock fades, and only then can he go there.
#include "core/audio_tag.h"
#include "core/home_arrival.h"
#include "core/home_screen.h"
#include "core/ui/ui_manager.h"
#include "engine/ui/widget_sound.h"

namespace {
class UnlockBanner : public BaseUI {
public:
  FIELDS_OF(BaseUI, btBackground, btConfirm, txUnlock, banner)

  void OnCreate() override {
    btBackground->clicked.Connect(*this, [this] { Back(); });
    btConfirm->clicked.Connect(*this, [this] {
      Close();
      GoThere();
    });
    banner->marked.Connect(*this, [](const ClipMark&) { PlayWidgetSound(AudioTag::SFX_NOTIFICATION); });
    banner->ended.Connect(*this, [this](const std::string&) {
      SetOpen(true);
      Object::Instantiate("cells/unseen", &object);  // they come under a finger that was on its way
    });
  }
  void OnEnable() override { SetOpen(false); }

protected:
  virtual void GoThere() = 0;

private:
  Ref<Button> btBackground, btConfirm;
  Ref<Object> txUnlock;
  Ref<Clips> banner;

  void SetOpen(bool on) {
    constexpr float kUntilRead = 1;  // who still taps on after his victory closes nothing
    btBackground->SetInteractable(false);
    if (on) After(kUntilRead, [this] { btBackground->SetInteractable(true); });
    btConfirm->object.SetShown(on);
    txUnlock->SetShown(on);
  }
};

class LUnlockMode : public UnlockBanner {
public:
  FIELDS_OF(UnlockBanner, modeType)

private:
  ChallengeType modeType = ChallengeType::NONE;
  void GoThere() override {
    ThisRun<HomeArrival>().challengeFocus = modeType;
    HomeScreen::Instance()->OpenChallenge(ChallengeType::NONE);
  }
};
COMPONENT(LUnlockMode)

class LUnlockCampaignHard : public UnlockBanner {
  void GoThere() override {
    ThisRun<HomeArrival>().isShowModeHard = true;
    OpenUI(UIKey::CAMPAIGN_LINE_MAP);
  }
};
COMPONENT(LUnlockCampaignHard)
}  // namespace
