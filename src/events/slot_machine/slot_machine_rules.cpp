/*
 * Draws the result of a spin by fixed odds, pays for it from the event's tables and turns it into
 * icons for the reels. Spin() takes a ticket, draws a result, looks up its row, adds the row's
 * stars to the run, hands out one reward from its pool and saves. Payline() works apart from that:
 * it gets a finished result and picks icons that agree with it, so it has no say in what is won.
 * The stars gathered in the run decide which milestones can be claimed, and claims are kept by
 * milestone index.
 */
#include "events/slot_machine/slot_machine_rules.h"

#include "core/ids/game_event.h"
#include "core/ids/items.h"
#include "data/records/item_utils.h"
#include "data/records/user_event_data.h"
#include "data/user_data.h"
#include "events/shared/event_goods.h"
#include "views/card_choice.h"

namespace {
const EventDefinition<EventSlotMachineData> kSlotMachineDefinition("tables/events/slot_machine");
const EventRunKind<UserEventSlotMachine> kSlotMachineRun("slotMachine");

// Picks from the icons 0 to count - 1 that aren't unwanted. At least one must be left over, since
// at() has nothing to return from an empty list.
int AnyIconBut(std::initializer_list<int> unwanted, int count) {
  std::vector<int> icons;
  for (int icon = 0; icon < count; ++icon)
    if (std::ranges::count(unwanted, icon) == 0) icons.push_back(icon);
  return icons.at(std::size_t(looks.Index(int(icons.size()))));
}
}  // namespace

const RewardData* SlotMachineRewardData::GetRandomRewards() const {
  return poolRewards.empty() ? nullptr : &poolRewards[std::size_t(chance.Index(int(poolRewards.size())))];
}

// The first row of that type counts. A null answer makes Spin() pay nothing for the result, though
// the ticket is gone.
const SlotMachineRewardData* EventSlotMachineData::GetData(SlotMachineResult result) const {
  const auto row = std::ranges::find(rewardBySingleSpin, result, &SlotMachineRewardData::type);
  return row == rewardBySingleSpin.end() ? nullptr : &*row;
}

std::array<int, 3> SlotIcons::Payline(SlotMachineResult result) const {
  constexpr float kChanceOfPair = .33f;
  const auto thrice = [](int icon) { return std::array{icon, icon, icon}; };
  // The last place always gets an icon other than the given one, so it can't come up three times.
  // Mina is barred from the others too: a miss never shows her, and MINA_X1 shows her once or
  // twice.
  const auto onceOrTwice = [this](int icon) {
    const auto other = [&] { return AnyIconBut({mina, icon}, count); };
    std::vector<int> line{icon, looks.Roll(kChanceOfPair) ? icon : other(), other()};
    // Without this the given icon would always stand on the first reel and a different one on the
    // last.
    looks.Shuffle(line);
    return std::array{line[0], line[1], line[2]};
  };
  switch (result) {
    case SlotMachineResult::MINA_X1: return onceOrTwice(mina);
    // The four named icons have results of their own, so this needs a reel with at least one
    // further icon.
    case SlotMachineResult::RANDOM_X3: return thrice(AnyIconBut({brun, thor, heirani, mina}, count));
    case SlotMachineResult::MINA_X3: return thrice(mina);
    case SlotMachineResult::HEIRANI_X3: return thrice(heirani);
    case SlotMachineResult::THOR_X3: return thrice(thor);
    case SlotMachineResult::BRUN_X3: return thrice(brun);
    default: return onceOrTwice(AnyIconBut({mina}, count));
  }
}

SlotMachineRules::SlotMachineRules()
    : data(GetEventData<EventSlotMachineData>(GameEvent::LUCKY_MACHINE)),
      run(User().events.Of<UserEventSlotMachine>()) {}

// ---- spins
SlotMachineResult SlotMachineRules::GetResultByRate() {
  using enum SlotMachineResult;
  // The bands are cumulative: .3% Brun, the next 9.7% Thor or Heirani at 1 to 3, the next 25% a
  // miss. The remaining 65% split 15/30/55, which makes about 9.75% MINA_X3, 19.5% RANDOM_X3 and
  // 35.75% MINA_X1.
  const float luck = chance.Unit();
  if (luck <= .003f) return BRUN_X3;
  if (luck <= .1f) return chance.Whole(1, 1000) <= 250 ? THOR_X3 : HEIRANI_X3;
  if (luck <= .35f) return MISS;
  const int small = chance.Whole(1, 100);
  return small <= 15 ? MINA_X3 : small <= 45 ? RANDOM_X3 : MINA_X1;
}

std::optional<SlotSpin> SlotMachineRules::Spin() {
  if (run.items <= 0) return {};
  ItemUtils::Consume(ItemType::EVENT_SLOT_MACHINE_TICKET, 1, "play_event_lucky_machine");
  SlotSpin spin{.result = GetResultByRate()};
  DebugCustom::Log("result=" + NameOf(spin.result));
  if (const SlotMachineRewardData* row = data.GetData(spin.result)) {
    spin.stars = std::max(row->starIncrease, 0);
    run.stars += spin.stars;
    if (const RewardData* reward = row->GetRandomRewards()) spin.received = ItemUtils::Receive({*reward}, "");
  }
  User().Save(true);
  return spin;
}

// ---- milestones
RewardState SlotMachineRules::StateOfMilestone(int index) const {
  // An index outside the table throws here, and ClaimSlotMachineStarRewards() relies on that
  // before it uses the index unchecked.
  const EventSlotStarRewardMilestone& milestone = data.starRewards.at(std::size_t(index));
  return StateOfReward(std::count(run.claimedStarReward.begin(), run.claimedStarReward.end(), index) > 0,
                       run.stars >= milestone.starRequire && !IsPrizeHidden(milestone.rewardData));
}

bool SlotMachineRules::IsAnyMilestoneReady() const {
  for (int index = 0; index < int(data.starRewards.size()); ++index)
    if (StateOfMilestone(index) == RewardState::READY) return true;
  return false;
}

bool SlotMachineRules::ClaimSlotMachineStarRewards(int index) {
  if (StateOfMilestone(index) != RewardState::READY) return false;
  const RewardData& reward = data.starRewards[std::size_t(index)].rewardData;
  // Noted before the reward is given, so that from here on StateOfMilestone() counts this index as
  // claimed.
  run.claimedStarReward.push_back(index);
  run.MarkChanged();
  GiveEventRewards({reward}, "", {.showPopup = !IsChoiceCard(reward.type)});
  return true;
}
