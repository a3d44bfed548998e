// The challenge tab of the home screen: all that there is to fight for beside the campaign.

#include "challenge/challenge_banner.h"
#include "core/event_dispatcher.h"
#include "core/home_arrival.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/base_ui.h"
#include "core/ui/while_open.h"
#include "data/user_data.h"
#include "views/refresh_time.h"

namespace {
struct ListAsLeft {
  float offset = 0;
};

class MenuChallenge : public BaseUI {
public:
  FIELDS_OF(BaseUI, textTimeRefresh, banners)

  void OnCreate() override {
    Listen(EventID::NewDay, *this, [this] { CheckNotify(); });
  }
  void OnEnable() override {
    EveryChange(*this, [this] { CheckNotify(); });  // a new VIP level brings more entries
    ShowTimeToNewDay(*textTimeRefresh);
    // The banners have their places only then.
    AtEndOfFrame([this] { ActiveScroller(std::exchange(ThisRun<HomeArrival>().challengeFocus, ChallengeType::NONE)); });
  }
  void OnDisable() override { ThisRun<ListAsLeft>().offset = banners->Offset(); }
  void CheckNotify() override {
    for (ChallengeBanner* banner : banners->object.FindBelow<ChallengeBanner>()) banner->Refresh();
  }

private:
  Ref<Text> textTimeRefresh;
  Ref<Scroll> banners;

  // He finds the list as he left it, unless the wished banner isn't in view there. At first it stands at its top: on
  // every phone the four modes that open first can be seen there.
  void ActiveScroller(ChallengeType wish) {
    const float left = ThisRun<ListAsLeft>().offset;
    banners->SetOffset(left);
    if (wish == ChallengeType::NONE) return;
    for (ChallengeBanner* banner : banners->object.FindBelow<ChallengeBanner>()) {
      if (banner->type != wish) continue;
      if (!banners->HasInSight(banner->object)) banners->ShowPart(banner->object);
      if (std::exchange(ThisRun<HomeArrival>().entersChallenge, false)) banner->Enter();
    }
  }
};
COMPONENT(MenuChallenge)
}  // namespace
