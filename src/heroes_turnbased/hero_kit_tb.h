// All that a hero's kit for turn-based battles needs. What most heroes do is said by their tables alone: an UltimateTB,
// and passive skills that raise stats, go with each attack or come when the hero is nearly beaten (skill_data_tb.h). A
// kit is one file in kits/ for what no other hero does, and its class stands in his model, content/models/duel/heroes/.
//
//   class HeroDaltonTB : public BaseHeroTB {
//     SkillTB<UltimateTB> grenade{*this};
//     Routine CastSkill() override {
//       co_await Shoot("models/battle/bullets/grenade", skillTargets, .5f);
//       HitAll(skillTargets, SkillAttack(grenade, grenade->damageMultiply));
//     }
//   };
//   COMPONENT(HeroDaltonTB)
//
// His turn lasts as long as the routine: nothing has to be told when it ends. Stacks and the like are plain members; a
// kit that changes stats by them adds modifiers in LoadPermanentModifiers and calls ReloadStats when they change.
#pragma once
#include "core/audio_tag.h"
#include "core/camera_controller.h"
#include "data/units/hero_data.h"
#include "heroes_turnbased/base/base_hero_tb.h"
