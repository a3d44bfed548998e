// On a figure that shows off in a menu: when it is Goku, he flies into his rage, and gathers his strength for his beam.
#include "core/ids/heroes.h"
#include "engine/engine.h"

namespace {
class HeroGokuLobby : public Component {
public:
  FIELDS(fxRage, fxChargeKame)

  void OnFrame() override {
    const bool isGoku = object.Get<Puppet>().puppet == Format("hero/{0}", int(HeroID::GOKU));
    const std::string now = isGoku ? object.Get<Clips>().Current() : "";
    if (std::exchange(clip, now) == now || now == "idle") return;
    fxRage->Hide();
    fxChargeKame->Hide();
    Stop(coming);
    if (now == "attack") coming = Start(ShowLater(*fxRage, kRageDelay));
    if (now == "skill") coming = Start(ShowLater(*fxChargeKame, kChargeDelay));
  }

private:
  static constexpr float kRageDelay = .7f, kChargeDelay = .4f;

  Ref<Object> fxRage, fxChargeKame;
  std::string clip;
  RoutineId coming = 0;

  static Routine ShowLater(Object& effect, float seconds) {
    co_await Seconds(seconds);
    effect.Show();
  }
};
COMPONENT(HeroGokuLobby)
}  // namespace
