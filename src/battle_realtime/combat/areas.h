// Enemies by where they are, for blasts, walls and splashes: in the order in which they came, and no more than `most`.
//   HitAll(EnemiesWithin(point, radius), SkillAttack(grenade, 3), "effects/hit");
#pragma once
#include "battle_realtime/combat/attack_data.h"

using Enemies = std::vector<Ref<BaseUnit>>;

constexpr std::size_t kMostInArea = 20;  // unless a skill has a limit of its own

Enemies EnemiesWithin(Vec2 centre, float radius, std::size_t most = kMostInArea);
// Without itself, though it counts as one of the most.
Enemies EnemiesAround(const BaseUnit& enemy, float radius, std::size_t most = kMostInArea);
Enemies EnemiesInBox(Vec2 centre, Vec2 size, float angle = 0, std::size_t most = kMostInArea);
Enemies EnemiesInBand(float y, float height, std::size_t most = kMostInArea);  // across the whole lane

void HitAll(const Enemies& enemies, const AttackData& attack, std::string_view impact = "");

bool IsNearScreen(Vec2 place, float margin);  // on it, or no further beyond an edge
