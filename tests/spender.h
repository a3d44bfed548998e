// How a reasonable player of the tests spends what he has earned.
#pragma once
#include "data/campaign/campaign_map.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_castle_data.h"
#include "data/records/user_turret_data.h"
#include "data/user_data.h"
#include "progression/castle/castle_upgrade.h"
#include "progression/units/unit_upgrade.h"

inline void OpenStarChests() {
  for (const CampaignMapData& map : *GameData::staticData.campaign)
    for (int chest = 0; chest < int(map.starRewards.size()); ++chest)
      if (User().campaign.ClaimChest(map.mapIndex, chest, false))
        ItemUtils::Receive({*map.GetStarReward(chest)}, "bot");
}

// All that he can pay for the castle, his turrets and these heroes, the cheapest first.
class Spender {
public:
  explicit Spender(std::vector<UserHero*> heroes) : heroes(std::move(heroes)) {}

  void SpendAll() const {
    for (std::vector<Step> steps = PossibleSteps(); !steps.empty(); steps = PossibleSteps()) {
      const Step& cheapest = *std::ranges::min_element(steps, {}, &Step::Price);
      cheapest.requirement.price.Pay("bot");
      cheapest.take();
    }
  }

private:
  struct Step {
    Requirement requirement;
    Action take;

    std::int64_t Price() const {
      std::int64_t sum = 0;
      for (const RewardData& cost : requirement.price.Costs()) sum += cost.quantity;
      return sum;
    }
  };
  std::vector<UserHero*> heroes;

  std::vector<Step> PossibleSteps() const {
    std::vector<Step> steps{{CastleLevelRequirement(), [] { User().castle.LevelUp(); }},
                            {MaxMpRequirement(), [] { User().castle.UpgradeMaxMp(); }},
                            {RegenMpRequirement(), [] { User().castle.UpgradeRegenMp(); }}};
    for (UserHero* hero : heroes) AddSteps(*hero, steps);
    for (auto& [id, turret] : User().turrets.acquired) AddSteps(turret, steps);
    std::erase_if(steps, [](const Step& step) { return !step.requirement.WhyNot().empty(); });
    return steps;
  }

  template <class Unit>
  static void AddSteps(Unit& unit, std::vector<Step>& steps) {
    steps.push_back({UnitUpgrade<Unit>::LevelUpRequirement(unit), [&unit] { unit.LevelUp(1); }});
    steps.push_back({UnitUpgrade<Unit>::EvolveRequirement(unit), [&unit] { unit.Evolve(); }});
  }
};
