/*
 * Decides and carries out what a player can get in one hero's weeks: packages, scrolls, summons,
 * milestones and rewards for ads. The questions compare the static data with the player's record
 * in run; the free claims ask the same questions again, mark the record and give the rewards last.
 * Purchases for money arrive through the catalogue entries at the end, which find the hero of the
 * purchase and call ClaimPaidRewards or ClaimShop. Without a record nothing is free or in stock,
 * yet what was paid for is still given.
 */
#include "events/hero_evolution/evolution_rules.h"

#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "data/game_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_event_data.h"
#include "data/records/user_hero.h"
#include "data/records/user_hero_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "events/shared/event_goods.h"
#include "purchases/catalogue.h"

// In his open weeks the record comes from GetData. Afterwards it is merely looked up, and run is
// null if there is none, so each method has to allow for that.
EvolutionRules::EvolutionRules(HeroID heroId)
    : heroId(heroId),
      data(*GameData::staticData.eventEvolutionData),
      run(EventHeroEvolutionData::IsOpen(heroId) ? User().events.evolution.GetData(heroId)
                                                 : User().events.evolution.activatedData.Find(int(heroId))) {}

void EvolutionRules::Give(const std::vector<RewardData>& rewards, const std::string& trackingPosition) {
  // Callers change the record before they come here, so whatever reacts to the giving already
  // finds the claim made.
  User().events.isDataChanged = true;
  GiveEventRewards(rewards, trackingPosition);
}

// ---- the steps of his evolution
bool EvolutionRules::IsReached(int step) const {
  // A player without this hero has reached no step, not even the first.
  const UserHero* hero = User().heroes.Find(heroId);
  return hero && hero->quality >= int(Step(step).rarity);
}

float EvolutionRules::Progress() const {
  const int last = int(data.requirements.size()) - 1;
  // Searched from the top, so the first hit is the highest step reached: with five steps, having
  // reached index 2 gives 2 / 4 = 0.5. Step 0 needs no look, as it gives 0 anyway, and with a
  // single step the loop never runs and so never divides by 0.
  for (int step = last; step > 0; --step)
    if (IsReached(step)) return float(step) / float(last);
  return 0;
}

RewardState EvolutionRules::StateOfFreePackage(int step) const {
  if (!run || !IsReached(step)) return RewardState::LOCKED;
  return std::ranges::count(run->packageFreeClaimed, step) > 0 ? RewardState::CLAIMED : RewardState::READY;
}

void EvolutionRules::ClaimFreeRewards(int step) {
  if (StateOfFreePackage(step) != RewardState::READY) return;
  // READY implies that run is not null, here and in ClaimAccumulate.
  run->packageFreeClaimed.push_back(step);
  Give(Step(step).GetFreeRewards(heroId), Format("event_evolution_free_rewards{0}", step));
}

int EvolutionRules::PaidPackagesLeft(int step) const {
  // Capped at 0 because ClaimPaidRewards counts without asking for the limit: with a limit of 2
  // and 3 paid packages this is 0, not -1.
  return run ? std::max(Step(step).paidLimit - run->packagePaidClaimed.ValueOr(step, 0), 0) : 0;
}

std::string EvolutionRules::PackageProduct(int step) {
  // Products count from 1 and steps from 0, so step 0 is sold as package 1.
  return Format("com.fellmarch.event.evolution.package.{0}", step + 1);
}

void EvolutionRules::ClaimPaidRewards(int step) {
  // Neither limit nor grade is checked, since the money has been taken. Without a record the count
  // is left out and the rewards still come.
  if (run) ++run->packagePaidClaimed[step];
  Give(Step(step).GetPaidRewards(heroId), Format("event_evolution_paid_rewards{0}", step));
}

// ---- the scroll shop
int EvolutionRules::StockLeft(int offer) const {
  return run ? std::max(data.scrollOffers.at(std::size_t(offer)).dailyLimit - run->shopClaimed.ValueOr(offer, 0), 0)
             : 0;
}

bool EvolutionRules::BuyScrollsForGems(int offer) {
  const int price = data.scrollOffers.at(std::size_t(offer)).priceGems;
  // The gems are checked first because false tells the caller that they are lacking.
  if (ItemUtils::GetQuantityHave(ItemType::GEM) < price) return false;
  // True though nothing was bought: an offer without a gem price or without stock must not be
  // reported as a lack of gems.
  if (price <= 0 || StockLeft(offer) == 0) return true;
  ItemUtils::Consume(ItemType::GEM, price, "event_evolution_exchange_gem_to_scroll");
  ClaimShop(offer);
  return true;
}

void EvolutionRules::ClaimShop(int offer, const Purchase& purchase) {
  // A purchase of an earlier day that arrives now must not use up today's stock. Its scrolls are
  // given all the same.
  if (run && purchase.IsOfToday()) ++run->shopClaimed[offer];
  Give(data.scrollOffers.at(std::size_t(offer)).GetRewards(), "event_evolution_shop");
}

