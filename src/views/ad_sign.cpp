// On the picture that tells of a video: who has bought the ads away has none to wait for.
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"
#include "engine/engine.h"

namespace {
class AdSign : public Component {
public:
  void OnEnable() override {
    if (User().purchases.isRemovedAds) object.Get<Image>().tint.a = 0;
  }
};
COMPONENT(AdSign)
}  // namespace
