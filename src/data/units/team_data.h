// Who fights: the line-up of a real-time battle (TeamData) and one side of a turn-based battle (TeamDataTB).
#pragma once
#include "data/units/battle_data.h"

struct SaveTeamData;

struct TeamData {
  static TeamData Of(const SaveTeamData& lineUp);  // the player's own units, as they are now

  StatsModifiers GetModifiers() const;  // what all heroes and the turret get: talents and the bonus of factions
  StatsModifiers GetCastleModifiers() const;
  std::vector<FactionType> GetFactions() const;  // of the turret and the heroes; those of the most units come first
  FactionBonusType GetFactionBonus() const;
  float GetBattlePower() const;  // a whole number

  BattleCastleData castle;
  std::optional<BattleTurretData> turret;
  OrderedMap<int, BattleHeroData> heroes;  // by the castle's slots, 0 to 3
  OrderedMap<int, int> talents;            // levels by TalentID
};

struct SlotDataTB {
  float GetCombatPower(const StatsModifiers& ofTeam) const;

  int slotIndex = 0;  // 0 and 1 stand in front, 2 to 5 behind them
  BattleHeroData heroData;
  FIELDS(slotIndex, heroData)
};

struct TeamDataTB {
  static constexpr int kPlaces = 6;

  StatsModifiers GetModifiers() const;  // a full team also gets the bonus of its factions
  float GetBattlePower() const;         // a whole number

  bool isTeamA = false;  // the player's side
  std::vector<SlotDataTB> slots;
  StatsModifiers otherModifiers;

  FIELDS(isTeamA, slots, otherModifiers)
};
