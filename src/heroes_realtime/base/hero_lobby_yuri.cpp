// On a figure that shows off in a menu: when it is Yuri, sparks play around her orb wherever she moves it.
#include "core/ids/heroes.h"
#include "engine/engine.h"

namespace {
class HeroLobbyYuri : public Component {
public:
  FIELDS(fxOrb, orb)

  void OnFrame() override {
    const Puppet& figure = object.Get<Puppet>();
    const bool isYuri = figure.puppet == Format("hero/{0}", int(HeroID::YURI));
    fxOrb->SetShown(isYuri);
    if (isYuri) fxOrb->SetWorld((figure.PartPlace(orb) + figure.PartTip(orb)) * .5f);
  }

private:
  Ref<Object> fxOrb;
  PartName orb = "weapon";
};
COMPONENT(HeroLobbyYuri)
}  // namespace
