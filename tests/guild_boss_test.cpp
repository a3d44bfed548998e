#include "data/modes/guild_database.h"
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

TEST_F(GuildBattle, SIM) {
  for (const auto& [quality, level] :
       {std::pair(Quality::RARE, 60), {Quality::RARE, 90}, {Quality::LEGENDARY, 150}, {Quality::IMMORTAL_VI, 300}})
    for (int first = 1; first <= 48; first += 6) {
      GoTo(DateTime(2024, 6, 1).AddDays(first / 6));
      std::vector<HeroID> heroes;
      for (int i = 0; i < 6; ++i) heroes.push_back(HeroID(first + i));
      BaseModeTB& mode = Meet(Grown(quality, level, heroes));
      const float hp = mode.unitTeamA[0]->hp, attack = mode.unitTeamA[0]->stats.attackTB;
      Time::scale = 8;
      Fight(mode);
      std::printf("SIM level %d first %d hp %.0f atk %.0f: round %d damage %.0f rage %d\n", level, first, hp, attack,
                  mode.roundIndex + 1, BossOf(mode).totalDamageTaken, BossOf(mode).curRages);
      Play(1);
    }
}
