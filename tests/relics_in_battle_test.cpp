#include <set>

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/heroes.h"
#include "data/records/user_mode_maze_data.h"
#include "data/relics/relic_data.h"
#include "data/rules/maze_rules.h"
#include "duel_fixture.h"

namespace {
// In front Pavel and Tristina (Fire, Strength); behind them Alleria (Nature, Agility), Raizin (Thunder, Intelligence)
// and Edwin (Water, Agility). Nobody has acted when a test looks at them.
class RelicsInBattle : public DuelTest {
protected:
  using Five = std::array<float, 5>;
  Ref<BaseModeTB> mode;

  void BeginInMaze(const std::vector<RelicID>& relics,
                   TeamDataTB theirs = Plain({HeroID::PAVEL, HeroID::DALTON, HeroID::ALLERIA})) {
    user.maze.relics.emplace();
    for (const RelicID id : relics) user.maze.relics->AddRelic({int(id), 3});
    TeamDataTB ours = Plain({HeroID::PAVEL, HeroID::TRISTINA, HeroID::ALLERIA, HeroID::RAIZIN, HeroID::EDWIN});
    const Five hp{.499f, .5f, .3f, .85f, .95f};
    for (SlotDataTB& slot : ours.slots) slot.heroData.hpRemaining = hp.at(std::size_t(slot.slotIndex));
    mode = Begin(ours, theirs, GameMode::MAZE);
  }
  static TeamDataTB Plain(const std::vector<HeroID>& heroes) {  // without passive skills
    TeamDataTB team = Team(heroes);
    for (SlotDataTB& slot : team.slots) slot.heroData.quality = Quality::COMMON;
    return team;
  }
  static const RelicData& Kind(RelicID id) { return *GameData::staticData.relics->GetData(id); }
  static float Value(RelicID id) { return Kind(id).values.at(2); }

  BaseUnitTB& Ally(int slot) const { return *mode->unitTeamA.at(std::size_t(slot)); }
  BaseUnitTB& Foe(int slot) const { return *mode->unitTeamB.at(std::size_t(slot)); }
  void Hold(auto... ids) const {
    RelicBattleData run;
    (run.AddRelic({int(ids), 3}), ...);
    mode->relic.Initialize(run);
  }
  static void Kill(BaseUnitTB& unit) { unit.Kill({{}, {}, unit}); }
  float Modifier(const BaseUnitTB& unit, StatsModifierType stat) const {
    float sum = 0;
    for (const StatsModifier& modifier : mode->relic.GetModifiers(unit))
      sum += modifier.type == stat ? modifier.value : 0;
    return sum;
  }
  static float Buffed(const auto& effects, StatsModifierType stat, int turns) {
    float sum = 0;
    for (const StatsAdjustmentDataTB& effect : effects.GetData(stat))
      sum += effect.duration == turns ? effect.modifier.value : 0;
    return sum;
  }
};
}  // namespace

