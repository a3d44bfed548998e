// The offer to restore the castle for a video. The battle goes on behind it, and stands still while the video plays.
#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "battle_realtime/hud/ui_game_play.h"
#include "core/audio_tag.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/records/item_utils.h"
#include "engine/ui/widget_sound.h"
#include "startup/outside/mediation_ads.h"
#include "views/cells/cell_reward.h"

namespace {
struct Rescue {
  float percentIncreaseHp = .5f, percentIncreaseMp = 1;  // fractions of the most
  std::vector<RewardData> dataRewards;
  FIELDS(percentIncreaseHp, percentIncreaseMp, dataRewards)
};

class LRescue : public BaseUI {
public:
  FIELDS_OF(BaseUI, rescue, btReciveVideo, txtQuantityHp, txtQuantityMP, rewardCells)
  void OnCreate() override;
  void OnEnable() override;

private:
  Rescue rescue;
  Ref<Button> btReciveVideo;
  Ref<Text> txtQuantityHp, txtQuantityMP;
  Ref<Cells> rewardCells;

  void ClickBtRequestVideo();
};
COMPONENT(LRescue)

void Give(const Rescue& rescue, BaseCastle& castle) {
  for (const RewardData& reward : rescue.dataRewards) {
    if (reward.type == ItemType::GOLD) {
      GameController::Instance()->CollectGold(float(reward.quantity));
      PostEvent(EventID::CollectGold, float(reward.quantity));
    } else {
      ItemUtils::Receive({reward}, "rescue");
    }
  }
  castle.AdjustHpPercent(rescue.percentIncreaseHp);
  castle.AdjustMpPercent(rescue.percentIncreaseMp);
  PlayWidgetSound(AudioTag::SFX_POWER_UP);
  PostEvent(EventID::RescueDone);
}
}  // namespace

void LRescue::OnCreate() {
  btReciveVideo->clicked.Connect(*this, [this] { ClickBtRequestVideo(); });
}

void LRescue::OnEnable() {
  Listen(EventID::EndGame, *this, [this] { Close(); });
  AppLeft().Connect(*this, [this] {  // the battle pauses: no offer lies over that
    isPlayAnimationClose = false;
    Close();
  });
  rewardCells->Show<CellReward>(rescue.dataRewards);
  txtQuantityHp->text =
      Localize("Restore {0} of the castle's HP immediately.", ToStringRate(rescue.percentIncreaseHp, ColorText::GREEN));
  txtQuantityMP->text =
      Localize("Restore {0} of the castle's MP immediately.", ToStringRate(rescue.percentIncreaseMp, ColorText::GREEN));
}

// Who has watched the video gets what it pays, also when the screen has closed meanwhile.
void LRescue::ClickBtRequestVideo() {
  const Ref<BaseMode> mode = GameController::Instance()->mode;
  if (IsClosing() || mode->isEndMode) return;
  mode->Pause();
  Close();
  MediationAds::Instance()->ShowRewardedVideoAd("rewarded_rescue", [mode, rescue = rescue](ShowResult result) {
    if (!mode) return;  // the player has left the battle
    if (result == ShowResult::Failed) UIManager::Instance()->ShowToastMessageError(MessageErrorType::DEFAULT);
    if (result == ShowResult::Finished) Give(rescue, *mode->castle);
    UIGamePlay::Instance()->Resume();
  });
}
