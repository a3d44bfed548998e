// What monsters, items and places do in the player's run through the maze. Each changes the record at once and whole;
// what it returns is only there to be shown.
#pragma once
#include "data/modes/mode_maze_data.h"

class UserHero;

enum class MazeBlockFx { FxOpen, FxDie, FxExplode, FxHeal, FxBuffDamage, FxBoomerangImpact, FxFreeze, FxShot };

struct MazeNews {
  int index;  // of the tile
  MazeBlockFx fx;
  bool operator==(const MazeNews&) const = default;
};

struct MazeRules {
  static void PrepareBoard();      // a floor that is missing or damaged is made anew
  static void MakeMonsterTeams();  // of all that are revealed

  // ---- monsters
  static bool CanOpen(int index);
  static std::vector<MazeNews> OpenBlock(int index);     // those who were revealed before count it
  static std::vector<MazeNews> ProcessDeath(int index);  // of one who was beaten in battle
  static StatsModifiers GetModeModifiers(int index);     // of each in the tile's team

  // ---- items; the target is a revealed monster
  static void ThrowBomb(int target);
  struct BoomerangHit {
    int index;
    float hpLeft;  // of the team, as a share
  };
  static std::vector<BoomerangHit> ThrowBoomerang(int target);

  // ---- heroes
  static bool HasLivingHero();
  static bool HaveBestFallen();           // all whom he would send
  static void HealAllies(float percent);  // the living
  static void GiveEnergy(int amount);     // ... too
  struct Revived {
    const UserHero* hero = nullptr;  // none for a player without heroes
    bool wasDead = false;
  };
  static Revived TempleRevive();
  static int CountPotions();
  static bool CanStorePotion();          // asked by who sells one for tokens; what was won or paid for comes on top
  static std::string PotionLimitText();  // in the player's language
  static bool UsePotion();               // false: he has none

  // ---- finds: one reward of the pool, and the bag or the chest is used up
  static std::vector<RewardData> ClaimBag(int index, bool isX3);
  static std::vector<RewardData> ClaimChest(bool isX3);
  static std::vector<RewardData> ClaimAfterRun(const MazeFloorData* floorOfChest);  // which ended during a video for it
};