TEST_F(RelicsInBattle, RaiseTheStatsOfThoseWhomTheyName) {
  using enum RelicID;
  using enum StatsModifierType;
  constexpr Five kAll{1, 1, 1, 1, 1}, kFront{1, 1, 0, 0, 0}, kBack{0, 0, 1, 1, 1};
  const struct {
    RelicID id;
    StatsModifierType stat;
    Five times;
  } cases[]{{NeverWater, DAMAGE_REDUCTION_TB, {1, 0, 0, 0, 0}},
            {SharpWeapon, ATTACK_PERCENT_TB, {3, 3, 3, 3, 3}},
            {ToughShield, DEF_PERCENT_TB, {3, 3, 3, 3, 3}},
            {AllOutBlow, CRIT_RATE_TB, kAll},
            {HeavyStrike, CRIT_DAMAGE_TB, kAll},
            {TenaciousWill, CRIT_RESISTANCE_TB, kAll},
            {FullResistance, BLOCK_TB, kAll},
            {Wisdom, ACCURACY_TB, kAll},
            {SharpMind, ATTACK_PERCENT_TB, {0, 0, 0, 1, 0}},
            {ToughBody, ATTACK_PERCENT_TB, kFront},
            {NimbleMove, ATTACK_PERCENT_TB, {0, 0, 1, 0, 1}},
            {SunSigil, DAMAGE_REDUCTION_TB, kAll},
            {MoonSigil, ENERGY_GAIN_FROM_HIT, kAll},
            {EliteForce, ATTACK_PERCENT_TB, {0, 0, 0, 0, 1}},
            {FirmHeart, HEAL_RECEIVED_TB, kAll},
            {Encouragement, DEF_PERCENT_TB, kAll},
            {EnemyAhead, DAMAGE_REDUCTION_TB, kBack},
            {Calmness, AMPLIFY_DAMAGE_DEALT_TB, {0, 0, 1, 0, 0}},
            {AssaultBreacher, ATTACK_PERCENT_TB, kBack},
            {WaterSpear, ACCURACY_TB, {0, 0, 0, 0, 1}},
            {WaterShield, DEF_PERCENT_TB, kAll},
            {FlameArmor, BLOCK_TB, kFront},
            {FlameSword, ATTACK_PERCENT_TB, {2, 2, 2, 2, 2}},
            {LightningDagger, CRIT_RATE_TB, kAll},
            {LightningBow, CRIT_DAMAGE_TB, {0, 0, 0, 1, 0}},
            {NatureBoots, BLOCK_TB, kAll},
            {NatureAmulet, CRIT_RESISTANCE_TB, {0, 0, 1, 0, 0}},
            {Unstoppable, AMPLIFY_DAMAGE_DEALT_TB, kFront},
            {StrongDefence, DEF_PERCENT_TB, kFront},
            {StrongDefence, HEAL_RECEIVED_TB, kFront},
            {LastStand, AMPLIFY_DAMAGE_DEALT_TB, {5, 5, 5, 1, 0}}};
  user.maze.monsterKills = 3;
  BeginInMaze({});
  for (const auto& [id, stat, times] : cases) {
    Hold(id);
    mode->relic.OnBeginBattle();
    for (int slot = 0; slot < 5; ++slot)
      EXPECT_NEAR(Modifier(Ally(slot), stat), Value(id) * times.at(std::size_t(slot)), 1e-5) << NameOf(id) << slot;
    EXPECT_TRUE(mode->relic.GetModifiers(Foe(0)).empty());
  }

  user.maze.monsterKills = 500;
  Hold(SharpWeapon);
  EXPECT_NEAR(Modifier(Ally(0), ATTACK_PERCENT_TB), Kind(SharpWeapon).maxStacks[2], 1e-5);

  Ally(3).stats.attackTB = Ally(4).stats.attackTB = Ally(1).stats.defenseTB = 1e6f;
  Hold(SacrificeStrike, AbsoluteDefense);
  mode->relic.OnBeginBattle();
  EXPECT_EQ(Modifier(Ally(3), DEF_PERCENT_TB), -Kind(SacrificeStrike).defReduces[2]);
  EXPECT_EQ(Modifier(Ally(4), AMPLIFY_DAMAGE_DEALT_TB), 0);
  EXPECT_EQ(Modifier(Ally(1), ATTACK_PERCENT_TB), -Kind(AbsoluteDefense).attackReduces[2]);

  Ally(4).hp = Ally(4).stats.maxHpTB * .8f;
  Hold(LastStand);
  EXPECT_NEAR(Modifier(Ally(4), AMPLIFY_DAMAGE_DEALT_TB), 2 * Value(LastStand), 1e-5);

  for (const int slot : {0, 1}) Kill(Ally(slot));
  Hold(EnemyAhead);
  EXPECT_EQ(Modifier(Ally(2), DAMAGE_REDUCTION_TB), 0);
  Hold(FlameSword);
  EXPECT_EQ(Modifier(Ally(2), ATTACK_PERCENT_TB), 2 * Value(FlameSword));
}

