#include "home/lobby/gold_gift.h"

#include <utility>

#include "core/audio_tag.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/ids/profile.h"
#include "engine/ui/widget_sound.h"
#include "startup/tutorial/tutorial_controller.h"
#include "views/cells/cell_reward.h"

int GetGoldToCome() {
  const GoldGift& gift = ThisRun<GoldGift>();
  const bool isLesson = TutorialController::CurTutorialType() == TutorialType::GET_SECOND_HERO;
  return isLesson && !gift.isSeen ? gift.quantity : 0;
}

namespace {
// On the step of a lesson that speaks of the gift.
class BringsGold : public Component {
public:
  FIELDS(gift)

  void OnEnable() override {
    GoldGift& gold = ThisRun<GoldGift>();
    gift->object.SetShown(gold.quantity > 0);
    if (gold.quantity <= 0) return;
    gift->Load({ItemType::GOLD, gold.quantity}, false);
    if (std::exchange(gold.isSeen, true)) return;  // he comes back from the settings
    PlayWidgetSound(AudioTag::SFX_RECEIVE_REWARD);
    PostEvent(EventID::AdjustGold, gold.quantity);
  }

private:
  Ref<CellReward> gift;
};
COMPONENT(BringsGold)
}  // namespace
