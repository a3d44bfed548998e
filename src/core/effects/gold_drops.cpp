#include "core/effects/gold_drops.h"

#include "core/audio_tag.h"
#include "core/camera_controller.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/pooling_controller.h"
#include "engine/base/random.h"
#include "engine/ui/places.h"
#include "engine/ui/widget_sound.h"

COMPONENT(GoldDrop)
COMPONENT(GoldDropGroup)

namespace {
constexpr float kBetweenSweeps = 3.5f;
constexpr float kBeforeFlight = .3f, kFlight = .5f;
constexpr int kDrawnInFlight = 900;         // over all who fight
constexpr std::size_t kFlightsOfSweep = 8;  // at most, so that a sweep has an end
}  // namespace

void GoldDrop::OnEnable() {
  isFlying = false;
  coin->order = 0;
  shadow->Show();
}

void GoldDrop::FlyTo(Vec2 goal) {
  isFlying = true;
  coin->order = kDrawnInFlight;
  shadow->Hide();
  const auto arrive = [this] {
    object.Hide();
    PlayWidgetSound(AudioTag::SFX_COLLECT_GOLD);
    PostEvent(EventID::CollectGold, value);
  };
  MoveTo(object, goal, kFlight, {.ease = Ease::IN_QUAD, .delay = kBeforeFlight, .done = arrive});
}

void GoldDropGroup::Drop(Vec2 world, float value) {
  GoldDrop& coin = PoolingController::Get<GoldDrop>("models/gold_drop", object);
  coin.value = value;
  coin.object.SetWorld(world);
  coin.object.SetLast();  // they fly in the order in which they fell
  coin.object.Show();
}

Vec2 GoldDropGroup::GoalPlace() const { return goal ? WorldBehind(*goal) : CameraController::GetTopLeftPosition(); }

Routine GoldDropGroup::Sweep() {
  for (;;) {
    co_await Seconds(kBetweenSweeps);
    std::vector<Ref<GoldDrop>> lying;
    for (GoldDrop* coin : object.FindBelow<GoldDrop>())
      if (coin->object.Shown() && !coin->IsFlying()) lying.push_back(coin);
    const std::size_t together = (lying.size() + kFlightsOfSweep - 1) / kFlightsOfSweep;
    for (std::size_t i = 0; i < lying.size(); ++i) {
      if (const Ref<GoldDrop> coin = lying[i]; coin && coin->object.Shown()) coin->FlyTo(GoalPlace());
      if ((i + 1) % together == 0) co_await Seconds(looks.Range(.1f, .3f));
    }
  }
}
