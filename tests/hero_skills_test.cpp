#include "battle_fixture.h"
#include "battle_realtime/combat/base_player.h"
#include "battle_realtime/units/base_enemy.h"
#include "battle_realtime/units/castle.h"
#include "data/units/static_unit_data.h"

namespace {
// Battles with heroes who have learned all that they can learn.
class HeroSkills : public BattleTest {
protected:
  static void AddEnemies() {
    Object& lane = GameController::Instance()->object;
    for (const float x : {-1.5f, 0.f, 1.5f})
      BaseEnemy::Spawn(EnemyID::STREET_1_BALANCE, lane, {.place = {x, 0}, .level = 300}).hp = 1e9f;
  }
};

TEST_F(HeroSkills, AllWorkInBattle) {
  std::vector<HeroID> all;
  for (const HeroData& hero : GameData::staticData.units->heroes)
    if (!hero.skills.empty()) all.push_back(hero.id);
  for (std::size_t first = 0; first < all.size(); first += 4) {
    const std::size_t end = std::min(first + 4, all.size());
    BaseMode& mode = BeginWithTeam({all.begin() + std::ptrdiff_t(first), all.begin() + std::ptrdiff_t(end)});
    ASSERT_EQ(mode.heroes.size(), end - first);
    mode.castle->isImmortal = true;
    for (int casts = 0; casts < 2; ++casts) {
      AddEnemies();
      for (const Ref<BaseUnit>& hero : mode.heroes) hero->object.Get<BasePlayer>().UseActiveSkill({0, 0});
      Play(8);
    }
    for (const Ref<BaseUnit>& hero : mode.heroes)
      EXPECT_GT(hero->object.Get<BasePlayer>().totalDamageDealt, 0) << hero->id;
  }
}
}  // namespace
