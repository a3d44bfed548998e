// All that a hero's kit needs. A kit is one file in kits/: the data of those skills that have numbers of their own, and
// a class with what this hero does differently.
//
//   struct AS_Marek : BaseActiveSkillData { ... };      its numbers, and a line FIELDS_OF(BaseActiveSkillData, ...)
//   RECORDS(Marek, AS_Marek)
//
//   class HeroMarek : public BaseHero {
//     KitSkill<AS_Marek> wall{*this};
//     void CastSkill() override { HitAll(EnemiesInBand(skillDestination.y, wall->height), SkillAttack(wall, 3)); }
//   };
//   COMPONENT(HeroMarek)
//
// What a hit leaves (stuns, burns, slows) and what a passive skill adds to stats stands in the skill's table alone.
#pragma once
#include "battle_realtime/combat/areas.h"
#include "battle_realtime/combat/crowd_control.h"
#include "battle_realtime/combat/damage_over_time.h"
#include "battle_realtime/combat/stats_adjustments.h"
#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "battle_realtime/units/base_enemy.h"
#include "battle_realtime/units/castle.h"
#include "core/audio_tag.h"
#include "core/camera_controller.h"
#include "core/debug_custom.h"
#include "core/facing.h"
#include "core/named_numbers.h"
#include "core/pooling_controller.h"
#include "data/units/static_unit_data.h"
#include "heroes_realtime/base/base_hero.h"
#include "heroes_realtime/base/focus.h"
#include "heroes_realtime/base/hero_effects.h"

// Lets a skill's text name modifiers that are not its own unit's at all times: "{ATTACK_PERCENT%}".
inline void NameModifiers(const StatsModifiers& modifiers, NamedNumbers& numbers) {
  for (const StatsModifier& modifier : modifiers) numbers.Add(NameOf(modifier.type), modifier.value);
}
