// What belongs to the player's profile. The numbers are stored.
#pragma once
#include "core/ids.h"

IDS(AvatarFrameId, DEFAULT, ARENA_CHALLENGER, LUNAR_NEW_YEAR, VALENTINE, ULTIMATE_WEAPON, THE_MAGNIFICIENT)

ENUM(LanguageID, English, Vietnamese, Korean, Russian, Chinese, Japanese, French, German, Portuguese, Italian,
     Indonesian, Thai, Polish, Spanish, Turkish)

IDS(TutorialType, NONE, WELCOME, CONTROL_TURRET, SWITCH_AUTO_MODE, USE_SKILL_TURRET, GET_FIRST_HERO,
    USE_DALTON_GRENADE_AND_RECHARGE_MANA, LEVEL_UP_HERO_AND_TURRET, GET_SECOND_HERO, CLAIM_REWARDS,
    SUMMON_AND_EVOLVE_HERO, UNLOCK_CHALLENGES, GEMSTONE, TALENT)
