#include "progression/upgrade_button.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/this_run.h"
#include "core/ui/ui_manager.h"
#include "data/records/item_utils.h"
#include "engine/base/utf8.h"
#include "engine/ui/costs.h"
#include "engine/ui/widget_sound.h"
#include "startup/tutorial/tutorial_controller.h"
#include "views/cells/cell_look.h"
#include "views/price_tag.h"

COMPONENT(UpgradeButton)

namespace {
constexpr float kIconRoom = 34;
constexpr int kTones = 5;  // of content/sounds/sfx_upgrade_*.json

// What one has of gold and gems stands in every header; of all else it is told here, unless he has so much that the
// figures would be too small to read.
std::string AmountOf(const RewardData& cost) {
  constexpr int kReadable = 10;  // characters
  const std::string needed = ToShortString(cost.quantity);
  if (cost.type == ItemType::GOLD || cost.type == ItemType::GEM) return needed;
  const int owned = ItemUtils::GetQuantityHave(cost);
  const std::string both = ToShortString(owned) + "/" + needed;
  return owned >= cost.quantity && CountCharacters(both) > kReadable ? needed : both;
}

struct StepsTapped {
  int inARow = 0;
  double last = 0;  // real time
  bool isTold = false;
};

std::string IconOf(const RewardData& cost) {
  const CellLook look = LookOf(cost);
  return look.icon.empty() ? look.mark : look.icon;
}

bool CostsGems(const Price& price) {
  return std::ranges::any_of(price.Costs(), [](const RewardData& cost) { return cost.type == ItemType::GEM; });
}

void ShowIcon(Image& image, const std::string& sprite) {
  image.sprite = sprite;
  const Vec2 size = image.Size();
  image.object.scale = Vec2{1, 1} * (kIconRoom / std::max(size.x, size.y));
}
}  // namespace

Requirement Grown(const std::string& highest) {
  return {.obstacle = Localize(highest), .first = {"ui/tick", Localize("Max [it can't grow any more]")}};
}

void UpgradeButton::Sell(std::string newPlace, std::function<Requirement()> requirement, Action newBuy) {
  place = std::move(newPlace);
  ask = std::move(requirement);
  buy = std::move(newBuy);
  if (buy) Costs::Mark(object);
}

void UpgradeButton::OnEnable() {
  Listen(EventID::PlayerChanged, *this, [this] {
    if (ask) Refresh();
  });
}

void UpgradeButton::Refresh() {
  constexpr float kMiddle = 4, kAbovePrice = 23;
  const Requirement requirement = ask();
  isOffered = requirement.WhyNot().empty();
  const std::vector<RewardData>& costs = requirement.price.Costs();
  const bool isBarred = costs.empty() && !requirement.first.text.empty();
  label->object.position.y = costs.empty() && !isBarred ? kMiddle : kAbovePrice;
  for (std::size_t i = 0; i < cost.size(); ++i) {
    const bool isAsked = i < costs.size();
    icon[i]->object.SetShown(isAsked);
    cost[i]->object.SetShown(isAsked);
    if (!isAsked) continue;
    ShowIcon(*icon[i], IconOf(costs[i]));
    cost[i]->text = AmountOf(costs[i]);
    if (ItemUtils::GetQuantityHave(costs[i]) < costs[i].quantity)
      cost[i]->text = Format("<color={0}>{1}</color>", kCantPay, cost[i]->text);
  }
  if (!isBarred) return;
  icon[0]->object.Show();
  cost[0]->object.Show();
  ShowIcon(*icon[0], requirement.first.icon);
  cost[0]->text = requirement.first.text;
}

bool UpgradeButton::Buy() {
  const Requirement requirement = ask();
  if (!requirement.WhyNot().empty()) return false;
  const Action give = buy;  // it may sell something else from then on
  requirement.price.Pay(place);
  give();
  ++bought;
  if (canRepeat) PlayWidgetSound(Format("sfx_upgrade_{0}", std::min(bought, kTones)));
  return true;
}

