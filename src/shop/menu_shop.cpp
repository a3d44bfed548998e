// The shop tab of the home screen: a long page of sections, which opens at the one that was asked for.
#include "core/ui/base_ui.h"
#include "views/shop_doors.h"

namespace {
class MenuShop : public BaseUI {
public:
  FIELDS_OF(BaseUI, scrollRect, views, btShopOffer)

  void OnCreate() override {
    btShopOffer->clicked.Connect(*this, [] { OpenShopOffers(); });
  }
  void OnEnable() override {
    AtEndOfFrame([this] {  // the sections have their places only then
      const auto section = std::size_t(ShopMemory::Instance().curShopType);
      section < views.size() ? scrollRect->ShowPart(*views[section]) : scrollRect->SetOffset(0);
    });
  }

private:
  Ref<Scroll> scrollRect;
  std::vector<Ref<Object>> views;  // by ShopType
  Ref<Button> btShopOffer;
};
COMPONENT(MenuShop)
}  // namespace
