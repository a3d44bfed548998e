// The plan that pays gems for levels of the account.
#include "data/records/level_investment.h"

#include "core/audio_tag.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "purchases/catalogue.h"
#include "purchases/store_button.h"

namespace {
const LevelInvestmentData& Plan() { return *GameData::staticData.levelInvestment; }

class ElementLevelInvestment : public Component {
public:
  Action claimed;
  FIELDS(txGems, txDescription, btClaim, lock, objCompleted)

  void OnCreate() override {
    for (Signal<>* tapped : {&btClaim->clicked, &btClaim->refused, &object.Get<Button>().clicked})
      tapped->Connect(*this, [this] { Claim(); });
  }
  bool IsClaimed() const { return User().purchases.isPurchasedLevel && User().purchases.claimedLevel >= data->level; }
  void Load(const LevelInvestmentMilestone& shown) {
    data = &shown;
    txGems->text = Format("{0:n0}", data->gems);
    txDescription->text = Localize("Reach level {0}", data->level);
    CheckAvailable();
  }

private:
  Ref<Text> txGems, txDescription;
  Ref<Button> btClaim;
  Ref<Object> lock, objCompleted;
  const LevelInvestmentMilestone* data = nullptr;

  bool IsReached() const { return User().profile.GetAccountLevel() >= data->level; }

  std::string WhyItPaysNothing() const {
    if (!IsReached()) return txDescription->text;
    if (!User().purchases.isPurchasedLevel) return Localize("Buy this offer to claim its rewards.");
    return Localize(IsClaimed() ? "Nothing to claim now" : "Claim previous rewards first!");
  }

  void CheckAvailable() {
    const bool isReady = Plan().GetReady() == data;
    const bool isOpen = User().purchases.isPurchasedLevel && IsReached() && !IsClaimed();
    btClaim->object.SetShown(isOpen);
    btClaim->SetInteractable(isReady);  // else earlier ones come first
    btClaim->object.Part("dot").SetShown(isReady);
    lock->SetShown(!isOpen && !IsClaimed());
    objCompleted->SetShown(IsClaimed());
    object.Get<Group>().alpha = IsClaimed() ? .6f : 1;
  }

  void Claim() {
    if (Plan().GetReady() != data) return UIManager::Instance()->ShowToastMessage(WhyItPaysNothing(), false);
    User().purchases.ClaimLevelInvestmentRewards(data->level);
    ItemUtils::Receive(ItemType::GEM, data->gems, "level_investment");
    User().Save(true);
    PlayWidgetSound(AudioTag::SFX_PURCHASE_SUCCESS);
    UIManager::Instance()->ShowToastMessage("Claim rewards successfully");
    claimed();
  }
};
COMPONENT(ElementLevelInvestment)

class BannerLevelInvestment : public Component {
public:
  FIELDS(txAccountLevel, txAccumulateGems, btBuy, objBought, groupElements)

  void OnCreate() override {
    btBuy->bought.Connect(*this, [this] { Refresh(); });
  }
  void OnEnable() override { Refresh(); }

private:
  Ref<Text> txAccountLevel, txAccumulateGems;
  Ref<StoreButton> btBuy;
  Ref<Object> objBought;
  Ref<Cells> groupElements;

  void Refresh() {
    txAccountLevel->text = Localize("You are level {0}", User().profile.GetAccountLevel());
    txAccumulateGems->text =
        Localize("{0} in all [gems that the steps of a plan pay together]", Plan().GetAccumulateGems());
    btBuy->Sell(Plan().product);
    btBuy->object.SetShown(!User().purchases.isPurchasedLevel);
    objBought->SetShown(User().purchases.isPurchasedLevel);
    groupElements->Show<ElementLevelInvestment>(
        Plan().levels, [this](ElementLevelInvestment& row, const LevelInvestmentMilestone& one) {
          row.Load(one);
          row.claimed = [this] { AtEndOfFrame([this] { Refresh(); }); };
        });
    object.FindAbove<BaseUI>()->CheckNotify();
    AtEndOfFrame([this] { ShowNext(); });  // when the steps are there
  }

  // What is done lies to the left of it.
  void ShowNext() const {
    for (const ElementLevelInvestment* step : groupElements->object.FindBelow<ElementLevelInvestment>())
      if (!step->IsClaimed()) return groupElements->object.Get<Scroll>().ShowPart(step->object, true);
  }
};
COMPONENT(BannerLevelInvestment)

const ProductKind kLevelInvestment([](Catalogue& catalogue) {
  catalogue.Add(Plan().product, Plan().priceUSD,
                [](const Purchase&) {
                  User().purchases.PurchaseLevelInvestment();
                  ItemUtils::Receive(WithVipPoints({}, Plan().priceUSD), "level_investment", {.showPopup = true});
                },
                {.isUsedUp = [](const Purchase&) { return User().purchases.isPurchasedLevel; }, .isHadOnce = true});
});
}  // namespace
