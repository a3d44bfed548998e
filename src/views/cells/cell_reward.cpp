/*
 * Fills a cell from a reward or from a ready CellLook, and chooses on a tap which page, sheet or
 * tooltip tells more. Load() keeps the reward that OnClick() reads later. ShowRewards() fills its
 * popup with these same cells, so OnClick() has to ask whether that popup is up before it opens
 * something on top.
 */
#include "views/cells/cell_reward.h"

#include "core/ids/items.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/records/item_utils.h"
#include "views/card_choice.h"
#include "views/cells/new_hero.h"
#include "views/cells/reward_details.h"
#include "views/gear_info.h"

COMPONENT(CellReward)

namespace {
std::string AmountOf(const RewardData& reward) {
  const bool isOneOfAKind = reward.type == ItemType::OUTFIT || reward.type == ItemType::AVATAR_FRAME;
  // A single artifact shows no number, two show "2"; other countable things show theirs from 1 on.
  // An empty text also tells Show() that nothing stands below the stars.
  const int least = reward.type == ItemType::ARTIFACT ? 2 : 1;
  return isOneOfAKind || reward.quantity < least ? "" : ToShortString(reward.quantity);
}

void ShowReceived(const std::vector<RewardData>& received, bool playSfx) {
  ShowRewards(received, {.isPlaySfxRewards = playSfx});
}
// Runs during static initialization: it hands ShowReceived to ItemUtils, which can then open the
// popup without knowing this view. The comma makes the constant true.
const bool isPopupKnown = (ItemUtils::showPopup = ShowReceived, true);
}  // namespace

void CellReward::OnCreate() {
  object.Get<Button>().clicked.Connect(*this, [this] { OnClick(); });
}

void CellReward::Load(const RewardData& shown, bool isClickable) {
  // Kept as it came, while the picture and amount use AsShown(); the tap works on the unchanged
  // reward.
  reward = shown;
  amount->text = AmountOf(reward.AsShown());
  Show(LookOf(reward.AsShown()), !amount->text.empty());
  object.Get<Image>().catchesTaps = isClickable;
}

void CellReward::Load(const CellLook& what, const std::string& caption) {
  amount->text = caption;
  Show(what, true);
  // `reward` still holds what an earlier Load() left there, so a tap must not reach OnClick().
  object.Get<Image>().catchesTaps = false;
}

void CellReward::OnClick() {
  // Has to come first: a tap that makes the popup go on must not open something else too.
  if (PopupReward::GoesOn(object)) return;
  const bool isInPopup = UIManager::Instance()->IsShowingRewards();  // it would cover the screen
  if (IsChoiceCard(reward.type) && !isInPopup) return ShowCardChoice(reward.type, reward.quantity, true);
  if (reward.type == ItemType::GEARS && reward.gearDetail) return ShowGearInfo({.id = reward.gearDetail->id});
  if (reward.type == ItemType::OUTFIT && reward.outfitDetail) return OpenOutfitCollection(*reward.outfitDetail);
  if (reward.type == ItemType::ARTIFACT && reward.artifactDetail) return TellOfArtifact(*reward.artifactDetail);
  if (reward.type == ItemType::AVATAR_FRAME)
    return UIManager::Instance()->ShowTooltips(TextAbout(reward), TextAlign::CENTER);
  const std::string text = isInPopup ? TextAboutReceived(reward) : TextAbout(reward);
  if (!text.empty()) UIManager::Instance()->ShowTooltips(text);
}

void ShowRewards(const std::vector<RewardData>& rewards, PopupReward::Options options) {
  // The list is copied into the loader, so it doesn't matter how long the caller's vector lives.
  const auto load = [rewards](Object& cell, int index) { cell.Get<CellReward>().Load(rewards[std::size_t(index)]); };
  for (const RewardData& reward : rewards)
    if (reward.type == ItemType::HERO)
      options.newHeroes.push_back([reward](Object& greeting) { greeting.Get<NewHero>().Load(reward); });
  // One hero among the rewards is enough to hold the popup.
  if (!options.newHeroes.empty()) options.held = kCelebrated;
  if (const Ref<UIManager> screens = UIManager::Instance()) screens->ShowRewards(int(rewards.size()), load, options);
}
