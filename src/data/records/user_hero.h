// A hero that the player owns. What all heroes of that name have in common is his HeroData.
#pragma once
#include "data/records/owned_unit.h"
#include "data/units/battle_data.h"

struct HeroData;
struct StaticHeroData;
struct UserArtifact;

class UserHero : public OwnedUnit {
public:
  using ID = HeroID;
  static constexpr const char* kKind = "Hero";
  static constexpr int kMaxSignatureLevel = 40;
  static const StaticHeroData& Table();

  UserHero() = default;
  UserHero(HeroID id, Quality quality, int level) : OwnedUnit(quality, level), id(int(id)) {}

  const HeroData* GetHeroData() const;  // none when the game no longer has the hero
  BattleHeroData GetBattleHeroData() const;
  float GetCombatPower(bool isTurnBased) const;  // with all that the account gives

  void Evolve();
  void SetOutfit(int outfit);  // an acquired one; 0 is the hero's own look
  const UserArtifact* GetEquippedArtifact() const;

  bool IsReadyDismantle() const;  // his fragments may be exchanged; not used yet
  bool IsReadyEnhanceSignatureItem() const;
  void EnhanceSignatureItem();

  int id = 0;
  int usingOutfit = 0;
  ProtectedInt signatureLevel;
  FIELDS(id, quality, level, usingOutfit, addedGemstones, gears, signatureLevel)

private:
  BaseUserData& Record() const override;
  const TeamLevelUpCost& Costs() const override;
  Stats StatsWith(const StatsModifiers& modifiers) const override;
  float GetPowerWith(const IdMap<int>& gemstones, bool isTurnBased) const override;
};
