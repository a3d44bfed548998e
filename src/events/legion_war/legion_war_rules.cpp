/*
 * Turns a horn into blows on both legions, pays the prize of each one that falls, and keeps count
 * of prizes and milestones. LegionWarRules holds no state of its own beyond references: Of() hands
 * out references into the saved run, so the helpers write straight to it and the public calls then
 * mark it changed or save it. A prize must be picked for both legions before an attack is allowed.
 * A fall clears the pick of that legion, so the next attack waits for a new one.
 */
#include "events/legion_war/legion_war_rules.h"

#include "core/game_config.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "data/events/remote_config.h"
#include "data/records/item_utils.h"
#include "data/records/user_event_data.h"
#include "data/roll_table.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "events/shared/event_goods.h"

namespace {
const EventDefinition<EventLegionWarData> kLegionWarDefinition("tables/events/legion_war");
const EventRunKind<UserEventLegionWar> kLegionWarRun("legionWar");

// The first number is an upper bound for a roll between 0 and 1, not a weight, so the rows must
// stay in rising order. A roll of .05 passes .02 and stops at .1 for 3 damage; 8 comes in 2% of
// rolls, 3 in 8%, 2 in 15%, 1 in 50% and 0 in 25%.
constexpr RollRow<int> kLegionDamage[]{{.02f, 8}, {.1f, 3}, {.25f, 2}, {.75f, 1}, {1, 0}};

// The table's hero stays unless the remote config has arrived with at least two names. A name that
// the unit data does not know also falls back to the table's hero, so a prize never points at a
// hero this client lacks.
HeroID EventHeroFor(HeroID inTable) {
  const std::vector<HeroID>& named = GameConfig::Instance()->eventLegionWarHeroes;
  if (!RemoteConfig::isFetchedData || named.size() < 2) return inTable;
  const HeroID hero = inTable == HeroID::MERCURY ? named[0] : inTable == HeroID::NYX ? named[1] : inTable;
  return GameData::staticData.units->heroes.Find(hero) ? hero : inTable;
}
}  // namespace

// An index of -1, which means no pick, gives an empty result; PrizeOf and CanSelect rest on that.
// The hero is swapped in a copy, so the table itself stays as loaded.
std::optional<RewardData> EventLegionWarData::GetRewardByIndex(int index) const {
  if (index < 0 || index >= int(poolRewards.size())) return {};
  RewardData reward = poolRewards[std::size_t(index)].reward;
  if (reward.heroFragmentDetail) reward.heroFragmentDetail->id = EventHeroFor(reward.heroFragmentDetail->id);
  return reward;
}

int EventLegionWarData::GetLegionMaxHp(int level) { return level <= 2 ? 10 : level == 3 ? 15 : level <= 5 ? 20 : 25; }

LegionWarRules::LegionWarRules()
    : data(GetEventData<EventLegionWarData>(GameEvent::LEGION_WAR)), run(User().events.Of<UserEventLegionWar>()) {}

// The members of Legion are references, so even a const Legion lets its caller change the run.
Legion LegionWarRules::Of(LegionSide side) const {
  if (side == LegionSide::ANGEL) return {run.angelLevel, run.angelCurHp, run.angelRewardIndex};
  return {run.devilLevel, run.devilCurHp, run.devilRewardIndex};
}

// ---- prizes
int LegionWarRules::GetLegionRewardRemaining(LegionSide side, int index) const {
  // Only the other legion's pick is held back, not this side's own. With a limit of 3, one claimed
  // and the other legion holding one, 1 is left.
  const Legion other = Of(side == LegionSide::ANGEL ? LegionSide::DEVIL : LegionSide::ANGEL);
  const int held = other.rewardIndex == index ? 1 : 0;
  return std::max(data.poolRewards.at(std::size_t(index)).limit - run.rewardClaimed.ValueOr(index, 0) - held, 0);
}

RewardState LegionWarRules::StateOfPrize(LegionSide side, int index) const {
  const LegionWarRewardData& prize = data.poolRewards.at(std::size_t(index));
  // Rounds count from 0, so a prize with roundIndex 2 opens once two attacks have each felled a
  // legion.
  if (run.roundIndex < prize.roundIndex || IsPrizeHidden(prize.reward)) return RewardState::LOCKED;
  return GetLegionRewardRemaining(side, index) > 0 ? RewardState::READY : RewardState::CLAIMED;
}

