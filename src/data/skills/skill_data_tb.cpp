#include "data/skills/skill_data_tb.h"

RECORDS(SkillsTB, UltimateTB, AttackPassiveTB, LowHpPassiveTB)
