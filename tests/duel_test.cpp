// Whole battles of two teams, turn by turn.
#include "battle_turnbased/combat/unit_figure_tb.h"
#include "battle_turnbased/modes/results_tb.h"
#include "core/ids/heroes.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_item_data.h"
#include "duel_fixture.h"

namespace {
class Duels : public DuelTest {};

const std::vector<HeroID> kOurs{HeroID::MAREK, HeroID::BRUN, HeroID::ALLERIA,
                                HeroID::LILY,  HeroID::MINA, HeroID::DALTON},
    kTheirs{HeroID::KRATOS, HeroID::JAKE, HeroID::YURI, HeroID::NYX, HeroID::GINI, HeroID::VERIVUV};
}  // namespace

TEST_F(Duels, EndWithOneSideStandingAndGoTheSameWayEachTime) {
  const std::string end = Fight(Begin(kOurs, kTheirs));
  EXPECT_EQ(Fight(Begin(kOurs, kTheirs)), end);
}

TEST_F(Duels, StopLateRoundsFromLastingForEver) {
  BaseModeTB& mode = Begin({HeroID::MAREK}, {HeroID::HEIRANI});
  Fight(mode);
  EXPECT_LT(mode.roundIndex, 30);
}

TEST_F(Duels, WhoLosesReadsWhy) {
  const std::string left = "Foes left: 2 of 2, with 76% of the team's HP";
  for (const bool isAnyLeft : {true, false}) {
    BaseModeTB& mode = Begin({HeroID::MAREK, HeroID::MAREK}, {HeroID::HEIRANI, HeroID::HEIRANI});
    mode.roundIndex = 29;
    mode.unitTeamB.front()->hp *= .51f;
    if (!isAnyLeft)
      for (const Ref<BaseUnitTB>& marek : mode.unitTeamA) marek->Kill({{}, mode.unitTeamB.front(), marek});
    mode.EndGame(false);
    Play(1);
    EXPECT_EQ(
        FindShown<DefeatScreenTB>()->object.Part("txReason").Get<Text>().text,
        isAnyLeft ? "After 30 rounds the foes still stood.\n" + left : left + "\nFirst to fall: Marek, in round 30");
  }
}

TEST_F(Duels, AStunnedHeroMissesOneTurn) {
  BaseModeTB& mode = Begin({HeroID::MAREK}, {HeroID::DALTON});
  BaseUnitTB& marek = *mode.unitTeamA.front();
  marek.TakeCCs({{.type = CrowdControlType::STUN}, {.type = CrowdControlType::SILENT, .duration = 2}});
  EXPECT_TRUE(marek.ccController.IsDisableAction());
  marek.EndTurn();
  EXPECT_FALSE(marek.ccController.IsDisableAction());
  EXPECT_FALSE(marek.IsEnableSkill());
}

TEST_F(Duels, ShieldsTakeDamageFirstAndBurnsKillNobody) {
  BaseModeTB& mode = Begin({HeroID::MAREK}, {HeroID::DALTON});
  BaseUnitTB &marek = *mode.unitTeamA.front(), &dalton = *mode.unitTeamB.front();
  const float full = marek.hp;
  marek.TakeEffectOverTime(
      {{.attacker = marek, .type = EffectOverTimeType::ZELOS_SHIELD, .duration = 2, .value = 300}});
  const auto hit = [&](DamageTypeTB type, float damage) {
    return ProcessedAttackDataTB{{AttackTypeTB::PASSIVE_SKILL, type, damage}, dalton, marek};
  };
  EXPECT_EQ(marek.TakeDamage(hit(DamageTypeTB::ATTACK_BASED, 200), true), 0);
  EXPECT_EQ(marek.TakeDamage(hit(DamageTypeTB::ATTACK_BASED, 200), true), 100);
  EXPECT_FLOAT_EQ(marek.hp, full - 100);
  marek.TakeDamage(hit(DamageTypeTB::BURN, 2 * full), true);
  EXPECT_EQ(marek.hp, 1);
  marek.TakeDamage(hit(DamageTypeTB::ATTACK_BASED, 5), true);
  EXPECT_TRUE(marek.IsDead());
}

