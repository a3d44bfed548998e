// What a battle shows for a moment: hits, explosions, marks of a unit's state, coins, floating numbers and words.
//   EffectController::Instance()->SpawnImpact("effects/hit", place);
//   Ref<BaseEffect> stun = EffectController::Instance()->SpawnFx("effects/stun", unit, {0, 1.2f});  ...
//   stun->object.Hide();
// Places are points of the world. Everything ends with the scene.
#pragma once
#include "core/effects/base_effect.h"
#include "core/effects/floating_texts.h"
#include "core/effects/gold_drops.h"
#include "core/ids/damage.h"
#include "core/singleton.h"

// What players are told of a hit. The battles' own records of hits derive from these.
struct HitResult {
  DamageType type = DamageType::UNKNOWN;
  float damage = 0;
  bool isCrit = false, isIgnoreDefense = false;
  bool IsDamageOverTime() const;
};
struct HitResultTB {
  AttackTypeTB attackType = AttackTypeTB::NORMAL_ATTACK;
  DamageTypeTB damageType = DamageTypeTB::ATTACK_BASED;
  float damage = 0;
  bool isCrit = false, isBlocked = false;
};

class EffectController : public Singleton<EffectController> {
public:
  BaseEffect& SpawnFx(std::string_view model, Vec2 place);
  BaseEffect& SpawnFx(std::string_view model, Object& unit, Vec2 away = {});                     // stays with the unit
  BaseEffect& SpawnImpact(std::string_view model, Vec2 place) { return SpawnFx(model, place); }  // where a hit lands
  void SpawnFxExplodeNormal(Vec2 place) { SpawnFx("effects/explosion", place); }
  void SpawnFxExplodeBig(Vec2 place) { SpawnFx("effects/explosion_big", place); }

  void EndAll();  // that still show; nothing new comes from them

  void SpawnGold(Vec2 place, float value);
  void SetGoldIcon(Object& icon) { gold->goal = icon; }  // to which the coins fly

  void ShowTextDamage(Vec2 place, const HitResult& hit);
  void ShowTextDamage(Vec2 place, const HitResultTB& hit);
  void ShowTextHeal(Vec2 place, float amount);
  void ShowTextStatus(Vec2 place, const std::string& content);
  void ShowText(Vec2 place, const std::string& content, Color color);

  FIELDS(gold, effects, texts)
  void OnCreate() override;

private:
  Ref<GoldDropGroup> gold;
  Ref<Object> effects;
  Ref<FloatingTexts> texts;
  BaseEffect& GetEffect(std::string_view model);
};
