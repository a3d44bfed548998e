#include "core/effects/effect_controller.h"

#include "core/localize_manager.h"
#include "core/pooling_controller.h"
#include "core/shown_numbers.h"
#include "engine/base/format.h"
#include "engine/draw/view.h"
#include "engine/objects/frame.h"

COMPONENT(EffectController)

namespace {
constexpr float kInDuel = 1.25f;  // as much larger as its figures are

const char* StyleOf(DamageType type) {
  switch (type) {
    case DamageType::BURN: return "burn";
    case DamageType::POISON: return "poison";
    case DamageType::BLEED: return "bleed";
    default: return "damage";
  }
}

const char* StyleOf(const HitResultTB& hit) {
  if (hit.attackType == AttackTypeTB::COUNTER_ATTACK) return "counter";
  if (hit.isCrit) return "crit";
  switch (hit.damageType) {
    case DamageTypeTB::BURN: return "burn";
    case DamageTypeTB::POISON: return "poison";
    case DamageTypeTB::BLEED: return "bleed";
    default: return "damage";
  }
}
}  // namespace

bool HitResult::IsDamageOverTime() const {
  return type == DamageType::BURN || type == DamageType::POISON || type == DamageType::BLEED;
}

void EffectController::OnCreate() {
  SceneEnded().Connect(*this, [this] {
    for (const Ref<Object>& group : {effects, Ref<Object>(gold->object)})
      for (Object* shown : group->Children()) shown->Hide();
    texts->Clear();
  });
}

// ---- effects
BaseEffect& EffectController::GetEffect(std::string_view model) {
  Object& object = PoolingController::Get(model, *effects);
  BaseEffect* effect = object.Find<BaseEffect>();
  return effect ? *effect : object.Add<BaseEffect>();
}

BaseEffect& EffectController::SpawnFx(std::string_view model, Vec2 place) {
  BaseEffect& effect = GetEffect(model);
  effect.object.SetWorld(place);
  effect.object.Show();
  return effect;
}

BaseEffect& EffectController::SpawnFx(std::string_view model, Object& unit, Vec2 away) {
  BaseEffect& effect = GetEffect(model);
  effect.Follow(unit, away);
  effect.object.Show();
  return effect;
}

void EffectController::EndAll() {
  for (Object* shown : effects->Children())
    if (BaseEffect* effect = shown->Find<BaseEffect>(); effect && shown->Shown()) effect->End();
}

void EffectController::SpawnGold(Vec2 place, float value) {
  if (value > 0) gold->Drop(place, value);
}

// ---- texts
void EffectController::ShowTextDamage(Vec2 place, const HitResult& hit) {
  constexpr float kOnLane = .55f;        // its figures are small and stand close: a text must not hide them
  constexpr float kBelowHeader = 1.75f;  // world units: it must not rise behind it, or the bar of the horde
  constexpr float kCastleSkills = 62;    // canvas units: they stand at the side
  place.y = std::min(place.y, View::Top() - kBelowHeader);
  const auto show = [&](std::string_view text, FloatingText look) {
    look.scale = kOnLane;
    look.yields = true;
    look.coveredLeft = kCastleSkills;
    texts->Show(place, text, look);
  };
  if (hit.isCrit) return show(Localize("Critical"), {.style = "crit", .sprite = "💥", .isBig = true, .isAbove = true});
  if (!hit.isIgnoreDefense) return show(Format("{0:n0}", std::int64_t(hit.damage)), {.style = StyleOf(hit.type)});
  if (hit.IsDamageOverTime()) return show(Format("{0:n0}", std::int64_t(hit.damage)), {.style = "damage"});
  show(Format("{0:n0}", std::int64_t(hit.damage)), {.style = "pierce", .sprite = "🔪", .isBig = true});
}

void EffectController::ShowTextDamage(Vec2 place, const HitResultTB& hit) {
  const std::string text = hit.isBlocked ? Localize("Block [a blow]") : Format("-{0:n0}", std::int64_t(hit.damage));
  texts->Show(place, text,
              {.style = StyleOf(hit),
               .isBig = hit.isCrit && !hit.isBlocked,
               .isAbove = hit.isCrit,
               .stacks = true,
               .scale = kInDuel});
}

void EffectController::ShowTextHeal(Vec2 place, float amount) {
  texts->Show(place, "+" + ToShortString(std::int64_t(amount)), {.style = "heal", .stacks = true, .scale = kInDuel});
}

void EffectController::ShowTextStatus(Vec2 place, const std::string& content) {
  texts->Show(place, content, {.style = "status"});
}

void EffectController::ShowText(Vec2 place, const std::string& content, Color color) {
  texts->Show(place, content, {.style = "damage", .color = color});
}
