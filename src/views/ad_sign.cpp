// On the picture that tells of a video, and on the word beside it. Who has bought the ads away gets what they pay at
// once.
#include "core/localize_manager.h"
#include "core/ui/while_open.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"

namespace {
class AdSign : public Component {
public:
  void OnEnable() override {
    EveryChange(*this, [this] {
      if (!User().purchases.isRemovedAds) return;
      if (Text* word = object.Find<Text>()) return void(word->text = Localize("Free"));
      Image& picture = object.Get<Image>();
      if (const std::size_t film = picture.sprite.find("🎬"); film != std::string::npos)
        picture.sprite.replace(film, std::string("🎬").size(), "🎁");
    });
  }
};
COMPONENT(AdSign)
}  // namespace
