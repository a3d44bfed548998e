// The challenge tab of the home screen: all that there is to fight for beside the campaign.

#include "challenge/challenge_banner.h"
#include "core/event_dispatcher.h"
#include "core/home_arrival.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/base_ui.h"
#include "core/ui/while_open.h"
#include "data/campaign/campaign_utils.h"
#include "data/user_data.h"
#include "views/refresh_time.h"

namespace {
struct ListAsLeft {
  std::optional<float> offset;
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
  static constexpr float kFirstLook = .6f;  // seconds
  Ref<Text> textTimeRefresh;
  Ref<Scroll> banners;

  // No further than it takes to see the whole banner: most of those above it have something to do, too.
  void LeadFromTopTo(ChallengeType type) {
    const Grid& grid = banners->object.Get<Grid>();
    const float end = float(type) * (grid.cell.y + grid.gap.y);
    banners->SetOffset(0);
    banners->SetOffset(std::max(0.f, end - banners->size.y), kFirstLook);
  }

  // He finds the list as he left it, unless the wished banner isn't in view there. At first it leads him from its top
  // to where the latest modes begin.
  void ActiveScroller(ChallengeType wish) {
    const std::optional<float> left = ThisRun<ListAsLeft>().offset;
    if (wish == ChallengeType::NONE && left) return banners->SetOffset(*left);
    const bool isArenaOpen = HasReached(CampaignUtils::STAGE_UNLOCK_MODE_ARENA);
    const ChallengeType type = wish != ChallengeType::NONE ? wish
                               : isArenaOpen               ? ChallengeType::ARENA
                                                           : ChallengeType::GOLD_FARMING;
    for (ChallengeBanner* banner : banners->object.FindBelow<ChallengeBanner>()) {
      if (banner->type != type) continue;
      const bool isFirstLook = !left && wish == ChallengeType::NONE;
      banners->ShowPart(banner->object);
      if (isFirstLook) LeadFromTopTo(type);
      const float room = banners->size.y - banner->object.Get<Image>().Size().y;
      if (left && *left <= banners->Offset() && banners->Offset() <= *left + room) banners->SetOffset(*left);
      if (std::exchange(ThisRun<HomeArrival>().entersChallenge, false)) banner->Enter();
    }
  }
};
COMPONENT(MenuChallenge)
}  // namespace
