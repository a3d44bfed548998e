// What all that lasts on a unit of a turn-based battle has in common. An effect lands by chance and runs out after so
// many turns of its holder; its kind is held from the first one that lands until the last one has gone.
#pragma once
#include <algorithm>

#include "battle_turnbased/combat/attack_data_tb.h"
#include "engine/base/random.h"

struct EffectLook {  // on the unit, as long as a kind is held
  const char* model = "";
  Vec2 away;
};
Ref<BaseEffect> ShowOn(BaseUnitTB& unit, const EffectLook& look);

template <class Effect>
class TurnEffects {
public:
  using Kind = decltype(Effect().Kind());
  struct HeldKind {
    Kind kind;
    std::vector<Effect> effects;  // oldest first
    std::size_t place = 0;        // in the order of the kinds
    Ref<BaseEffect> look;
  };

  // In the order of their coming, but that a kind takes the place which the last one that ended has left.
  const std::vector<HeldKind>& Held() const { return held; }
  bool Has(Kind kind) const { return Find(kind); }
  std::vector<Effect> GetData(Kind kind) const { return Has(kind) ? Find(kind)->effects : std::vector<Effect>(); }
  int GetStacks(Kind kind) const { return Has(kind) ? int(Find(kind)->effects.size()) : 0; }
  int GetStacks(Kind kind, const BaseUnitTB& attacker) const;  // that he has given
  float InitialDamage() const { return initialDamage; }        // what those that landed add to a hit on the unit

  bool ReduceDurationByTurn();  // true when a kind has ended
  void RemoveEffect(Kind kind);
  void RemoveByUnit(Kind kind, const Ref<BaseUnitTB>& attacker);  // only what he has given
  void RemoveAllEffects(Kind kind);                               // as RemoveEffect, but the unit hears nothing of it
  void Reset();                                                   // ... nor of this

protected:
  explicit TurnEffects(BaseUnitTB& unit) : unit(unit) {}
  ~TurnEffects() = default;

  void Land(const std::vector<Effect>& effects);
  void LandAnew(const std::vector<Effect>& effects);  // the initial damage of earlier ones is forgotten
  HeldKind* Find(Kind kind);
  const HeldKind* Find(Kind kind) const { return const_cast<TurnEffects*>(this)->Find(kind); }

  virtual bool Lands(const Effect& effect) const { return chance.Roll(effect.chance); }
  virtual bool IsAlike(const Effect&, const Effect&) const { return false; }  // of one attacker: they share their limit
  virtual EffectLook LookOf(Kind) const { return {}; }
  virtual void OnKindBegins(const Effect&) {}  // who hears of it may end it
  virtual void OnKindEnds(Kind) {}             // it is no longer held

  BaseUnitTB& unit;  // whose member this is

private:
  std::vector<HeldKind> held;
  std::vector<std::size_t> freePlaces;
  float initialDamage = 0;

  void BeginKind(const Effect& first);
  void MakeRoom(std::vector<Effect>& effects, const Effect& fresh) const;
  template <class Gone>
  bool RemoveIf(const Gone& gone);
};

template <class Effect>
auto TurnEffects<Effect>::Find(Kind kind) -> HeldKind* {
  for (HeldKind& one : held)
    if (one.kind == kind) return &one;
  return nullptr;
}

template <class Effect>
int TurnEffects<Effect>::GetStacks(Kind kind, const BaseUnitTB& attacker) const {
  const auto isHis = [&](const Effect& effect) { return effect.attacker.Get() == &attacker; };
  return Has(kind) ? int(std::ranges::count_if(Find(kind)->effects, isHis)) : 0;
}

template <class Effect>
void TurnEffects<Effect>::Land(const std::vector<Effect>& effects) {
  for (const Effect& effect : effects) {
    if (!Lands(effect)) continue;
    if constexpr (requires { effect.initialDamage; }) initialDamage += effect.initialDamage;
    if (HeldKind* same = Find(effect.Kind())) {
      MakeRoom(same->effects, effect);
      same->effects.push_back(effect);
    } else {
      BeginKind(effect);
    }
  }
}

template <class Effect>
void TurnEffects<Effect>::LandAnew(const std::vector<Effect>& effects) {
  initialDamage = 0;
  Land(effects);
}

// The oldest of too many equal ones goes, so that a repeated effect lasts anew. What nobody has given, but a relic,
// piles up unless it names a limit.
template <class Effect>
void TurnEffects<Effect>::MakeRoom(std::vector<Effect>& effects, const Effect& fresh) const {
  if constexpr (requires { fresh.isUnique; })
    if (fresh.isUnique) return effects.clear();
  if constexpr (requires { fresh.maxStacks; }) {
    if (!fresh.attacker && fresh.maxStacks == 1) return;
    const auto isSame = [&](const Effect& effect) {
      return effect.attacker == fresh.attacker && IsAlike(effect, fresh);
    };
    const auto oldest = std::find_if(effects.begin(), effects.end(), isSame);
    if (std::count_if(oldest, effects.end(), isSame) >= fresh.maxStacks && oldest != effects.end())
      effects.erase(oldest);
  }
}

template <class Effect>
void TurnEffects<Effect>::BeginKind(const Effect& first) {
  HeldKind fresh{first.Kind(), {first}, freePlaces.empty() ? held.size() : freePlaces.back()};
  if (!freePlaces.empty()) freePlaces.pop_back();
  if (const EffectLook look = LookOf(fresh.kind); *look.model) fresh.look = ShowOn(unit, look);
  const auto before = std::ranges::lower_bound(held, fresh.place, {}, &HeldKind::place);
  held.insert(before, std::move(fresh));
  OnKindBegins(first);
}

template <class Effect>
template <class Gone>
bool TurnEffects<Effect>::RemoveIf(const Gone& gone) {
  std::vector<Kind> ended;
  for (HeldKind& one : held) {
    std::erase_if(one.effects, gone);
    if (one.effects.empty()) ended.push_back(one.kind);
  }
  for (const Kind kind : ended) RemoveEffect(kind);
  return !ended.empty();
}

template <class Effect>
bool TurnEffects<Effect>::ReduceDurationByTurn() {
  for (HeldKind& one : held)
    for (Effect& effect : one.effects) --effect.duration;
  return RemoveIf([](const Effect& effect) { return effect.duration <= 0; });
}

template <class Effect>
void TurnEffects<Effect>::RemoveByUnit(Kind kind, const Ref<BaseUnitTB>& attacker) {
  RemoveIf([&](const Effect& effect) { return effect.Kind() == kind && effect.attacker == attacker; });
}

template <class Effect>
void TurnEffects<Effect>::RemoveAllEffects(Kind kind) {
  const auto found = std::ranges::find(held, kind, &HeldKind::kind);
  if (found == held.end()) return;
  if (found->look) found->look->object.Hide();
  freePlaces.push_back(found->place);
  held.erase(found);
}

template <class Effect>
void TurnEffects<Effect>::RemoveEffect(Kind kind) {
  if (!Has(kind)) return;
  RemoveAllEffects(kind);
  OnKindEnds(kind);
}

template <class Effect>
void TurnEffects<Effect>::Reset() {
  while (!held.empty()) RemoveAllEffects(held.back().kind);
  freePlaces.clear();
}
