// The maze: a run that lasts two days, and the pass of this month.
#pragma once
#include "data/modes/maze_board.h"
#include "data/records/base_user_data.h"
#include "engine/base/date_time.h"

struct MazeBattlePassData;
struct MazeFloorData;

class UserModeMazeData : public BaseUserData {
public:
  // ---- the run
  static DateTime GetDayStart();
  static DateTime GetDayEnd();
  void BeginRun();  // of today's cycle
  void Reset();
  const MazeFloorData* GetFloorData() const;  // none only for a damaged save
  bool HasWholeBoard() const;
  void GenerateNewMaze();
  int CountDefeatedMonsters() const;  // on this floor
  bool IsCompleteFloor() const;
  bool IsConquered() const;  // the last floor, too
  void NextFloor();
  void OpenChest();

  // ---- tiles; an index without a tile changes nothing
  MazeBlockData* GetBlockData(int index) { return blocks.Find(index); }
  MazeMonsterData* GetMonsterData(int index);
  MazeMonsterData* GenerateMonsterData(int index);  // the team that is there, or a new one
  void OpenBlock(int index);
  void CompleteBlock(int index);
  void RevealAllMonsters();
  void Freeze(int index);
  void HealBlock(int index, float healMaxHp);
  void DamageToBlock(int index, float damageMaxHp);  // a boss takes half; a team that falls is a kill
  void KillMonsters();
  void GenerateRelics(int index);  // its offer. That one stays, but for what he has got elsewhere since
  void PickRelic(int blockIndex, RelicModelData data);

  // ---- ways: lists of indexes
  static std::vector<int> GetAroundBlocks(int index, bool isAllDirection);
  bool HasPathTo(int index) const;
  std::vector<int> GetReadyBlocks() const;  // covered, and beside a path
  std::vector<int> GetForbiddenBlockAroundMonster(bool isAllDirection) const;
  std::vector<int> GetRevealedMonsters() const;

  // ---- what the player carries
  void StoreItem(MazeBlockType type);  // callers ask for room first
  void RemoveStorageItem(int index);
  void UsePotion();
  float GetHeroHpPercent(int heroId) const;  // 0 to 1
  void SetHeroHpPercent(int heroId, float percent);
  int GetHeroEnergy(int heroId) const;  // 0 to 100
  void SetHeroEnergy(int heroId, int energy);

  // ---- the pass
  bool IsActiveBattlePass() const { return isPurchasedPass || isPurchasedPassPremium; }
  void PurchaseBattlePass(bool isPremium);
  bool IsClaimedBattlePass(bool isPaid, int level) const;
  void ClaimBattlePass(bool isPaid, int level);
  std::vector<RewardData> GetBattlePassClaimableRewards(const MazeBattlePassData& levelData, bool isClaim);
  std::vector<RewardData> GetAllBattlePassClaimableRewards(bool isClaim);
  std::vector<RewardData> ClaimPaidSide();  // all that its buyer has reached there

  void RefreshNewMonth() override;

  int dateIndex = 0;  // the cycle of two days to which the run belongs
  float power = 0;    // by which the monsters are scaled; 0 until the first ones are made
  int floorIndex = 0;
  bool isRewarded = false;  // the floor's chest is open
  int monsterKills = 0;
  std::vector<MazeBlockType> items;  // kept for later
  MazeBoard blocks;                  // the floor's 30 tiles; none before it is made
  std::optional<RelicBattleData> relics;
  IdMap<float> teamHp;              // shares by hero
  OrderedMap<int, int> teamEnergy;  // by hero
  int usedPotions = 0;
  bool isPurchasedPass = false, isPurchasedPassPremium = false;
  std::vector<int> claimedFree, claimedPaid;  // levels of the pass
  FIELDS(dateIndex, power, floorIndex, isRewarded, monsterKills, items, blocks, relics, teamHp, teamEnergy, usedPotions,
         isPurchasedPass, isPurchasedPassPremium, claimedFree, claimedPaid)
};
