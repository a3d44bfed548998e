// What a chest may hold, and how likely it is.
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/items/chest_utils.h"
#include "views/cells/cell_reward.h"

namespace {
class ElementChestLot : public Component {
public:
  FIELDS(txName, txShare, prizes)

  void Load(const ChestLot& lot) {
    txName->text = lot.name;
    txShare->text = ToStringRate(std::round(lot.share * 1000) / 1000);
    const std::vector<RewardData> each = Once(lot.prizes);
    prizes->Show<CellReward>(each, [](CellReward& cell, const RewardData& reward) { cell.Load(reward); });
  }

private:
  Ref<Text> txName, txShare;
  Ref<Cells> prizes;

  // Whom the player wishes for is there twice.
  static std::vector<RewardData> Once(std::vector<RewardData> all) {
    const auto isSame = [](const RewardData& one, const RewardData& other) {
      return one.heroFragmentDetail && other.heroFragmentDetail &&
             one.heroFragmentDetail->id == other.heroFragmentDetail->id;
    };
    all.erase(std::unique(all.begin(), all.end(), isSame), all.end());
    return all;
  }
};
COMPONENT(ElementChestLot)

class LChestDetail : public BaseUI {
public:
  FIELDS_OF(BaseUI, lots, noteHeroes)

  void Open(ChestDetailType chest) {
    lots->Show<ElementChestLot>(ChestUtils::GetLots(chest),
                                [](ElementChestLot& element, const ChestLot& lot) { element.Load(lot); });
    noteHeroes->SetShown(IsHeroChest(chest));
  }

private:
  Ref<Cells> lots;
  Ref<Object> noteHeroes;
};
COMPONENT(LChestDetail)

// On a button: tells about the chest.
class ShowsChestDetail : public Component {
public:
  ChestDetailType chest = ChestDetailType::DELUXE;
  FIELDS(chest)

  void OnCreate() override {
    object.Get<Button>().clicked.Connect(*this, [this] {
      OpenUI<LChestDetail>(UIKey::CHEST_DETAIL, [chest = chest](LChestDetail& detail) { detail.Open(chest); });
    });
  }
};
COMPONENT(ShowsChestDetail)
}  // namespace
