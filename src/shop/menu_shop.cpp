// The shop tab of the home screen: a long page of sections, which opens at the one that was asked for. The signs above
// it lead to each section, and tell which one is in sight.
#include "core/ui/base_ui.h"
#include "core/ui/while_open.h"
#include "views/shop_doors.h"

namespace {
class MenuShop : public BaseUI {
public:
  FIELDS_OF(BaseUI, scrollRect, views, signs, btShopOffer)

  void OnCreate() override {
    btShopOffer->clicked.Connect(*this, [] { OpenShopOffers(); });
    for (std::size_t i = 0; i < signs.size(); ++i) {
      const auto lead = [this, i] { scrollRect->ShowPart(*views[i]); };
      signs[i]->clicked.Connect(*this, lead);
      signs[i]->touchedAgain.Connect(*this, lead);
    }
  }
  void OnEnable() override {
    EveryChange(*this, [this] {
      for (std::size_t i = 0; i < signs.size(); ++i)
        signs[i]->object.Part("notify").SetShown(IsAnythingFree(ShopType(i)));
    });
    AtEndOfFrame([this] {  // the sections have their places only then
      const auto section = std::size_t(ShopMemory::Instance().curShopType);
      section < views.size() ? scrollRect->ShowPart(*views[section]) : scrollRect->SetOffset(0);
    });
  }
  void OnLateFrame() override {
    if (std::exchange(offset, scrollRect->Offset()) != offset) signs[InSight()]->Set(true);
  }

private:
  Ref<Scroll> scrollRect;
  std::vector<Ref<Object>> views;  // by ShopType
  std::vector<Ref<Toggle>> signs;  // likewise
  Ref<Button> btShopOffer;
  float offset = -1;  // where the page was last

  // The last one that begins near the window's upper edge; the page's end keeps a short one from getting there.
  std::size_t InSight() const {
    constexpr float kNear = 150;
    if (scrollRect->Offset() > 0 && scrollRect->Offset() >= scrollRect->Most()) return views.size() - 1;
    const float line = scrollRect->Offset() + kNear;
    std::size_t section = 0;
    while (section + 1 < views.size() && scrollRect->StartOf(*views[section + 1]) < line) ++section;
    return section;
  }
};
COMPONENT(MenuShop)
}  // namespace