void LegionWarRules::SelectLegionReward(LegionSide side, int index) {
  // The index is checked before StateOfPrize, which reads the table with at() and would throw on
  // one that is out of range.
  if (!CanSelect(side) || !data.GetRewardByIndex(index) || StateOfPrize(side, index) != RewardState::READY) return;
  Of(side).rewardIndex = index;
  run.MarkChanged();
  User().Save(true);
}

// ---- attacks
int LegionWarRules::RollDamage() { return RollTable(kLegionDamage, chance.Unit()); }

std::optional<LegionAttack> LegionWarRules::BattleLegionWar() {
  // Everything is checked before anything is spent, so a refused attack costs no horn and does not
  // count towards the milestones.
  if (run.horns <= 0 || !PrizeOf(LegionSide::ANGEL) || !PrizeOf(LegionSide::DEVIL)) return {};
  run.totalAttacks += 1;
  ItemUtils::Consume(ItemType::EVENT_LEGION_WAR_ITEM, 1, "play_event_legion_war");
  // Both blows land before a fall is settled, so both legions can fall to the same horn.
  LegionAttack attack{.angel = LegionTakeDamage(LegionSide::ANGEL, RollDamage()),
                      .devil = LegionTakeDamage(LegionSide::DEVIL, RollDamage())};

  std::vector<RewardData> won;
  for (const LegionSide side : {LegionSide::ANGEL, LegionSide::DEVIL})
    if (Of(side).hp <= 0) won.push_back(LevelUpLegion(side));
  // True after an attack that fells nobody, false again after a fall, when a prize has to be
  // picked anew.
  run.isBattling = won.empty();
  if (!won.empty()) {
    // One step even when both legions fall together.
    run.roundIndex += 1;
    attack.prizes = ItemUtils::Receive(won, "event_legion_war");
  }
  User().Save(true);
  return attack;
}

// hpLeft is noted before LevelUpLegion refills the legion, so a 0 here is how the screen learns of
// a fall.
LegionBlow LegionWarRules::LegionTakeDamage(LegionSide side, int damage) {
  const Legion legion = Of(side);
  legion.hp = std::max(legion.hp - damage, 0);
  return {.damage = damage, .hpLeft = legion.hp, .maxHp = EventLegionWarData::GetLegionMaxHp(legion.level)};
}

// The prize and its count are taken before rewardIndex is cleared, as both need it. Damage beyond
// the last HP is not carried over: a blow of 8 at 3 HP still leaves the next level full.
RewardData LegionWarRules::LevelUpLegion(LegionSide side) {
  const Legion legion = Of(side);
  const RewardData prize = PrizeOf(side).value();
  ++run.rewardClaimed[legion.rewardIndex];
  legion.level += 1;
  legion.hp = EventLegionWarData::GetLegionMaxHp(legion.level);
  legion.rewardIndex = -1;
  return prize;
}

// ---- milestones
RewardState LegionWarRules::StateOfMilestone(int index) const {
  if (run.totalAttacks < data.milestoneRewards.at(std::size_t(index)).requirements) return RewardState::LOCKED;
  // Claims go in order, so one number is enough: with milestoneClaimed at 2, indices 0 and 1 are
  // claimed.
  return index < run.milestoneClaimed ? RewardState::CLAIMED : RewardState::READY;
}

bool LegionWarRules::IsAnyMilestoneReady() const {  // they are claimed in their order
  // The size is compared first, because once all are claimed the next index lies past the end and
  // at() would throw.
  return run.milestoneClaimed < int(data.milestoneRewards.size()) &&
         StateOfMilestone(run.milestoneClaimed) == RewardState::READY;
}

bool LegionWarRules::ClaimLegionMilestoneReward(int index) {
  if (index != run.milestoneClaimed || StateOfMilestone(index) != RewardState::READY) return false;
  // Counted before the rewards are given, so whatever redraws in the meantime already sees it as
  // claimed.
  run.milestoneClaimed += 1;
  run.MarkChanged();
  GiveEventRewards({data.milestoneRewards[std::size_t(index)].rewards}, "");
  return true;
}
