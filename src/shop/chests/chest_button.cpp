/*
 * Sells the opening of a chest, for keys if they suffice and otherwise for gems where the chest
 * has a gem price. Refresh draws the current price, and Open goes on only if that is still what
 * the button showed. Pay, reached at once or after a question, works the price out once more, then
 * draws, books and saves the rewards before a screen shows them.
 */
#include "shop/chests/chest_button.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/ids/profile.h"
#include "core/localize_manager.h"
#include "core/ping_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_profile_data.h"
#include "data/rules/chest_utils.h"
#include "data/user_data.h"
#include "startup/tutorial/tutorial_controller.h"
#include "views/opened_chests.h"
#include "views/price_tag.h"

COMPONENT(ChestButton)

namespace {
// One row for each chest that keys or gems open. A button set to a chest without a row throws in
// SaleOf as soon as it refreshes.
struct ChestSale {
  ChestDetailType chest;
  ItemType key;                          // GEM: it has none
  int (*gemsForOne)(), (*gemsForTen)();  // none: only keys open it
  const char* place;                     // for statistics
};
constexpr ChestSale kSales[]{{ChestDetailType::DELUXE, ItemType::KEY_DELUXE_CHEST, VipUtils::GetCostDeluxeChestX1,
                              VipUtils::GetCostDeluxeChestX10, "open_chest_hero"},
                             {ChestDetailType::GEARS_BY_GEM, ItemType::GEM, VipUtils::GetCostGearChestX1,
                              VipUtils::GetCostGearChestX10, "open_chest_gear"},
                             {ChestDetailType::GEMSTONE_RARE, ItemType::GEM, VipUtils::GetCostGemstoneChestRareX1,
                              VipUtils::GetCostGemstoneChestRareX10, "open_chest_gemstone_rare"},
                             {ChestDetailType::GEMSTONE_ROYALE, ItemType::KEY_ROYALE_GEMSTONE_CHEST, nullptr, nullptr,
                              "open_chest_gemstone_royale"}};

const ChestSale& SaleOf(ChestDetailType chest) {
  const auto sale = std::ranges::find(kSales, chest, &ChestSale::chest);
  if (sale == std::end(kSales)) throw std::runtime_error("the store sells " + NameOf(chest));
  return *sale;
}

struct ChestPrice {
  ItemType item;
  int quantity;
  int Held() const { return ItemUtils::GetQuantityHave(item); }
  bool CanPay() const { return Held() >= quantity; }
};

// Ten DELUXE chests cost 10 keys for who has 10; with 9 they cost the full gem price for ten and
// the keys stay. Without gem functions the price stays in keys, even if he has none. Where gems
// are possible, any count but 1 gets the price for ten, so only 1 and 10 fit there.
ChestPrice PriceOf(const ChestSale& sale, int times) {
  const ChestPrice keys{sale.key, times};
  const auto gems = times == 1 ? sale.gemsForOne : sale.gemsForTen;
  if (!gems || (sale.key != ItemType::GEM && keys.CanPay())) return keys;
  return {ItemType::GEM, gems()};
}
}  // namespace

void ChestButton::OnCreate() {
  object.Get<Button>().clicked.Connect(*this, [this] {
    if (isAgain || IsGemstoneChest(chest)) return Open();
    PingManager::Instance()->CheckPing(WhileOpen(*this, [this] { Open(); }));
  });
  // Pay posts OpenChest itself, so this also redraws the button that was just used, and any other
  // that shares the same keys or gems.
  Listen({EventID::OpenChest, EventID::AdjustGem, EventID::ReceiveVipPoint, EventID::BuyKeyGemstoneRoyaleSuccess},
         *this, [this] { Refresh(); });
}

void ChestButton::Offer(ChestDetailType newChest, int newTimes) {
  chest = newChest;
  times = newTimes;
  Refresh();
}

