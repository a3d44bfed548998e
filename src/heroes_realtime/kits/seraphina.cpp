// Seraphina hurts nobody with her skill, but everybody's comes back sooner. Her shots slow, one upon the other.
#include "battle_realtime/hud/ui_game_play.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ui/ui_manager.h"
#include "heroes_realtime/hero_kit.h"

// The cast posts an event with the share of cooldown to take off, and leaves it to the listeners
// to shorten the skills. With the last passive it also gives buffs to all allies; without it, a
// message may tell the player that the cast gained nothing. Her normal shots carry debuffs once
// the first passive is there.
struct SK_Seraphina_0 : BaseActiveSkillData {
  float cooldownReduce = 0;  // of each skill's whole cooldown
  FIELDS_OF(BaseActiveSkillData, cooldownReduce)
};
struct SK_Seraphina_1 : BaseSkillData {};
struct SK_Seraphina_2 : BaseSkillData {};
RECORDS(Seraphina, SK_Seraphina_0, SK_Seraphina_1, SK_Seraphina_2)

namespace {
class HeroSeraphina : public BaseHero {
  KitSkill<SK_Seraphina_0> blessing{*this};
  KitSkill<SK_Seraphina_1> softLight{*this};
  KitSkill<SK_Seraphina_2> grace{*this};

  void BeginCast() override { EffectController::Instance()->SpawnFx("effects/cleanse", object); }

  void CastSkill() override {
    PlaySfx("sfx_light");
    // Must come before the event, which would change the cooldowns being counted. With grace the
    // buffs make the cast worthwhile anyway.
    if (!grace) TellWhenInVain();
    PostEvent(EventID::SeraphinaReduceCooldown, blessing->cooldownReduce);
    if (!grace) return;
    for (const Ref<BaseUnit>& ally : GameController::Instance()->mode->Allies()) GiveBuffs(*ally, grace);
  }

  void TellWhenInVain() const {
    const Ref<UIGamePlay> hud = UIGamePlay::Instance();
    // A count of 1 means that her own skill is the only one resting.
    if (hud && hud->CountSkillsAtRest() == 1)  // hers
      UIManager::Instance()->ShowToastMessage("All other skills were ready already");
  }

  void ReleaseNormalAttack() override {
    AttackData attack = GetNormalAttackData(1);
    if (softLight) attack.listStatsAdjustmentData = softLight.Effects().debuffs;
    Shoot(attack);
  }
};
COMPONENT(HeroSeraphina)
}  // namespace
