// On a list of prizes, beside its Scroll: it opens where the first one waits to be claimed, or at its beginning.
#include "engine/engine.h"
#include "views/claim_button.h"

namespace {
class OpensAtReady : public Component {
public:
  FIELDS()
  void OnEnable() override {
    AtEndOfFrame([this] { ShowFirstReady(); });  // when its rows are there
  }

private:
  void ShowFirstReady() const {
    for (const ClaimButton* button : object.FindBelow<ClaimButton>())
      if (button->IsReady() && button->object.Shown()) return object.Get<Scroll>().ShowPart(button->object, true);
    object.Get<Scroll>().SetOffset(0);
  }
};
COMPONENT(OpensAtReady)
}  // namespace
