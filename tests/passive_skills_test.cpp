// A passive skill may break in its kit, and nobody sees it until a player misses what its text promises. So the same
// battle is fought without each of them, and must go another way.
#include <ranges>

#include "battle_fixture.h"
#include "battle_realtime/combat/base_player.h"
#include "battle_realtime/units/base_enemy.h"
#include "battle_realtime/units/castle.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "data/records/user_turret_data.h"
#include "data/units/static_unit_data.h"
#include "engine/base/json_text.h"

namespace {
class PassiveSkills : public BattleTest {
protected:
  using Seen = std::vector<float>;

  static BaseEnemy& AddEnemy(Vec2 place, float hp, EnemyType type = EnemyType::NORMAL) {
    BaseEnemy& enemy = BaseEnemy::Spawn(EnemyID::STREET_1_BALANCE, GameController::Instance()->object,
                                        {.place = place, .level = 300, .type = type});
    enemy.hp = hp;
    return enemy;
  }

  static void See(const BaseUnit& unit, Seen& seen) {
    const Stats& stats = unit.stats;
    seen.insert(seen.end(),
                {unit.hp, stats.attack, stats.attackPerSecond, stats.critRate, stats.critDamage, stats.moveSpeed});
  }

  // Weak enemies fall among strong ones, the castle has few HP and no MP, and chance favours whoever rolls. It ends as
  // soon as it goes another way than the one before.
  Seen Fight(BaseMode& mode, const Seen& before = {}) {
    constexpr int kFrames = 50 * 60, kHalfSecond = 30, kBetweenCasts = 30 * 60;
    constexpr int kLuck = 36527;                    // the first five numbers that this seed gives are below a tenth
    mode.isPause = mode.castle->isImmortal = true;  // nobody else comes
    const BaseEnemy& strong = AddEnemy({-.5f, 0}, 1e9f);
    AddEnemy({0, 0}, 1e9f, EnemyType::ELITE);
    AddEnemy({.5f, 0}, 1e9f);
    Seen seen;
    for (int frame = 0; frame < kFrames; ++frame) {
      chance.Seed(kLuck);
      Frames(1);
      if (frame % kHalfSecond != 0) continue;
      AddEnemy(strong.object.World(), 1);
      for (const Ref<BaseUnit>& ally : mode.Allies()) {
        auto& player = ally->object.Get<BasePlayer>();
        if (frame % kBetweenCasts == 0) player.UseActiveSkill({0, 0});
        See(player, seen);
        seen.push_back(player.totalDamageDealt);
      }
      for (const Ref<BaseUnit>& enemy : GameController::Instance()->GetEnemies()) See(*enemy, seen);
      seen.push_back(mode.castle->hp);
      seen.push_back(mode.castle->mp);
      if (!before.empty() && !std::ranges::equal(seen, before | std::views::take(seen.size()))) break;
      mode.castle->hp = mode.castle->stats.maxHp / 4;
      mode.castle->mp = 0;
      PostEvent(EventID::CastleTakeDamage);
    }
    return seen;
  }

  void ExpectEachToMatter(const BaseUnitData& unit, const std::function<BaseMode&()>& begin) {
    const Seen whole = Fight(begin());
    for (std::size_t index = 1; index < unit.skills.size(); ++index) {
      SkillLevels& skill = const_cast<BaseUnitData&>(unit).skills[index];
      const SkillLevels its = std::exchange(skill, FromText<SkillLevels>(R"({ "class": "StatPassive" })"));
      EXPECT_TRUE(Fight(begin(), whole) != whole) << its.At(1).skillName << " changes nothing";
      skill = its;
    }
  }
};

TEST_F(PassiveSkills, OfHeroesMatter) {
  const StaticHeroData& heroes = GameData::staticData.units->heroes;
  for (const HeroData& hero : heroes) {
    std::vector<HeroID> team{hero.id};
    for (const HeroData& other : heroes)
      if (team.size() < 3 && other.id != hero.id && other.factionType == hero.factionType) team.push_back(other.id);
    ExpectEachToMatter(hero, [&]() -> BaseMode& { return BeginWithTeam(team); });
  }
}

TEST_F(PassiveSkills, OfTurretsMatter) {
  user.campaign.currentStageId = 820;
  for (const TurretData& turret : GameData::staticData.units->turrets)
    ExpectEachToMatter(turret, [&]() -> BaseMode& {
      user.turrets.acquired.clear();
      user.turrets.ReceiveTurret(turret.id, Quality::LEGENDARY, 181);
      user.profile.SaveLastPlayedTeam({.turretId = turret.id});
      return Begin(820);
    });
}
}  // namespace
