// An offer whose buyer picks some of its rewards before he pays: content/cells/selective_package.json.
#include "data/records/selective_package.h"

#include <ranges>

#include "core/audio_tag.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/goods/gemstone_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_purchase_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "purchases/catalogue.h"
#include "purchases/store_button.h"
#include "views/cells/cell_choice.h"
#include "views/cells/reward_details.h"
#include "views/cells/reward_row.h"

namespace {
class SelectiveOption : public Component {  // content/cells/selective_option.json
public:
  Ref<CellChoice> choice;
  Ref<Button> btAbout;
  FIELDS(choice, btAbout)

  void OnCreate() override {
    btAbout->clicked.Connect(*this, [this] { about(); });
  }
  void Load(const RewardData& reward, Action tapped, Action newAbout) {
    choice->Load(reward, std::move(tapped));
    btAbout->object.Part("label").Get<Text>().text = Localize(ShortName(reward));
    about = std::move(newAbout);
  }

private:
  Action about;

  static std::string ShortName(const RewardData& reward) {
    if (const auto& hero = reward.heroFragmentDetail)
      return GameData::staticData.units->GetHeroData(hero->id)->heroName;
    if (const auto& stone = reward.gemstoneDetail)
      return GameData::staticData.gemstones->GetData(stone->id)->typeData->displayName;
    return "Details";
  }
};
COMPONENT(SelectiveOption)

// Who has picked nothing, because he came with a code, gets the first options.
std::vector<RewardData> PickedFor(const SelectivePackageData& package, const Purchase& purchase) {
  std::vector<RewardData> firstOptions = package.GetOptionalRewards();
  firstOptions.resize(std::min(firstOptions.size(), std::size_t(package.countSelectRewards)));
  return purchase.Purpose<std::vector<RewardData>>().value_or(firstOptions);
}

// None when the save doesn't tell.
std::vector<RewardData> PickedLast(const SelectivePackageData& package) {
  for (const PaidPurchase& paid : std::views::reverse(User().purchases.paid))
    if (paid.product == package.product)
      return PickedFor(package, {.productId = paid.product, .purpose = paid.purpose});
  return {};
}

class ElementSelectivePackage : public Component {
public:
  OfferPackageID packageId = OfferPackageID::SELECTIVE_HEROES;
  FIELDS(packageId, txName, objTag, constantRewards, plus, selectedRewards, boughtRewards, txChoose, options, txLimited,
         btBuy, objPurchased)

  void OnCreate() override {
    optionalRws = Data().GetOptionalRewards();
    txName->text = Localize(Data().displayName);
    txChoose->text = Localize("Choose {0} of these", Data().countSelectRewards);
    constantRewards->Show(Data().GetConstantRewards());
    options->Show<SelectiveOption>(optionalRws, [this](SelectiveOption& option, const RewardData& reward, int index) {
      option.Load(reward, [this, index] { Pick(index); }, [this, reward] { TellOfChoice(reward, optionalRws); });
    });
    btBuy->Sell(Data().product);
    btBuy->mayBuy = [this] { return MayBuy(); };
    btBuy->purpose = [this] { return ToText(Picked()); };
    btBuy->bought.Connect(*this, [this] {
      Refresh();
      object.FindAbove<BaseUI>()->CheckNotify();
    });
  }
  void OnEnable() override {
    Refresh();
    if (Data().GetRemaining() == 0) object.SetLast();  // what can still be had comes first
  }

private:
  static constexpr int kEmpty = -1;
  Ref<Text> txName, txChoose, txLimited;
  Ref<RewardRow> constantRewards, boughtRewards;  // those that he has picked and got
  Ref<Cells> selectedRewards, options;
  Ref<StoreButton> btBuy;
  Ref<Object> objTag, objPurchased, plus;
  std::vector<RewardData> optionalRws;
  std::vector<int> selectedRewardIndexes;  // places among the options, in the order picked
  std::vector<int> slots;                  // the same, as they stand

  const SelectivePackageData& Data() const { return *GameData::staticData.selectivePackages->GetData(packageId); }
  bool IsComplete() const { return selectedRewardIndexes.size() == slots.size(); }