// ---- the summon
std::vector<RewardData> EvolutionRules::Summon(int times) {
  if (ItemUtils::GetQuantityHave(ItemType::SUMMON_SCROLL_LIMITED) < times) return {};
  const std::vector<RewardData> rewards = EventHeroEvolutionData::GetSummonRewards(heroId, times);
  // Counted before the scrolls are taken and the rewards given, so a screen that reloads on either
  // sees the new total.
  if (run) run->totalSummons += times;
  User().events.isDataChanged = true;
  ItemUtils::Consume(ItemType::SUMMON_SCROLL_LIMITED, times, "summon_event_evolution");
  // Not through Give, because the result screen shows these rewards and the usual popup would show
  // them twice. That is why the change is marked by hand above.
  GiveEventRewards(rewards, "summon_event_evolution", {.showPopup = false});
  return rewards;
}

RewardData EvolutionRules::MilestoneReward(int index) const {
  RewardData reward = data.accumulateRewards.at(std::size_t(index)).rewards;
  // The table is shared by the heroes and can't name one, so fragments get theirs here, on a copy.
  if (reward.type == ItemType::HERO_FRAGMENTS) reward.heroFragmentDetail = RewardHeroFragmentDetail{heroId};
  return reward;
}

RewardState EvolutionRules::StateOfMilestone(int index) const {
  // The requirement itself suffices: for 100 rolls, 99 leaves it locked and 100 opens it.
  if (!run || run->totalSummons < data.accumulateRewards.at(std::size_t(index)).requirements)
    return RewardState::LOCKED;
  return std::ranges::count(run->accumulateClaimed, index) > 0 ? RewardState::CLAIMED : RewardState::READY;
}

void EvolutionRules::ClaimAccumulate(int index) {
  if (StateOfMilestone(index) != RewardState::READY) return;
  run->accumulateClaimed.push_back(index);
  Give({MilestoneReward(index)}, "");
}

int EvolutionRules::AdsLeft() const { return run ? std::max(data.dailyAd - run->dailyAd, 0) : 0; }

void EvolutionRules::GiveAdFragments() {
  // AdsLeft is 0 without a record too, so this also guards the next line against a null run.
  if (AdsLeft() == 0) return;
  ++run->dailyAd;
  Give({data.GetDailyAdRewards(heroId)}, "event_evolution_daily_free_fragment");
}

bool EvolutionRules::IsSummonNotified() const {
  for (int index = 0; index < int(data.accumulateRewards.size()); ++index)
    if (StateOfMilestone(index) == RewardState::READY) return true;
  return AdsLeft() > 0;
}

// ---- for money
namespace {
// A code names no hero: it is for the first announced one whom this game has.
EvolutionRules RulesOfOrder(const Purchase& purchase) {
  // The hero named in the order wins, even if his weeks have ended since.
  if (const auto order = purchase.Purpose<EvolutionOrder>()) return EvolutionRules(order->heroId);
  for (const EventHeroEvolutionRemoteData& weeks : EventHeroEvolutionData::remoteData)
    if (GameData::staticData.units->heroes.Find(weeks.heroId)) return EvolutionRules(weeks.heroId);
  return EvolutionRules(HeroID::NONE);
}

// Runs when the catalogue is filled, which must be after the static data was loaded, as the steps
// and offers are read from it.
const ProductKind kEvolutionProducts([](Catalogue& catalogue) {
  const EventHeroEvolutionData& data = *GameData::staticData.eventEvolutionData;
  // The entries keep the step and no rules, because the hero is known only from the purchase
  // itself.
  for (int step = 0; step < int(data.requirements.size()); ++step)
    catalogue.Add(
        EvolutionRules::PackageProduct(step), data.requirements[std::size_t(step)].priceUsd,
        [step](const Purchase& purchase) { RulesOfOrder(purchase).ClaimPaidRewards(step); },
        {.isUsedUp = [step](const Purchase& order) { return RulesOfOrder(order).PaidPackagesLeft(step) == 0; },
         .isTooEarly = IsUnannounced});
  // Offers without a price in money are skipped but keep their place: if offer 0 costs gems and
  // offer 1 money, the one product claims index 1, the same that the shop counts.
  for (int index = 0; index < int(data.scrollOffers.size()); ++index)
    if (const EventEvolutionScrollOffer& offer = data.scrollOffers[std::size_t(index)]; offer.priceUsd > 0)
      catalogue.Add(offer.product, offer.priceUsd,
                    [index](const Purchase& purchase) { RulesOfOrder(purchase).ClaimShop(index, purchase); },
                    {.isUsedUp = [index](const Purchase& order) { return RulesOfOrder(order).StockLeft(index) == 0; },
                     .isTooEarly = IsUnannounced});
});
}  // namespace
