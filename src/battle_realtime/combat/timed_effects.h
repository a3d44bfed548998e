// What all that lasts on a unit has in common: stuns, burns, buffs, debuffs. An effect lands by chance and runs out
// after its time; its kind is held from the first one that lands until the last one has gone.
#pragma once
#include "battle_realtime/combat/base_unit.h"
#include "engine/base/ordered_map.h"
#include "engine/base/random.h"

struct TimedEffectRules {
  float step;                  // seconds from one count to the next
  bool countsAtZero = false;   // an effect with exactly no time left stays for one more count
  bool lateOnesRenew = false;  // what lands between a kind's last count and its end keeps the kind; else it ends too
};

template <class Effect>
class TimedEffects : public Component {
public:
  using Kind = decltype(Effect().Kind());

  bool Has(Kind kind) const { return held.Has(kind); }
  virtual void Reset();  // forgets all at once; the unit is not told

  void OnEnable() override { StartCounting(); }
  void OnDisable() override { isCounting = false; }

protected:
  explicit TimedEffects(TimedEffectRules rules) : rules(rules) {}

  float Land(const std::vector<Effect>& effects);  // the damage that those which landed add to their hit
  void StartCounting();                            // after Land; the first count comes at once
  std::vector<Kind> Count();                       // one step; the kinds of which nothing is left
  virtual Routine RunCounts();

  virtual bool Lands(const Effect& effect) const { return chance.Roll(effect.chance); }
  virtual bool IsSame(const Effect&, const Effect&) const { return false; }  // they share a limit of stacks
  virtual void OnKindBegins(const Effect&) {}
  virtual void OnKindEnds(Kind) {}  // it is still held

  BaseUnit& unit = object.Get<BaseUnit>();
  const TimedEffectRules rules;
  OrderedMap<Kind, std::vector<Effect>> held;  // oldest first
  bool isCounting = false;

private:
  void MakeRoom(std::vector<Effect>& effects, const Effect& fresh) const;
  void EndKind(Kind kind);
};

template <class Effect>
void TimedEffects<Effect>::Reset() {
  StopRoutines();
  isCounting = false;
  held.clear();
}

template <class Effect>
float TimedEffects<Effect>::Land(const std::vector<Effect>& effects) {
  float damage = 0;
  for (const Effect& effect : effects) {
    if (!Lands(effect)) continue;
    damage += effect.initialDamage;
    if (!Has(effect.Kind())) OnKindBegins(effect);
    std::vector<Effect>& same = held[effect.Kind()];
    MakeRoom(same, effect);
    same.push_back(effect);
  }
  return damage;
}

// The oldest of too many equal ones goes, so that a repeated effect lasts anew.
template <class Effect>
void TimedEffects<Effect>::MakeRoom(std::vector<Effect>& effects, const Effect& fresh) const {
  if constexpr (requires { fresh.maxStacks; }) {
    const auto isSame = [&](const Effect& effect) { return IsSame(effect, fresh); };
    const auto oldest = std::find_if(effects.begin(), effects.end(), isSame);
    if (oldest != effects.end() && std::count_if(oldest, effects.end(), isSame) >= fresh.maxStacks)
      effects.erase(oldest);
  }
}

template <class Effect>
void TimedEffects<Effect>::StartCounting() {
  if (isCounting || held.empty() || !object.Shown()) return;
  isCounting = true;
  Start(RunCounts());
}

template <class Effect>
Routine TimedEffects<Effect>::RunCounts() {
  while (!held.empty()) {
    const std::vector<Kind> ending = Count();
    co_await Seconds(rules.step);
    for (const Kind kind : ending) EndKind(kind);
  }
  isCounting = false;
}

template <class Effect>
auto TimedEffects<Effect>::Count() -> std::vector<Kind> {
  std::vector<Kind> ending;
  for (auto& [kind, effects] : held) {
    for (Effect& effect : effects) effect.duration -= rules.step;
    std::erase_if(effects, [this](const Effect& effect) {
      return rules.countsAtZero ? effect.duration < 0 : effect.duration <= 0;
    });
    if (effects.empty()) ending.push_back(kind);
  }
  return ending;
}

template <class Effect>
void TimedEffects<Effect>::EndKind(Kind kind) {
  const std::vector<Effect>* effects = held.Find(kind);
  if (!effects || (rules.lateOnesRenew && !effects->empty())) return;
  OnKindEnds(kind);
  held.Remove(kind);
}