void ChestButton::Refresh() {
  const ChestPrice price = PriceOf(SaleOf(chest), times);
  label->text = Localize("Open {0}", times);
  icon->sprite = price.item == ItemType::GEM ? "icon/gem" : Format("item/{0}", int(price.item));
  std::string& look = object.Get<Image>().sprite;
  // Kept at the first refresh, before the gem look can overwrite the sprite; read later, the gem
  // look could be taken for the usual one.
  if (usualLook.empty()) usualLook = look;
  look = price.item == ItemType::GEM ? "ui/button?color=tarn" : usualLook;
  notify->SetShown(price.item != ItemType::GEM && price.CanPay());
  // In practice only a chest without a gem price turns grey, as PriceOf changes to gems elsewhere
  // when keys are short.
  object.Get<Group>().isGrey = price.item != ItemType::GEM && !price.CanPay();  // gems are sold next door
  ShowPrice(*txPrice, price.item, price.quantity,
            price.item == ItemType::GEM ? ToShortString(price.quantity)
                                        : Format("{0:n0}/{1:n0}", price.Held(), price.quantity));
}

void ChestButton::Open() {
  // The text stands for the price he saw as he tapped. If the refresh changes it, nothing is
  // bought, and he sees the new price before he taps again.
  const std::string shown = txPrice->text;
  Refresh();
  if (txPrice->text != shown) return;  // a member's discount has ended
  const ChestSale& sale = SaleOf(chest);
  const ChestPrice price = PriceOf(sale, times);
  if (!price.CanPay()) {
    if (price.item == ItemType::GEM)
      return UIManager::Instance()->ShowToastMessageError(MessageErrorType::NOT_ENOUGH_GEMS);
    if (!isAgain) return RefuseForLackOf(price.item);
    return UIManager::Instance()->Refuse("Not enough keys");
  }
  // Chests sold for gems alone have GEM as their key, so they are paid without a question. It
  // comes only where gems stand in for missing keys.
  price.item != sale.key ? AskForGems(price.quantity) : Pay(price.quantity);
}

// Where keys were enough a moment ago the same button takes gems now.
void ChestButton::AskForGems(int gems) {
  std::string question = Localize("Too few keys. Pay with gems instead: {0:n0}?", gems);
  if (ItemUtils::GetQuantityHave(SaleOf(chest).key) > 0) question += "\n" + Localize("You keep your keys.");
  // The text is already translated and has its number filled in, so the notice takes it as it is.
  UIManager::Instance()->ShowNotice({.content = question,
                                     .type = PopupNoticeType::YesNo,
                                     .isLocalizeContent = false,
                                     .yes = WhileOpen(*this, [this, gems] { Pay(gems); })});
}

void ChestButton::Pay(int most) {
  const ChestSale& sale = SaleOf(chest);
  ChestPrice price = PriceOf(sale, times);
  // If he agreed to 900 gems and the price is now 1000, he pays 900; if it has fallen to 800, he
  // pays 800.
  price.quantity = std::min(price.quantity, most);
  // Checked again, since his gems may have changed while the question was open.
  if (!price.CanPay()) return;
  // The lesson's key brings what it wants him to have, also when it has ended too soon. He may open more, with keys of
  // his own.
  constexpr TutorialType kLesson = TutorialType::SUMMON_AND_EVOLVE_HERO;
  const UserProfileData& profile = User().profile;
  const bool isWithItsKey = price.item == sale.key && times == 1 && profile.HasTutorialGiven(kLesson) &&
                            !TutorialController::IsCompleted(kLesson);
  const bool isLesson = chest == ChestDetailType::DELUXE && !profile.isOpenedTutorialChest &&
                        (TutorialController::IsActivating() || isWithItsKey);
  // Everything from here to Save runs without a pause, so price and rewards are booked together.
  // The save comes before the screen, and leaving during the show loses nothing.
  const std::vector<RewardData> rewards =
      isLesson ? ChestUtils::GetLessonRewards() : ChestUtils::GetRandomRewards(chest, times);
  ItemUtils::Consume(price.item, price.quantity, sale.place);
  ItemUtils::Receive(rewards, sale.place);
  PostEvent(EventID::OpenChest, times);
  User().Save(true);
  const OpenedChests opened{chest, times, rewards};
  // A button with isAgain has to lie below an OpenedChestsScreen, which is then filled anew
  // instead of a second one being opened.
  isAgain ? object.FindAbove<OpenedChestsScreen>()->Open(opened) : ShowOpenedChests(opened);
}
