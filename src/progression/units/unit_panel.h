// One hero or turret: who he is, what he can do, and the steps of his growth, which are bought here. Whoever the player
// lacks is asked to join. Part of the hero's own screen and of the upgrade tab's turrets.
#pragma once
#include "core/ui/base_ui.h"
#include "core/widgets/text_value_change.h"
#include "engine/ui/bar.h"
#include "progression/equipment/unit_equipment.h"
#include "progression/units/unit_upgrade.h"
#include "purchases/store_button.h"

template <class Unit>
class UnitPanel : public Component {
public:
  using ID = typename Unit::ID;

  void Load(ID id);
  void Refresh();
  void ShowStatsOf(bool turnBasedBattles);
  void ResetAnimation();  // he stands still, and shows off from the beginning
  Signal<> changed;       // he has grown or joined

  FIELDS(look, effect, textName, faction, attribute, tier, star, textGrade, textLevel, levels, strength, power, stats,
         owned, btLevelUp, btEvolve, notifyEvolve, btReset, missing, btSummon, btGems, btVideo, textVideo, btStore,
         btOffers, equipment)
  void OnBuilt() override;
  void OnCreate() override;

private:
  Ref<Puppet> look;
  Ref<Particles> effect;
  Ref<Text> textName, textGrade, textLevel, textVideo;
  Ref<Image> faction, attribute, tier;
  std::vector<Ref<Image>> star;
  Ref<Bar> levels;
  Ref<TextValueChange> power;
  Ref<Cells> stats;
  Ref<Object> owned, missing, notifyEvolve;
  Ref<UpgradeButton> btLevelUp, btEvolve, btSummon, btGems;
  Ref<Button> strength, btReset, btVideo, btOffers;
  Ref<StoreButton> btStore;
  Ref<UnitEquipment> equipment;
  ID id{};
  float inCampaign = 0;  // his strength there
  bool isTurnBased = false;

  Unit* Owned() const;
  void ShowGrade(Quality quality);
  void ShowStats(const Unit& unit, bool isOwned);
  void ShowButtons(bool isOwned);
  void LevelUp();
  void Join();
  void Celebrate();
  void OpenEvolution();
  void Evolve();
  void AskToReset();
  void Reset();
  void WatchVideo();
};

class HeroPanel : public UnitPanel<UserHero> {};
class TurretPanel : public UnitPanel<UserTurret> {};