void UpgradeButton::OnTap(const Finger& finger) {
  if (!buy) return Button::OnTap(finger);
  if (!Interactable() || bought > 0 || !whyStopped.empty()) return;
  if (Buy()) return TellOfHolding();
  UIManager::Instance()->Refuse(ask().WhyNot(), false);
  TutorialController::Next();  // a lesson doesn't wait for what the player can't have
}

// ---- held down
// He is told once a run, when he has tapped away for a while.
void UpgradeButton::TellOfHolding() const {
  constexpr int kMany = 4;
  constexpr double kInARow = 2;  // seconds between two taps
  if (!canRepeat || TutorialController::IsTeaching()) return;
  if (const Requirement next = ask(); !next.WhyNot().empty() || CostsGems(next.price))
    return;  // holding wouldn't go on
  StepsTapped& steps = ThisRun<StepsTapped>();
  steps.inARow = Time::real - steps.last > kInARow ? 1 : steps.inARow + 1;
  steps.last = Time::real;
  if (steps.inARow < kMany || std::exchange(steps.isTold, true)) return;
  UIManager::Instance()->ShowToastMessage("Hold the button to go on without tapping.");
}

void UpgradeButton::OnPress(const Finger& finger) {
  Button::OnPress(finger);
  bought = 0;
  whyStopped.clear();
  if (canRepeat && Interactable()) Start(Repeat(++presses));
}
void UpgradeButton::OnRelease(const Finger& finger) {
  Button::OnRelease(finger);
  ++presses;
  if (!whyStopped.empty()) UIManager::Instance()->ShowToastMessage(whyStopped, false);
}
void UpgradeButton::OnDisable() {
  Button::OnDisable();
  ++presses;
  whyStopped.clear();
}

bool UpgradeButton::MayGoOn(int goldToKeep) const {
  const Price price = ask().price;
  const auto isTooMuch = [=](const RewardData& cost) {
    return cost.type == ItemType::GOLD && ItemUtils::GetQuantityHave(cost) - cost.quantity < goldToKeep;
  };
  return !CostsGems(price) && (bought == 0 || std::ranges::none_of(price.Costs(), isTooMuch));
}

bool UpgradeButton::TakesMore(const Price& last) const {
  const std::vector<RewardData> before = last.Costs(), next = ask().price.Costs();
  return std::ranges::any_of(
      next, [&](const RewardData& cost) { return std::ranges::count(before, cost.type, &RewardData::type) == 0; });
}

// It goes on until he lets go or can't pay, and never for gems or for what the step before didn't take. The first steps
// come so slowly that he can count them and stop where he wants to. Prices rise on the way, so one press takes no more
// than half of his gold.
Routine UpgradeButton::Repeat(int press) {
  constexpr float kUntilFirst = 0.6f, kSlowest = 0.4f, kFastest = 0.1f, kFaster = 0.85f;  // seconds
  constexpr int kSlowSteps = 10;
  co_await RealSeconds(kUntilFirst);
  const auto isHeld = [this, press] { return press == presses && FindTouchable(LastTouch(), this) == this; };
  const int goldToKeep = ItemUtils::GetQuantityHave(ItemType::GOLD) / 2;
  Price last = ask().price;
  for (float pause = kSlowest; isHeld() && MayGoOn(goldToKeep) && !TakesMore(last);) {
    last = ask().price;
    if (!Buy()) break;
    ThisRun<StepsTapped>().isTold = true;  // he knows
    if (bought > kSlowSteps) pause = std::max(kFastest, pause * kFaster);
    co_await RealSeconds(pause);
  }
  if (!isHeld()) co_return;
  const Requirement next = ask();
  if (!next.WhyNot().empty() && bought == 0) co_return;  // he hears it as he lets go
  whyStopped = !next.WhyNot().empty()  ? next.WhyNot()
               : CostsGems(next.price) ? Localize("Holding never spends gems. Tap each time.")
               : TakesMore(last)       ? Localize("The next step also takes something else. Tap for it.")
                                       : Localize("Holding keeps half of your gold. Press again to go on.");
  UIManager::Instance()->ShowToastMessage(whyStopped, false);
}

void UpgradeButton::Change(DrawState& state) const {
  Button::Change(state);
  state.isGrey |= !isOffered;
}
