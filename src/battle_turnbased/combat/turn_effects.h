// What all that lasts on a unit of a turn-based battle has in common. An effect lands by chance and runs out after so
// many turns of its holder; its kind is held from the first one that lands until the last one has gone.
#pragma once
#include "battle_turnbased/combat/attack_data_tb.h"
#include "engine/base/ordered_map.h"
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
  using HeldEffects = OrderedMap<Kind, std::vector<Effect>>;  // oldest first

  const HeldEffects& Held() const { return held; }
  bool Has(Kind kind) const { return held.Has(kind); }
  int GetStacks(Kind kind) const;
  int GetStacks(Kind kind, const BaseUnitTB& attacker) const;  // that he has given

  void ReduceDurationByTurn();
  void Remove(Kind kind);
  void RemoveByUnit(Kind kind, const BaseUnitTB& attacker);  // only what he has given
  void Reset();

protected:
  explicit TurnEffects(BaseUnitTB& unit) : unit(unit) {}
  ~TurnEffects() = default;

  void Land(const std::vector<Effect>& effects);
  template <class Gone>
  void RemoveIf(const Gone& gone);

  virtual bool Lands(const Effect& effect) const { return chance.Roll(effect.chance); }
  virtual bool IsAlike(const Effect&, const Effect&) const { return false; }  // of one attacker: they share their limit
  virtual EffectLook LookOf(Kind) const { return {}; }
  virtual void OnKindBegins(Effect) {}  // a copy: who hears of it may end it
  virtual void OnKindEnds(Kind) {}      // it is no longer held

  BaseUnitTB& unit;  // whose member this is
  HeldEffects held;

private:
  OrderedMap<Kind, Ref<BaseEffect>> shown;

  void BeginKind(const Effect& first);
  void MakeRoom(std::vector<Effect>& effects, const Effect& fresh) const;
};

template <class Effect>
int TurnEffects<Effect>::GetStacks(Kind kind) const {
  const std::vector<Effect>* effects = held.Find(kind);
  return effects ? int(effects->size()) : 0;
}

template <class Effect>
int TurnEffects<Effect>::GetStacks(Kind kind, const BaseUnitTB& attacker) const {
  const std::vector<Effect>* effects = held.Find(kind);
  if (!effects) return 0;
  return int(std::count_if(effects->begin(), effects->end(),
                           [&](const Effect& effect) { return effect.attacker.Get() == &attacker; }));
}

template <class Effect>
void TurnEffects<Effect>::Land(const std::vector<Effect>& effects) {
  for (const Effect& effect : effects) {
    if (!Lands(effect)) continue;
    const bool isNew = !Has(effect.Kind());
    std::vector<Effect>& same = held[effect.Kind()];
    MakeRoom(same, effect);
    same.push_back(effect);
    if (isNew) BeginKind(effect);
  }
}

// The oldest of too many equal ones goes, so that a repeated effect lasts anew.
template <class Effect>
void TurnEffects<Effect>::MakeRoom(std::vector<Effect>& effects, const Effect& fresh) const {
  if constexpr (requires { fresh.isUnique; })
    if (fresh.isUnique) return effects.clear();
  if constexpr (requires { fresh.maxStacks; }) {
    const auto isSame = [&](const Effect& effect) {
      return effect.attacker && effect.attacker == fresh.attacker && IsAlike(effect, fresh);
    };
    const auto oldest = std::find_if(effects.begin(), effects.end(), isSame);
    if (std::count_if(oldest, effects.end(), isSame) >= fresh.maxStacks && oldest != effects.end())
      effects.erase(oldest);
  }
}

template <class Effect>
template <class Gone>
void TurnEffects<Effect>::RemoveIf(const Gone& gone) {
  std::vector<Kind> ended;
  for (auto& [kind, effects] : held) {
    std::erase_if(effects, gone);
    if (effects.empty()) ended.push_back(kind);
  }
  for (const Kind kind : ended) Remove(kind);
}

template <class Effect>
void TurnEffects<Effect>::ReduceDurationByTurn() {
  for (auto& [kind, effects] : held)
    for (Effect& effect : effects) --effect.duration;
  RemoveIf([](const Effect& effect) { return effect.duration <= 0; });
}

template <class Effect>
void TurnEffects<Effect>::RemoveByUnit(Kind kind, const BaseUnitTB& attacker) {
  RemoveIf([&](const Effect& effect) { return effect.Kind() == kind && effect.attacker.Get() == &attacker; });
}

template <class Effect>
void TurnEffects<Effect>::BeginKind(const Effect& first) {
  const EffectLook look = LookOf(first.Kind());
  if (*look.model) shown[first.Kind()] = ShowOn(unit, look);
  OnKindBegins(first);
}

template <class Effect>
void TurnEffects<Effect>::Remove(Kind kind) {
  if (!held.Remove(kind)) return;
  if (const Ref<BaseEffect>* effect = shown.Find(kind); effect && *effect) (*effect)->object.Hide();
  shown.Remove(kind);
  OnKindEnds(kind);
}

template <class Effect>
void TurnEffects<Effect>::Reset() {
  while (!held.empty()) Remove(held.begin()->first);
}
