// Rufus flies into a rage, in which each shot becomes three that pierce. Who is of his faction fights better beside
// him.
#include "heroes_realtime/hero_kit.h"

struct SK_Kardel_Active : BaseActiveSkillData {
  float duration = 0;
  FIELDS_OF(BaseActiveSkillData, duration)
};
struct SK_Kardel_Passive_1 : BaseSkillData {
  float rateMultishot = 0;
  FIELDS_OF(BaseSkillData, rateMultishot)
};
struct SK_Kardel_Passive_2 : BaseSkillData {
  StatsModifiers forFaction;
  void AddNumbers(NamedNumbers& numbers) const override { NameModifiers(forFaction, numbers); }
  FIELDS_OF(BaseSkillData, forFaction)
};
RECORDS(Kardel, SK_Kardel_Active, SK_Kardel_Passive_1, SK_Kardel_Passive_2)

namespace {
class HeroKardel : public BaseHero {
  KitSkill<SK_Kardel_Active> fury{*this};
  KitSkill<SK_Kardel_Passive_1> multishot{*this};
  KitSkill<SK_Kardel_Passive_2> comradeship{*this};

  void CastSkill() override { Rage(fury.Modifiers(), InHalfSeconds(fury->duration), "sfx_rage"); }

  void ReleaseNormalAttack() override {
    if (!IsRaging() && !(multishot && chance.Roll(multishot->rateMultishot))) return BaseHero::ReleaseNormalAttack();
    const std::string model = IsRaging() ? "models/battle/bullets/hot_slug" : bullet;
    AttackData attack = GetNormalAttackData(1);
    if (IsRaging()) attack.listDamageOverTimeData = fury.Effects().damageOverTime;
    AttackData sides = attack;
    sides.damageMultiply = .3f;
    ShootThree(attack, sides, {.model = model, .step = 10, .isPiercing = true});
  }

  void OnInitModeDone() override {
    if (!comradeship) return;
    for (const Ref<BaseUnit>& comrade : GameController::Instance()->mode->GetUnitByFactions(Faction()))
      for (const StatsModifier& buff : comradeship->forFaction) comrade->AddConstantBuff(buff);
  }
};
COMPONENT(HeroKardel)
}  // namespace
