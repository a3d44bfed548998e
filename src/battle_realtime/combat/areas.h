// Enemies by where they are, for blasts, walls and splashes: in the order in which they came, and no more than 20.
//   HitAll(EnemiesWithin(point, radius), SkillAttack(grenade, 3), "effects/hit");
#pragma once
#include "battle_realtime/combat/attack_data.h"

using Enemies = std::vector<Ref<BaseUnit>>;

Enemies EnemiesWithin(Vec2 centre, float radius);
Enemies EnemiesAround(const BaseUnit& enemy, float radius);  // without itself
Enemies EnemiesInBox(Vec2 centre, Vec2 size, float angle = 0);
Enemies EnemiesInBand(float y, float height);  // across the whole lane

void HitAll(const Enemies& enemies, const AttackData& attack, std::string_view impact = "");
