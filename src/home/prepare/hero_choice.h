// The player's heroes as cards, from whom he picks a team. A filter leaves only one faction.
//   heroChoice->picked.Connect(*this, [this](HeroID id) { ... });
#pragma once
#include "core/ids.h"
#include "core/saved_id.h"
#include "core/widgets/faction_filter.h"
#include "engine/engine.h"

class HeroChoice : public Component {
public:
  Signal<HeroID> picked;
  void (*tell)(HeroID) = nullptr;        // of whose card is held down
  void Show(const IdMap<HeroID>& team);  // whose heroes are marked
  bool HasOthers() const;                // who aren't marked, and can fight
  void ShowFirst();                      // who can fight; the fallen above him are a finger's move away
  void ShowHp(float (*share)(HeroID));   // from the next Show on; none: the cards have no bars

  FIELDS(heroCards, factionFilter)
  void OnCreate() override;

private:
  Ref<Cells> heroCards;
  Ref<FactionFilter> factionFilter;
  IdMap<HeroID> marked;
  float (*hpOf)(HeroID) = nullptr;

  bool IsMarked(HeroID id) const;
};
