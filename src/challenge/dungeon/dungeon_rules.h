// What the player can do in the dungeon between fights. Who returns false has changed nothing.
#pragma once
#include "data/modes/dungeon_bot_data.h"
#include "data/modes/dungeon_data.h"

struct DungeonRules {
  static constexpr int MAX_BLESSING = 20;  // of one stat; each costs a stone

  // Of the current stage: made when they are first met, and then kept with their wounds.
  static const std::vector<DungeonBotData>& GetEnemies();
  static TeamDataTB LivingEnemies();

  // Pays what a card of this stage holds, and clears the stage. It returns what came of the reward.
  static std::vector<RewardData> TakeCard(int stageIndex, const RewardData& reward);

  // ---- his heroes, the strongest first
  static std::vector<HeroID> AllHeroes();
  static std::vector<HeroID> InjuredHeroes();
  static std::vector<HeroID> DeadHeroes();
  static float HpOf(HeroID hero);
  static bool HasLivingHero();

  // ---- for stones
  static int Stones();
  static bool Heal();  // all who are injured
  static bool Revive(HeroID hero);
  static bool Bless(const OrderedMap<StatsModifierType, int>& counts);
};
