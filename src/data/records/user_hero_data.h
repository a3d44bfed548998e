// The player's heroes, their fragments and outfits.
#pragma once
#include "data/records/unit_collection.h"
#include "data/units/team_data.h"

class UserHeroData : public UnitCollection<UserHero> {
public:
  void ReceiveHero(HeroID id, Quality quality, int level) { Receive(id, quality, level); }
  void ViewAdsGetHero(HeroID id) { CountViewAd(id); }
  void SaveSummonWishlist(const std::vector<int>& heroes);

  int GetUsingOutfit(HeroID id) const;
  std::string GetSkin(HeroID id) const;  // his puppet's, in what he wears
  int GetHighestLevel() const;
  std::vector<const UserHero*> GetHighestLevelHeroes(int count) const;
  std::vector<const UserHero*> GetOwnedInOrder() const;  // as every list shows them: the highest level first
  std::vector<const HeroData*> GetAllInOrder() const;    // ... then whom he nearly has

  TeamDataTB GetMostPowerTeamDataTB() const;  // the best six, the strongest first
  void CheckPowerTeamTB();                    // keeps `highestTeamPower` up to date

  bool IsAcquiredOutfit(HeroID hero, int outfit) const;
  bool HasOutfitToWear(HeroID hero) const;         // and wears none
  void UnlockHeroOutfit(HeroID hero, int outfit);  // also brings the hero
  struct OutfitProgression {
    int total = 0, owned = 0;
  };
  OutfitProgression GetOutfitProgression() const;
  int GetOwnedOutfits() const { return GetOutfitProgression().owned; }

  int highestTeamPower = 0;  // ever reached; the dungeon, the maze and the leagues are measured by it
  std::vector<int> heroWishlist;
  OrderedMap<int, std::vector<int>> acquiredOutfits;  // by hero
  FIELDS(highestTeamPower, AS(acquired, "acquiredHeroes"), fragments, countViewAds, heroWishlist, acquiredOutfits)

  void InitData() override;
  void ValidateData() override;

private:
  void AddStarterUnits();
};
