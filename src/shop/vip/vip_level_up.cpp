// Celebrates a new VIP level, then gives what each level that was just reached brings once.
#include "core/audio_tag.h"
#include "core/event_dispatcher.h"
#include "core/home_arrival.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "shop/vip/vip_description.h"
#include "startup/net/server_copy.h"
#include "views/cells/cell_reward.h"

namespace {
constexpr float kBenefitsWidth = 640;

class LVipLevelUp : public BaseUI {
public:
  FIELDS_OF(BaseUI, btBackground, emblem, objLevels, txLevelPrev, txLevelCurrent, objBenefits, txLabelBenefits,
            benefits, hint)

  void OnCreate() override {
    btBackground->clicked.Connect(*this, [this] { Back(); });
    emblem->ended.Connect(*this, [this](const std::string&) { Start(ShowInfo()); });
  }

  void OnEnable() override {
    levelBefore = ThisRun<HomeArrival>().lastVipLevel;
    level = VipUtils::GetCurrentVipLevel();
    txLevelPrev->text = ToText(levelBefore);
    txLevelCurrent->text = ToText(level);
    txLabelBenefits->text = Localize("VIP {0} Benefits", level);
    ShowVipBenefits(*benefits, level, levelBefore, kBenefitsWidth);
    objLevels->alpha = objBenefits->alpha = 0;
    SetCanClose(false);
    emblem->object.Hide();
    Start(Begin());
  }

  // Who leaves early finds the levels' rewards in the VIP screen.
  void Close() override {
    User().ChangeByItself([this] { SetCelebrated(); });
    BaseUI::Close();
    const int first = levelBefore + 1;
    const std::string levels = level > first ? Format("{0}-{1}", first, level) : ToText(level);
    if (!given.empty()) ShowRewards(std::exchange(given, {}), {.title = Localize("VIP {0} Rewards", levels)});
  }

private:
  Ref<Button> btBackground;
  Ref<Clips> emblem;
  Ref<Group> objLevels, objBenefits;
  Ref<Text> txLevelPrev, txLevelCurrent, txLabelBenefits;
  Ref<Cells> benefits;
  Ref<Object> hint;
  std::vector<RewardData> given;   // shown once he has seen his level: a thumb that taps on would miss them here
  int levelBefore = 0, level = 0;  // what comes while it is open is celebrated next

  // First the player sees what he has bought.
  Routine Begin() {
    while (UIManager::Instance()->IsShowingRewards()) co_await NextFrame();
    UIManager::Instance()->EndToastMessage();
    PlayWidgetSound(AudioTag::SFX_LEVEL_UP);
    emblem->object.Show();
    emblem->Play("appear");
  }

  Routine ShowInfo() {
    constexpr float kFade = 1.5f, kUntilBenefits = 1;
    Animate(objLevels->object, kFade, [this](float part) { objLevels->alpha = part; });
    co_await Animate(objBenefits->object, kFade, [this](float part) { objBenefits->alpha = part; },
                     {.delay = kUntilBenefits});
    if (IsClosing()) co_return;                         // by the back key
    User().ChangeByPayment([this] { GiveRewards(); });  // points that were paid for bring them in any save of his
    SetCanClose(true);
  }

  void SetCanClose(bool on) {
    btBackground->SetInteractable(on);
    hint->SetShown(on);
  }

  void SetCelebrated() const {
    User().profile.celebratedVipLevel = level;
    User().profile.isDataChanged = true;
  }

  // Those of a level that the player has claimed in the VIP screen meanwhile are his already.
  void GiveRewards() {
    UserProfileData& profile = User().profile;
    std::vector<RewardData> rewards;
    for (int reached = levelBefore + 1; reached <= level; ++reached) {
      if (std::ranges::count(profile.claimedVipRewards, reached) > 0) continue;
      DebugCustom::LogFormat("ReceiveVipRewards={0}", reached);
      profile.ClaimVipRewards(reached);
      const std::vector<RewardData>& ofLevel = GameData::staticData.vip->GetData(reached)->rewards;
      rewards.insert(rewards.end(), ofLevel.begin(), ofLevel.end());
    }
    if (rewards.empty()) return;
    SetCelebrated();
    given = ItemUtils::Receive(Shorten(rewards), "vip_rewards");
    SaveHereAndOnServer();  // the purchase that has brought them is there already
    PostEvent(EventID::ClaimVipRewards);
  }
};
COMPONENT(LVipLevelUp)
}  // namespace