// Each row: what happens, and a number that rises by so many times the relic's value. It must not at any other moment.
TEST_F(RelicsInBattle, ActAtTheirMomentOnly) {
  using enum RelicID;
  using enum StatsModifierType;
  const std::pair<std::string, Action> moments[]{{"begin", [&] { mode->relic.OnBeginBattle(); }},
                                                 {"new round", [&] { mode->relic.OnBeginRound(-1); }},
                                                 {"0", [&] { mode->relic.OnEndRound(0); }},
                                                 {"1", [&] { mode->relic.OnEndRound(1); }},
                                                 {"2", [&] { mode->relic.OnEndRound(2); }},
                                                 {"3", [&] { mode->relic.OnEndRound(3); }},
                                                 {"foe casts", [&] { mode->OnHeroUseUltimate(Foe(0)); }},
                                                 {"ally casts", [&] { mode->OnHeroUseUltimate(Ally(2)); }},
                                                 {"casts again", [&] { mode->OnHeroUseUltimate(Ally(2)); }},
                                                 {"foe dies", [&] { mode->OnHeroDie({{}, {}, Foe(2)}); }},
                                                 {"ally dies", [&] { mode->OnHeroDie({{}, {}, Ally(4)}); }},
                                                 {"end", [&] { mode->relic.OnEndBattle(); }}};
  const auto hp = [&] { return Ally(2).HpPercent(); };  // she has the fewest, and the least energy, and is the fastest
  const auto energy = [&] { return float(Ally(2).energy); };
  const auto ofFoes = [&](auto number) {
    return [this, number] { return number(Foe(0)) + number(Foe(1)) + number(Foe(2)); };
  };
  const auto frozen = [](BaseUnitTB& foe) {
    return foe.ccController.IsFreeze() ? float(foe.ccController.GetData(CrowdControlType::FREEZE)[0].duration) : 0;
  };
  const struct {
    RelicID id;
    std::set<std::string> when;
    std::function<float()> number;
    float times = 1;
  } cases[]{
      {Avanger, {"foe dies", "ally dies"}, [&] { return Buffed(Ally(2).buffController, AMPLIFY_DAMAGE_DEALT_TB, 2); }},
      {HeroesNeverDie, {"ally dies"}, hp},
      {SkillfulCasting, {"0", "1", "2", "3"}, energy},
      {ReadyToGo, {"begin"}, energy},
      {WarPreparation, {"begin"}, hp},
      {WellPrepared,
       {"begin"},
       [&] { return Ally(2).effectOverTimeController.GetValueShield() / Ally(2).stats.maxHpTB; }},
      {CumulativeFury, {"3"}, [&] { return Buffed(Ally(2).buffController, ATTACK_PERCENT_TB, 4); }},
      {BattlefieldSupply, {"1"}, hp},
      {RecuperateEnergy, {"end"}, energy},
      {WeatherTheStorm, {"end"}, hp},
      {VictoriousPursuit, {"foe dies"}, hp},
      {DeathStare, {"begin"}, ofFoes([](BaseUnitTB& foe) {
         return Buffed(foe.debuffController, AMPLIFY_DAMAGE_TAKEN_TB, 15);
       })},
      {RopeADope, {"2"}, energy},
      {VictoryMomemtum, {"foe dies"}, [&] { return Buffed(Ally(2).buffController, ATTACK_PERCENT_TB, 3); }},
      {CurseOfAnergy, {"0", "1", "2", "3"}, ofFoes([](BaseUnitTB& foe) { return float(foe.energy); }), -2},
      {TorrentOfEnergy, {"ally casts"}, energy},
      {LightningStorm, {"new round"}, ofFoes([](BaseUnitTB& foe) { return foe.HpPercent(); }), -3},
      {HolyHealing, {"1", "3"}, hp, .9f},
      {RapidCharge, {"begin"}, energy},
      {IceAge, {"begin"}, ofFoes(frozen), 2},
      {HastyWind, {"begin"}, [&] { return Buffed(Ally(2).buffController, SPEED_TB, 1); }}};
  BeginInMaze({});
  for (const auto& [id, when, number, times] : cases) {
    Hold(id);
    for (const auto& [name, happen] : moments) {
      for (const Ref<BaseUnitTB>& unit : mode->GetAllHeroes()) unit->energy = 50;
      Ally(2).hp = Ally(2).stats.maxHpTB * .1f;
      Ally(2).energy = 0;
      Ally(2).stats.speedTB = 1e6f;
      const float before = number();
      happen();
      EXPECT_NEAR(number() - before, when.contains(name) ? Value(id) * times : 0, 1e-4) << NameOf(id) << ": " << name;
    }
  }
}

