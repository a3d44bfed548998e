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
}  // namespace

void GoldDrop::OnEnable() {
  isFlying = false;
  shadow->Show();
}

void GoldDrop::FlyTo(Vec2 goal) {
  isFlying = true;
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
    for (const Ref<GoldDrop> coin : lying) {
      if (coin && coin->object.Shown()) coin->FlyTo(GoalPlace());
      co_await Seconds(looks.Range(.1f, .3f));
    }
  }
}