  void Refresh() {
    const int remaining = Data().GetRemaining();
    txLimited->text = Localize("Limit: {0}/{1}", remaining, Data().limit);
    btBuy->object.SetShown(remaining > 0);
    objTag->SetShown(remaining > 0);
    objPurchased->SetShown(remaining == 0);
    const std::vector<RewardData> bought = remaining == 0 ? PickedLast(Data()) : std::vector<RewardData>();
    boughtRewards->Show(ItemUtils::AsPaid(bought, Data().product));
    boughtRewards->object.SetShown(!bought.empty());
    selectedRewards->object.SetShown(remaining > 0);
    plus->SetShown(remaining > 0 || !bought.empty());
    txChoose->object.SetShown(remaining > 0);
    selectedRewardIndexes.clear();
    slots.clear();
    for (const RewardData& picked : bought) slots.push_back(FindOption(picked));
    slots.resize(std::size_t(Data().countSelectRewards), kEmpty);
    ShowPicked();
  }

  int FindOption(const RewardData& picked) const {
    const auto found =
        std::ranges::find_if(optionalRws, [&](const RewardData& option) { return IsSameItem(option, picked); });
    return found == optionalRws.end() ? kEmpty : int(found - optionalRws.begin());
  }

  void Pick(int index) {
    if (Data().GetRemaining() == 0)
      return UIManager::Instance()->ShowTooltips(TextAbout(optionalRws.at(std::size_t(index))));
    const bool isPicked = std::ranges::count(slots, index) > 0;
    if (!isPicked && IsComplete())
      return UIManager::Instance()->Refuse("Tap one that you have chosen to free its place.");
    PlayWidgetSound(AudioTag::SFX_SELECT);
    if (isPicked) {
      std::erase(selectedRewardIndexes, index);
      *std::ranges::find(slots, index) = kEmpty;
    } else {
      selectedRewardIndexes.push_back(index);
      *std::ranges::find(slots, kEmpty) = index;
    }
    ShowPicked();
  }

  void ShowPicked() {
    const bool isBought = Data().GetRemaining() == 0;
    for (int i = 0; i < int(optionalRws.size()); ++i) {
      const bool isPicked = std::ranges::count(slots, i) > 0;
      const SelectiveOption& option = options->At<SelectiveOption>(i);
      option.choice->Highlight(isPicked);
      option.object.Get<Group>().alpha = isBought && !isPicked ? .4f : 1;
    }
    selectedRewards->Show<Image>(slots, [this](Image& slot, int index) {
      Object& picked = slot.object.Part("picked");
      picked.SetShown(index != kEmpty);
      if (index != kEmpty)
        picked.Get<CellChoice>().Load(optionalRws.at(std::size_t(index)), [this, index] { Pick(index); });
    });
  }

  bool MayBuy() const {
    if (!IsComplete()) UIManager::Instance()->ShowToastMessage("Select your wanted gifts");
    return IsComplete();
  }

  std::vector<RewardData> Picked() const {
    std::vector<RewardData> picked;
    for (const int index : selectedRewardIndexes) picked.push_back(optionalRws.at(std::size_t(index)));
    return picked;
  }
};
COMPONENT(ElementSelectivePackage)

void PaySelectivePackage(const SelectivePackageData& package, const Purchase& purchase) {
  std::vector<RewardData> rewards = package.GetConstantRewards();
  for (const RewardData& picked : PickedFor(package, purchase)) rewards.push_back(picked);
  ItemUtils::Receive(rewards, Format("buy_bundle_{0}", int(package.packageId)), {.showPopup = true});
  User().purchases.PurchasePackage(package.packageId);
}

const ProductKind kSelectivePackages([](Catalogue& catalogue) {
  for (const SelectivePackageData& package : *GameData::staticData.selectivePackages)
    catalogue.Add(package.product, package.priceUSD, std::bind_front(PaySelectivePackage, std::cref(package)),
                  {.isUsedUp = [&package](const Purchase&) { return package.GetRemaining() <= 0; }});
});
}  // namespace
