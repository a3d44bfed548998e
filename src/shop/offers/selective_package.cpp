// An offer whose buyer picks some of its rewards before he pays: content/cells/selective_package.json.
#include "data/goods/selective_package.h"

#include "core/event_dispatcher.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/game_data.h"
#include "engine/base/json_text.h"
#include "engine/ui/widget_sound.h"
#include "progression/equipment/cell_choice.h"
#include "purchases/in_app_purchase_controller.h"
#include "views/cells/cell_reward.h"

namespace {
class ElementSelectivePackage : public Component {
public:
  OfferPackageID packageId = OfferPackageID::SELECTIVE_HEROES;
  FIELDS(packageId, txName, constantRewards, txChosen, options, btBuy, txPrice, objPurchased)

  void OnCreate() override {
    btBuy->clicked.Connect(*this, [this] { Buy(); });
    Listen(EventID::BuyOfferSuccess, *this, [this] { Refresh(); });
  }
  void OnEnable() override { Refresh(); }

private:
  Ref<Text> txName, txChosen, txPrice;
  Ref<Cells> constantRewards, options;
  Ref<Button> btBuy;
  Ref<Object> objPurchased;
  std::vector<int> selected;  // places among the options, in the order picked

  const SelectivePackageData& Data() const { return *GameData::staticData.selectivePackages->GetData(packageId); }

  void Refresh() {
    selected.clear();
    txName->text = Localize(Data().displayName);
    txPrice->text = InAppPurchaseController::PriceText(Data().product);
    constantRewards->Show<CellReward>(Data().GetConstantRewards(),
                                      [](CellReward& cell, const RewardData& reward) { cell.Load(reward); });
    options->Show<CellChoice>(Data().GetOptionalRewards(),
                              [this](CellChoice& cell, const RewardData& reward, int index) {
                                cell.Load(reward, [this, index] { Pick(index); });
                              });
    btBuy->object.SetShown(Data().GetRemaining() > 0);
    objPurchased->SetShown(Data().GetRemaining() == 0);
    ShowChosen();
  }

  void Pick(int index) {
    const bool isPicked = std::erase(selected, index) > 0;
    if (!isPicked && int(selected.size()) == Data().countSelectRewards) return PlayWidgetSound("sfx_error");
    if (!isPicked) selected.push_back(index);
    PlayWidgetSound("sfx_select");
    options->At<CellChoice>(index).Highlight(!isPicked);
    ShowChosen();
  }

  void ShowChosen() {
    txChosen->text = Localize("Choose {0} of these: {1}/{0}", Data().countSelectRewards, selected.size());
  }

  void Buy() {
    if (int(selected.size()) < Data().countSelectRewards)
      return UIManager::Instance()->ShowToastMessage("Select your wanted gifts");
    const std::vector<RewardData> all = Data().GetOptionalRewards();
    std::vector<RewardData> chosen;
    for (const int index : selected) chosen.push_back(all.at(std::size_t(index)));
    InAppPurchaseController::BuyProductID(Data().product, *this, nullptr, ToText(chosen));
  }
};
COMPONENT(ElementSelectivePackage)
}  // namespace