TEST_F(RelicsInBattle, TheHuntingHornGivesNoMoreThanItSays) {
  BeginInMaze({RelicID::VictoryMomemtum});
  for (int death = 0; death < 8; ++death) mode->OnHeroDie({{}, {}, Foe(2)});
  EXPECT_NEAR(Buffed(Ally(2).buffController, StatsModifierType::ATTACK_PERCENT_TB, 3),
              5 * Value(RelicID::VictoryMomemtum), 1e-4);
}

// Or one could be listed and described, and nobody has written what it does.
TEST_F(RelicsInBattle, EachChangesSomething) {
  user.maze.monsterKills = 3;
  const auto seenWith = [&](const std::vector<RelicID>& relics) {
    BeginInMaze(relics);
    Foe(0).hp = 1;
    for (const int round : {1, 2, 3}) mode->relic.OnEndRound(round);
    mode->OnHeroUseUltimate(Ally(2));
    mode->OnHeroDie({{}, {}, Ally(4)});
    mode->relic.OnEndBattle();
    std::string seen;
    for (int second = 0; second < 12; ++second) {  // a fight that ends changes the next
      for (const Ref<BaseUnitTB>& unit : mode->GetAllHeroes())
        seen += Format("{0} {1} {2} {3}, ", unit->hp, unit->energy, unit->stats.amplifyDamageTakenTB,
                       mode->relic.GetModifiers(*unit).size());
      Play(1);
    }
    return seen;
  };
  const std::string without = seenWith({});
  EXPECT_EQ(seenWith({}), without);
  for (const RelicData& relic : *GameData::staticData.relics)
    EXPECT_TRUE(seenWith({relic.id}) != without) << NameOf(relic.id) << " needs a row in src/battle_turnbased/relics/";
}

TEST_F(RelicsInBattle, TheReaperEndsTheWeakOnceAndOthersHearOfIt) {
  BeginInMaze({RelicID::GrimReaper, RelicID::VictoriousPursuit});
  std::vector<float> deaths;
  Listen(EventID::HeroDieTB, *mode, [&](const ProcessedAttackDataTB& hit) { deaths.push_back(hit.damage); });
  const float left = Foe(0).hp = Foe(0).stats.maxHpTB * (Value(RelicID::GrimReaper) - .01f);
  Foe(1).hp = Foe(1).stats.maxHpTB * (Value(RelicID::GrimReaper) + .01f);
  for (const int round : {0, 1}) mode->relic.OnEndRound(round);
  EXPECT_EQ(deaths, std::vector{left});
  EXPECT_NEAR(Ally(2).HpPercent(), .3f + Value(RelicID::VictoriousPursuit), 1e-5);
}

TEST_F(RelicsInBattle, TrueStrikeFollowsEveryFifthAttackOnEitherSide) {
  BeginInMaze({RelicID::TrueStrike});
  const auto extraHits = [&](BaseUnitTB& victim, AttackTypeTB type) {
    float lost = 0;
    for (int hit = 0; hit < 200; ++hit) {
      victim.hp = victim.stats.maxHpTB;
      mode->relic.OnAHeroTakeDamage({{type}, {}, victim});
      lost += 1 - victim.HpPercent();
    }
    return lost / Value(RelicID::TrueStrike);
  };
  EXPECT_NEAR(extraHits(Foe(0), AttackTypeTB::NORMAL_ATTACK), 40, 17);
  EXPECT_NEAR(extraHits(Ally(0), AttackTypeTB::ACTIVE_SKILL), 40, 17);
  EXPECT_EQ(extraHits(Foe(0), AttackTypeTB::COUNTER_ATTACK), 0);
}

