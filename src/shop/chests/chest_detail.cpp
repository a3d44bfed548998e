// What a chest may hold, how likely it is, and the buttons that open it.
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/game_data.h"
#include "data/goods/chest_product.h"
#include "data/goods/gemstone_data.h"
#include "data/rules/chest_utils.h"
#include "purchases/store_button.h"
#include "shop/chests/big_chest.h"
#include "shop/chests/chest_button.h"
#include "views/cells/cell_reward.h"

namespace {
// One entry of the chest's list: a name, its chance and the prizes it may bring.
class ElementChestLot : public Component {
public:
  FIELDS(txName, txShare, prizes)

  void Load(const ChestLot& lot) {
    txName->text = lot.name;
    // Rounded to thousandths, so .12345 becomes .123. A share of 0 leaves the text empty, as for
    // the list of all gemstones, which has no chance of its own.
    txShare->text = lot.share > 0 ? ToStringRate(std::round(lot.share * 1000) / 1000) : "";
    const std::vector<RewardData> each = Once(lot.prizes);
    prizes->Show<CellReward>(each);
  }

private:
  Ref<Text> txName, txShare;
  Ref<Cells> prizes;

  // Whom the player wishes for is there twice.
  static std::vector<RewardData> Once(std::vector<RewardData> all) {
    // Only neighbours are compared, so the doubles have to stand side by side: A, A, B becomes A,
    // B, but A, B, A stays. Rewards without hero fragments never count as the same.
    const auto isSame = [](const RewardData& one, const RewardData& other) {
      return one.heroFragmentDetail && other.heroFragmentDetail &&
             one.heroFragmentDetail->id == other.heroFragmentDetail->id;
    };
    all.erase(std::unique(all.begin(), all.end(), isSame), all.end());
    return all;
  }
};
COMPONENT(ElementChestLot)

// Gemstones stand by their kind, below the chances of their levels.
std::vector<ChestLot> ListedLots(ChestDetailType chest) {
  std::vector<ChestLot> lots = ChestUtils::GetLots(chest);
  if (!IsGemstoneChest(chest)) return lots;
  std::vector<RewardData> stones;
  // Takes the prizes out of each lot but leaves its name and share, so the levels are still listed
  // with their chances.
  for (ChestLot& lot : lots) std::ranges::copy(std::exchange(lot.prizes, {}), std::back_inserter(stones));
  // By type first and level second. Each prize here must be a gemstone, as its detail is read
  // without a check.
  std::ranges::sort(stones, {}, [](const RewardData& reward) {
    const GemstoneData& stone = *GameData::staticData.gemstones->GetData(reward.gemstoneDetail->id);
    return std::pair(stone.typeData->type, stone.level);
  });
  lots.push_back({Localize("All gemstones"), 0, stones});
  return lots;
}

struct ChestTab : Component {
  ChestDetailType chest = ChestDetailType::DELUXE;
  FIELDS(chest)
};
COMPONENT(ChestTab)

class LChestDetail : public BaseUI {
public:
  FIELDS_OF(BaseUI, tabs, lots, noteHeroes, btOpen, btBuy)

  void OnCreate() override {
    // Each listener keeps the chest its tab had at creation; changing the tab's field later would
    // not change what it shows.
    for (const ChestTab* tab : Tabs())
      tab->object.Get<Toggle>().changed.Connect(*this, [this, chest = tab->chest](bool isOn) {
        if (isOn) ShowView(chest);
      });
  }

  // Shows only the tabs of the same shelf: hero chests, gemstone chests, or those that are
  // neither. It draws no lots itself; that happens when the chosen toggle tells `changed` and
  // ShowView runs.
  void Open(ChestDetailType chest) {
    const auto shelfOf = [](ChestDetailType one) { return std::pair(IsHeroChest(one), IsGemstoneChest(one)); };
    for (const ChestTab* tab : Tabs()) {
      tab->object.SetShown(shelfOf(tab->chest) == shelfOf(chest));
      tab->object.Get<Toggle>().Set(tab->chest == chest);
    }
  }

private:
  Ref<ToggleGroup> tabs;
  Ref<Cells> lots;
  Ref<Object> noteHeroes;
  std::vector<Ref<ChestButton>> btOpen;  // for one chest and for many, as the next
  std::vector<Ref<StoreButton>> btBuy;

  std::vector<ChestTab*> Tabs() const { return tabs->object.FindBelow<ChestTab>(); }

  void ShowView(ChestDetailType chest) {
    lots->Show<ElementChestLot>(ListedLots(chest));
    noteHeroes->SetShown(IsHeroChest(chest));
    ShowButtons(chest);
  }

  // A chest with at least one product in the table is sold for money, and then the buttons for
  // keys and gems are hidden altogether.
  void ShowButtons(ChestDetailType chest) {
    bool isForMoney = false;
    for (const ChestProductData& sold : *GameData::staticData.chestProducts) {
      if (sold.chest != chest) continue;
      isForMoney = true;
      // The comparison serves as the index: a product for 1 chest goes to button 0, one for 10 to
      // button 1. The layout has to supply both, or `at` throws.
      btBuy.at(sold.times > 1)->Sell(sold.product);
    }
    for (const Ref<StoreButton>& button : btBuy) button->object.SetShown(isForMoney);
    for (const Ref<ChestButton>& button : btOpen) button->object.SetShown(!isForMoney);
    // Offer must not be reached for a chest that has no price in keys or gems, since ChestButton
    // throws for it.
    if (isForMoney) return;
    btOpen.at(0)->Offer(chest, 1);
    // Five is possible here because this chest takes only keys, one for each; a gem price exists
    // just for one and for ten.
    btOpen.at(1)->Offer(chest, chest == ChestDetailType::GEMSTONE_ROYALE ? 5 : 10);
  }
};
COMPONENT(LChestDetail)

// On a shop's chest and on the glass beside it: tells about the chest and, one tap further, its neighbour.
struct ShowsChestDetail : Component {
  void OnCreate() override {
    object.Get<Button>().clicked.Connect(*this, [this] {
      // Read at the tap, so it follows whatever the chest was last loaded with. The chest has to
      // be a part named "chest" under the same parent as this button.
      const ChestDetailType chest = object.Parent()->Part("chest").Get<BigChest>().chest;
      OpenUI<LChestDetail>(UIKey::CHEST_DETAIL, [chest](LChestDetail& detail) { detail.Open(chest); });
    });
  }
};
COMPONENT(ShowsChestDetail)
}  // namespace
