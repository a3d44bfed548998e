#include <set>

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "data/modes/guild_database.h"
#include "data/records/user_item_data.h"
#include "data/units/guild_boss_data.h"
#include "duel_fixture.h"
#include "social/guild/guild_boss_tb.h"

namespace {
class GuildBattle : public DuelTest {
protected:
  BaseModeTB& Meet(const TeamDataTB& team) { return Begin(team, {}, GameMode::GUILD_BOSS); }
  static GuildBossTB& BossOf(BaseModeTB& mode) { return dynamic_cast<GuildBossTB&>(*mode.unitTeamB.at(0)); }
  static TeamDataTB Grown(Quality quality, int level, const std::vector<HeroID>& heroes) {
    TeamDataTB team = Team(heroes);
    for (SlotDataTB& slot : team.slots) slot.heroData.quality = quality, slot.heroData.level = level;
    return team;
  }
  const GuildDatabase& rules = *GameData::staticData.guildDatabase;
};
}  // namespace

TEST_F(GuildBattle, HasTheFactionOfTheWeekday) {
  using enum FactionType;
  DateTime day(2024, 5, 19);  // a Sunday
  for (const FactionType faction : {DARK, NATURE, FIRE, WATER, THUNDER, NATURE, LIGHT}) {
    GoTo(std::exchange(day, day.AddDays(1)));
    const GuildBossTB& boss = BossOf(Meet(Team({HeroID::DALTON})));
    EXPECT_EQ(boss.factionType, faction);
    EXPECT_EQ(boss.battleData.level, 1);
    EXPECT_EQ(boss.energy, 50);
  }
}

TEST_F(GuildBattle, RagesWithTheDamageAndIsNeverControlled) {
  BaseModeTB& mode = Meet(Team({HeroID::DALTON}));
  GuildBossTB& boss = BossOf(mode);
  ProcessedAttackDataTB hit{{}, mode.unitTeamA[0], boss};
  hit.damage = float(rules.bossPowerData[2].takenDamage);
  boss.TakeDamage(hit, false);
  EXPECT_EQ(boss.curRages, 2);
  EXPECT_NEAR(boss.stats.attackTB, GameData::staticData.guildBoss->attack * (1 + rules.bossPowerData[2].atkBonus), 1);
  boss.TakeCCs({{.attacker = mode.unitTeamA[0], .type = CrowdControlType::STUN}});
  EXPECT_FALSE(boss.ccController.Has(CrowdControlType::STUN));
}

TEST_F(GuildBattle, SophiasMarkMakesTheNextHitOnHimHalfAsStrongAgain) {
  BaseModeTB& mode = Meet(Team({HeroID::SOPHIA}));
  GuildBossTB& boss = BossOf(mode);
  const AttackDataTB blow{.attacker = mode.unitTeamA[0], .critType = AttackCritType::None};
  const float plain = boss.TakeAttack(blow);
  boss.TakeEffectOverTime({{.attacker = blow.attacker, .type = EffectOverTimeType::SOPHIA_AMPLIFY_DAMAGE, .value = 1}});
  boss.ReloadStats();
  EXPECT_NEAR(boss.TakeAttack(blow), plain * 1.5f, 1);
  EXPECT_NEAR(boss.TakeAttack(blow), plain, 1);
}

TEST_F(GuildBattle, StrikesFourHeroesOnceEachWithTheHarmOfHisDay) {
  using enum CrowdControlType;
  using Harm = std::function<bool(BaseUnitTB&)>;
  const auto hurt = [](DamageOverTimeType type) -> Harm {
    return [type](BaseUnitTB& hero) { return hero.damageOverTimeController.Has(type); };
  };
  const auto held = [](CrowdControlType type) -> Harm {
    return [type](BaseUnitTB& hero) { return hero.ccController.Has(type); };
  };
  for (const auto& [dayOfMay, harm] : {std::pair(19, held(SILENT)),
                                       {20, hurt(DamageOverTimeType::POISON)},
                                       {21, hurt(DamageOverTimeType::BURN)},
                                       {22, held(FREEZE)},
                                       {23, held(PARALYZE)},
                                       {25, held(STUN)}}) {
    SCOPED_TRACE(dayOfMay);
    GoTo(DateTime(2024, 5, dayOfMay));
    BaseModeTB& mode = Meet(Team(std::vector(6, HeroID::DALTON)));
    GuildBossTB& boss = BossOf(mode);
    boss.energy = BaseUnitTB::kFullEnergy;
    const auto struck = std::make_shared<std::vector<int>>();
    Listen(EventID::HeroTakeDamageTB, boss, [struck](const ProcessedAttackDataTB& hit) {
      if (hit.victim->isTeamA && hit.attackType == AttackTypeTB::ACTIVE_SKILL) struck->push_back(hit.victim->battleId);
    });
    Time::scale = 8;
    for (int frame = 0; frame < 3000 && struck->empty(); ++frame) Frames(1);
    EXPECT_EQ(struck->size(), 4u);
    EXPECT_EQ(std::set(struck->begin(), struck->end()).size(), 4u);
    EXPECT_TRUE(std::ranges::any_of(mode.unitTeamA, [&](const Ref<BaseUnitTB>& hero) { return harm(*hero); }));
  }
}

TEST_F(GuildBattle, IsFoughtFor20RoundsWithoutADeathMatchAndPaysOnce) {
  BaseModeTB& mode = Meet(Team({HeroID::DALTON}));
  BaseUnitTB& hero = *mode.unitTeamA[0];
  const float attack = hero.stats.attackTB;
  Time::scale = 8;
  for (int step = 0; step < 2000 && !mode.isEndGame; ++step) {
    hero.hp = 1e9f;
    Frames(3);
  }
  EXPECT_TRUE(mode.isEndGame);
  EXPECT_EQ(mode.roundIndex, 19);
  hero.buffController.Reset();
  hero.ReloadStats();
  EXPECT_FLOAT_EQ(hero.stats.attackTB, attack);
  Play(2);
  EXPECT_EQ(user.items.GetQuantityHave(ItemType::TOKEN_GUILD),
            rules.bossPowerData.at(std::size_t(BossOf(mode).curRages)).tokens);
}

TEST_F(GuildBattle, LeavesAnEarlyAndALateTeamSomethingToWinAndToReachFor) {
  const auto ragesOf = [&](Quality quality, int level) {
    BaseModeTB& mode =
        Meet(Grown(quality, level, {HeroID(25), HeroID(19), HeroID(1), HeroID(2), HeroID(37), HeroID(21)}));
    Time::scale = 8;
    Fight(mode);
    EXPECT_FALSE(BossOf(mode).IsDead());
    Play(1);
    return BossOf(mode).curRages;
  };
  const int early = ragesOf(Quality::RARE, 60), late = ragesOf(Quality::IMMORTAL_VI, 300);
  EXPECT_GE(early, 1);
  EXPECT_GT(late, early + 5);
  EXPECT_LT(late, int(rules.bossPowerData.size()) - 1);
}