TEST_F(RelicsInBattle, AWonFightIsSavedAfterTheyHaveActed) {
  MazeRules::PrepareBoard();
  const int tile = DynamicValue::Instance().lastChallengeMazeIndex = 7;
  user.maze.blocks[tile] = {tile, MazeBlockType::NormalMonsters, MazeBlockState::Revealed};
  user.maze.SetHeroEnergy(int(HeroID::RAIZIN), 5);
  for (const HeroID full : {HeroID::PAVEL, HeroID::TRISTINA, HeroID::ALLERIA, HeroID::EDWIN})
    user.maze.SetHeroEnergy(int(full), 100);
  TeamDataTB last = Plain({HeroID::DALTON});
  last.slots[0].heroData.hpRemaining = .01f;
  BeginInMaze({RelicID::LightningStorm, RelicID::WeatherTheStorm, RelicID::RecuperateEnergy}, last);
  Fight(*mode);
  EXPECT_EQ(mode->roundIndex, 0);  // the storm has left nobody to fight
  Crash();
  EXPECT_TRUE(user.maze.blocks[tile].OffersRelic());
  EXPECT_EQ(user.maze.monsterKills, 1);
  EXPECT_NEAR(user.maze.GetHeroHpPercent(int(HeroID::ALLERIA)), .3f + Value(RelicID::WeatherTheStorm), 1e-4);
  EXPECT_EQ(user.maze.GetHeroEnergy(int(HeroID::RAIZIN)), 5 + int(Value(RelicID::RecuperateEnergy)));
  for (const HeroID full : {HeroID::PAVEL, HeroID::TRISTINA, HeroID::ALLERIA, HeroID::EDWIN})
    EXPECT_EQ(user.maze.GetHeroEnergy(int(full)), 100) << "an ultimate was cast at nobody";
}

TEST_F(RelicsInBattle, WhatTheDeathOfAMonsterDoesIsSavedWithTheVictory) {
  MazeRules::PrepareBoard();
  const int bomber = DynamicValue::Instance().lastChallengeMazeIndex = 7, ghoul = 9;
  TeamDataTB last = Plain({HeroID::DALTON});
  last.slots[0].heroData.hpRemaining = .01f;
  for (const auto& [tile, type] : {std::pair(bomber, MazeBlockType::Bomber), {ghoul, MazeBlockType::Ghoul}})
    user.maze.blocks[tile] = {tile, type, MazeBlockState::Revealed, MazeMonsterData(tile, type, last)};
  user.maze.GetMonsterData(ghoul)->heroes.begin()->second.hpRemaining = 1;
  BeginInMaze({}, last);
  Fight(*mode);
  Crash();  // before the heroes are back
  EXPECT_EQ(user.maze.GetMonsterData(ghoul)->ghoulBuffs, 1);
  EXPECT_LT(user.maze.GetMonsterData(ghoul)->GetMeanHp(), 1);
}

TEST_F(RelicsInBattle, AllTogetherLetALostFightEndAndTheMonstersKeepTheirWounds) {
  MazeRules::PrepareBoard();
  const int tile = DynamicValue::Instance().lastChallengeMazeIndex = 7;
  TeamDataTB giants = Team({HeroID::PAVEL, HeroID::DALTON, HeroID::RAIZIN});
  for (SlotDataTB& slot : giants.slots) slot.heroData.bonusAttackTB = slot.heroData.bonusHpTB = 1000;
  user.maze.blocks[tile] = {tile, MazeBlockType::Boss, MazeBlockState::Revealed,
                            MazeMonsterData(tile, MazeBlockType::Boss, giants)};
  std::vector<RelicID> all;
  for (const RelicData& relic : *GameData::staticData.relics) all.push_back(relic.id);
  BeginInMaze(all, giants);
  Fight(*mode);
  EXPECT_TRUE(user.maze.blocks[tile].IsRevealedMonster());
  EXPECT_LT(user.maze.GetMonsterData(tile)->GetMeanHp(), 1);
  EXPECT_EQ(user.maze.GetHeroHpPercent(int(HeroID::PAVEL)), 0);
}
