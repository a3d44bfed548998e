// All that a hero's kit for turn-based battles needs. A kit is one file in kits/: the classes that name the numbers of
// his skills and of his signature item, and a class with what he does. alleria.cpp is a short one to start from,
// raizin.cpp has stacks and perks.
//
// His turn lasts as long as his routine: nothing has to be told when it ends. Stacks and the like are plain members; a
// kit that changes stats by them adds modifiers in LoadPermanentModifiers and calls ReloadStats when they change.
// Passive skills that only raise stats are a StatPassiveTB in his table, and no business of the kit.
#pragma once
#include "core/audio_tag.h"
#include "core/debug_custom.h"
#include "heroes_turnbased/base/base_hero_tb.h"
#include "heroes_turnbased/base/kit_skill_tb.h"

using Stat = StatsModifierType;