TEST_F(Duels, EqualBuffsOfOneHeroTakeEachOthersPlace) {
  BaseModeTB& mode = Begin({HeroID::MAREK, HeroID::DALTON}, {HeroID::LILY});
  BaseUnitTB &marek = *mode.unitTeamA[0], &dalton = *mode.unitTeamA[1];
  const float speed = marek.stats.speedTB;
  const auto buff = [](BaseUnitTB& giver) {
    return std::vector<StatsAdjustmentDataTB>{{.attacker = giver, .modifier = {StatsModifierType::SPEED_TB, 10}}};
  };
  marek.TakeBuffs(buff(dalton));
  marek.TakeBuffs(buff(dalton));
  EXPECT_FLOAT_EQ(marek.stats.speedTB, speed + 10);
  marek.TakeBuffs(buff(marek));
  EXPECT_FLOAT_EQ(marek.stats.speedTB, speed + 20);
  marek.EndTurn();
  EXPECT_FLOAT_EQ(marek.stats.speedTB, speed);
}

TEST_F(Duels, AClearedFloorOfTheTowerPaysOnce) {
  TeamDataTB weak = Team({HeroID::LILY});
  weak.slots.front().heroData.hpRemaining = .01f;
  const int paid = int(user.items.gold) + 10000;
  BaseModeTB& mode = Begin(Team(kOurs), weak);
  Fight(mode);
  EXPECT_EQ(user.challenges.towerFloorPassed, 1);
  EXPECT_EQ(int(user.items.gold), paid);
  mode.EndGame(true);
  EXPECT_EQ(user.challenges.towerFloorPassed, 1);
  EXPECT_EQ(int(user.items.gold), paid);
}

TEST_F(Duels, MoveTogetherWhenTheScreenGetsLower) {
  BaseModeTB& mode = Begin(kOurs, kTheirs);
  SetScreen({750, 1106});
  Frames(1);
  for (const Ref<BaseUnitTB>& unit : mode.GetAllHeroes())
    EXPECT_LT((unit->object.World() - mode.map->PlaceOf(unit->isTeamA, unit->slotIndex)).Length(), .01f);
  for (const Ref<BaseUnitTB>& unit : mode.GetAllHeroes())
    if (unit->slotIndex > 2) {
      constexpr float kHalfBar = .18f;
      const Vec2 behind = mode.map->PlaceOf(unit->isTeamA, unit->slotIndex - 1);
      EXPECT_LT(unit->object.Part("bar").World().y + kHalfBar, behind.y) << "a bar at another one's feet";
    }
}

TEST_F(Duels, HaveHeroesStandAsThePlayerPutThem) {
  const std::vector<Object*> chosen = ModelTemplate("ui/ui_prepare_battle_tb").Part("teamSlots").Children();
  for (const char* ground : {"map_ring", "map_dungeon", "map_guild", "map_maze", "map_tower"}) {
    const auto& map = ModelTemplate(Format("models/duel/{0}", ground)).Get<BaseMapTB>();
    for (int one = 0; one < TeamDataTB::kPlaces; ++one)
      for (int other = 0; other < TeamDataTB::kPlaces; ++other)
        if (chosen.at(std::size_t(one))->position.y > chosen.at(std::size_t(other))->position.y)
          EXPECT_GT(map.PlaceOf(true, one).y, map.PlaceOf(true, other).y) << ground << one << other;
  }
}

TEST_F(Duels, ShowNoHitForEver) {
  std::set<std::string> impacts;
  for (const char* folder : {"models/duel/heroes", "models/duel/guild_boss"})
    for (const std::string& path : ContentIn(folder)) {
      const auto& figure = ModelTemplate(path).Get<UnitFigureTB>();
      impacts.insert({figure.impactNormal, figure.impactSkill});
    }
  impacts.erase("");
  std::vector<Ref<BaseEffect>> shown;
  for (const std::string& impact : impacts) shown.push_back(EffectController::Instance()->SpawnImpact(impact, {}));
  Play(5);
  for (const Ref<BaseEffect>& effect : shown) EXPECT_FALSE(effect->object.Shown()) << effect->object.name;
}
