#include "kit_field.h"

#include <fnmatch.h>

#include <map>
#include <set>
#include <sstream>

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/heroes.h"
#include "data/skills/skill_data_tb.h"
#include "data/units/hero_data.h"
#include "data/units/signature_item_data.h"
#include "data/units/static_unit_data.h"
#include "engine/base/json_text.h"

namespace {
// ---- the words for what is seen
std::string Short(float value) {
  const double steps = std::abs(value) < 50 ? 1000 : 10;
  return (std::ostringstream() << std::round(value * steps) / steps).str();
}

std::string Short(StatsModifierType stat) {
  std::string name = NameOf(stat);
  if (name.ends_with("_TB")) name.resize(name.size() - 3);
  return name.ends_with("_PERCENT") ? name.substr(0, name.size() - 8) + "%" : name;
}

std::string Short(AttackTypeTB type) {
  return std::array{"blow", "ult", "passive", "counter", "relic", "item"}.at(std::size_t(type));
}

std::string OddsOf(float odds, int maxStacks = 1) {
  return (odds < 1 ? " " + Short(odds * 100) + "%" : "") + (maxStacks > 1 ? Format(" x{0}", maxStacks) : "");
}

std::string Short(const CrowdControlDataTB& effect) {
  return Format("{0}/{1}", NameOf(effect.type), effect.duration) + OddsOf(effect.chance);
}

std::string Short(const StatsAdjustmentDataTB& effect) {
  return Format("{0} {1}/{2}", Short(effect.modifier.type), Short(effect.modifier.value), effect.duration) +
         OddsOf(effect.chance, effect.maxStacks);
}

std::string Short(const DamageOverTimeDataTB& effect) {
  return Format("{0} {1}/{2}", NameOf(effect.type), Short(effect.damageMultiply), effect.duration) +
         (effect.attackType == AttackTypeTB::ACTIVE_SKILL ? "" : " " + Short(effect.attackType)) +
         OddsOf(effect.chance, effect.maxStacks);
}

std::string Short(const EffectOverTimeDataTB& effect) {
  return Format("{0} {1}/{2}", NameOf(effect.type), Short(effect.value), effect.duration) + OddsOf(1, effect.maxStacks);
}

std::string Short(const AttackDataTB& attack) {
  std::string text = Short(attack.attackType) + " " + Short(attack.damageMultiply);
  if (attack.initialDamage != 0) text += " +" + Short(attack.initialDamage);
  if (attack.extraDamage != 0) text += " extra " + Short(attack.extraDamage);
  if (attack.critType != AttackCritType::Critable)
    text += attack.critType == AttackCritType::None ? " nocrit" : " crit";
  if (attack.ignoreDef) text += " pierce";
  return attack.damageType == DamageTypeTB::HP_PERCENT ? text + " pure" : text;
}

std::string Listed(const std::vector<std::string>& parts, const char* between) {
  std::string text;
  for (const std::string& part : parts) text += (text.empty() ? "" : between) + part;
  return text;
}

// What has happened to whom.
class KitLog {
public:
  void Add(const std::string& who, const std::string& what) {
    if (lines.empty() || lines.back().who != who) lines.push_back({who, {}});
    auto& said = lines.back().said;
    if (said.empty() || said.back().first != what) said.emplace_back(what, 0);
    ++said.back().second;
  }

  // Those to whom the same has happened, one after the other, share a line.
  std::string Take() {
    std::vector<std::string> told, names;
    for (std::size_t i = 0; i < lines.size(); ++i) {
      names.push_back(lines[i].who);
      if (i + 1 < lines.size() && lines[i + 1].said == lines[i].said) continue;
      std::vector<std::string> what;
      for (const auto& [text, times] : lines[i].said)
        what.push_back(times > 1 ? Format("{0} ({1})", text, times) : text);
      const std::string who = Listed(std::exchange(names, {}), " ");
      told.push_back((who == "e0 e1 e2 e3 e4 e5" ? "all"
                      : who == "me a1 a2 a3"     ? "team"
                                                 : who) +
                     ": " + Listed(what, ", "));
    }
    lines.clear();
    return Listed(told, "; ");
  }

private:
  struct Line {
    std::string who;
    std::vector<std::pair<std::string, int>> said;
  };
  std::vector<Line> lines;
};

// ---- the field
struct DummyNumbers {
  const char* name;
  float hp, maxHp, attack, defense, speed;
  bool isMale = false;
  AttributeType attribute = AttributeType::NONE;
  FactionType faction = FactionType::NONE;
  int energy = 50;
};

// Every way to choose a target finds another one.
constexpr DummyNumbers kDummies[] = {
    {"a1", 6000, 20000, 500, 100, 50, true},
    {"a2", 4000, 10000, 500, 100, 50},
    {"a3", 5500, 10000, 3000, 100, 50, true, AttributeType::NONE, FactionType::NONE, 20},
    {"e0", 16000, 40000, 500, 5000, 60, true, AttributeType::STRENGTH, FactionType::DARK},
    {"e1", 9000, 10000, 500, 100, 70, false, AttributeType::AGILITY},
    {"e2", 12000, 20000, 2000, 100, 80, false, AttributeType::INTELLIGENCE},
    {"e3", 8000, 20000, 500, 100, 300},
    {"e4", 7000, 20000, 500, 100, 50},
    {"e5", 14000, 20000, 500, 100, 90}};

class KitField : public BaseModeTB {
public:
  SlotDataTB slot;  // his
  Ref<BaseUnitTB> me;
  KitLog log;
  float wounds = 100;
  bool areHitsCritical = false, isMute = false;
  std::optional<double> released, firstHit;

  void Say(const BaseUnitTB& unit, const std::string& what) {
    Look();
    if (!isMute) log.Add(unit.object.name, what);
  }

  // Writes down what has changed since the last look.
  void Look() {
    for (const UnitsTB* team : {&unitTeamB, &unitTeamA})
      for (const Ref<BaseUnitTB>& unit : *team) LookAt(*unit);
  }

  StatsModifiers GetModifiers(const BaseUnitTB& unit) const override {
    return unit.battleId == 0 ? levelling : StatsModifiers();
  }
  int GetBeginningEnergy(const BaseUnitTB&) const override { return 0; }

private:
  struct Seen {
    float hp = 0;
    int energy = 0;
    std::map<std::string, int> effects;
  };
  std::map<int, Seen> seen;  // by battle id
  StatsModifiers levelling;  // makes his numbers round

  void CreateHeroes() override;

  void LookAt(const BaseUnitTB& unit) {
    const bool isHero = &unit == me.Get();
    Seen now{std::max(unit.hp, 0.f), unit.energy, {}};
    Seen& before = seen[unit.battleId];
    std::vector<std::string> news;
    if (now.hp > before.hp) news.push_back("+" + Short(now.hp - before.hp));
    if (now.hp < before.hp && isHero) news.push_back(Short(now.hp - before.hp));
    if (const int more = now.energy - before.energy; more != 0 && !isHero)
      news.push_back(Format(more > 0 ? "energy +{0}" : "energy {0}", more));
    const auto note = [&](const auto& controller, char keyEnd) {  // an effect stays the same while it wears off
      for (const auto& kind : controller.Held())
        for (const auto& effect : kind.effects) {
          const std::string text = Short(effect), key = text.substr(0, text.find(keyEnd));
          if (++now.effects[key] > before.effects[key]) news.push_back(text);
        }
    };
    note(unit.buffController, '/');
    if (isHero) note(unit.debuffController, '/');
    note(unit.damageOverTimeController, '/');
    note(unit.effectOverTimeController, ' ');
    before = now;
    if (!isMute)
      for (const std::string& what : news) log.Add(unit.object.name, what);
  }
};

class KitDummy : public BaseUnitTB {
public:
  const DummyNumbers* numbers = nullptr;
  Ref<KitField> field;

  static const StatsModifiers& ModifiersOf(const BaseUnitTB& unit) { return unit.*&KitDummy::modifiers; }

  float TakeAttack(const AttackDataTB& attack) override {
    AttackDataTB sure = attack;
    if (attack.attacker == field->me) {
      if (!field->firstHit) field->firstHit = Time::now;
      field->Say(*this, Short(attack));
    }
    for (const DamageOverTimeDataTB& effect : attack.damageOverTime)
      if (effect.chance < 1) field->Say(*this, Short(effect));
    std::erase_if(sure.damageOverTime, [](const DamageOverTimeDataTB& effect) { return effect.chance < 1; });
    return BaseUnitTB::TakeAttack(sure);
  }

  float TakeDamage(const ProcessedAttackDataTB& hit, bool isShown) override {
    if (!std::exchange(isAttacked, false)) field->Say(*this, Short(-hit.damage) + " " + Short(hit.attackType));
    return BaseUnitTB::TakeDamage(hit, isShown);
  }

  bool IsImmuneToCC(const CrowdControlDataTB& effect) const override { return Resists(effect); }
  bool IsImmuneToDebuff(const StatsAdjustmentDataTB& effect) const override { return Resists(effect); }
  void OnHeroTakeDamage(const ProcessedAttackDataTB&) override { field->Look(); }  // before the hero answers it

private:
  bool isAttacked = false;  // the damage that comes next is of an attack

  template <class Effect>
  bool Resists(const Effect& effect) const {
    field->Say(*this, Short(effect));
    return effect.chance < 1;
  }

  ProcessedAttackDataTB ProcessAttackData(const AttackDataTB& attack) override {
    isAttacked = true;
    ProcessedAttackDataTB hit{{attack.attackType, attack.damageType, field->wounds}, attack.attacker, *this};
    hit.isCrit = field->areHitsCritical || attack.critType == AttackCritType::AlwaysCrit;
    return hit;
  }

  Stats CalculateCurrentStats() const override {
    Stats own;
    own.maxHpTB = numbers->maxHp;
    own.attackTB = numbers->attack;
    own.defenseTB = numbers->defense;
    own.speedTB = numbers->speed;
    return own;
  }

  void AdjustEnergyByBeingHit(const ProcessedAttackDataTB&) override {}
  Routine BeginSkill() override { co_return; }
};

void KitField::CreateHeroes() {
  const BattleHeroData& his = slot.heroData;
  const Stats plain = StatsUtils::CalculateHeroStats(his.id, his.quality, his.level, {});
  levelling = {{StatsModifierType::SCALE_ATTACK_TB, 1000 / plain.attackTB - 1},
               {StatsModifierType::SCALE_HP_TB, 10000 / plain.maxHpTB - 1},
               {StatsModifierType::SCALE_DEF_TB, 500 / plain.defenseTB - 1},
               {StatsModifierType::SPEED_TB, 100 - plain.speedTB}};
  for (const StatsModifier& own : his.GetModifiers(true))
    if (own.type != StatsModifierType::CC_RESISTANCE_TB) levelling.push_back({own.type, -own.value});
  TeamDataTB team;
  team.slots = {slot};
  CreateTeam(team, true);
  me = unitTeamA.front();
  me->object.name = "me";

  for (const DummyNumbers& numbers : kDummies) {
    KitDummy& dummy = Object::Instantiate("models/duel/hero", &object).Add<KitDummy>();
    dummy.numbers = &numbers;
    dummy.field = *this;
    dummy.object.name = numbers.name;
    SlotDataTB place{.slotIndex = numbers.name[1] - '0'};
    place.heroData.id = numbers.isMale ? HeroID::DALTON : HeroID::MINA;
    AddUnit(dummy, place, numbers.name[0] == 'a');
    dummy.hp = numbers.hp;
    dummy.energy = numbers.energy;
    dummy.attributeType = numbers.attribute;
    dummy.factionType = numbers.faction;
  }
  Listen(EventID::HeroReceiveHeal, *this, [this] { Look(); });
  Listen(EventID::HeroUseUltimateTB, *this, [this] { released = released.value_or(Time::now); });
}

// ---- what a step does
class KitScript {
public:
  KitScript(HeroID hero, std::function<void()> nextFrame) : hero(hero), nextFrame(std::move(nextFrame)) { Do("new"); }
  ~KitScript() {
    if (Ultimate()) Ultimate()->targets = targets;
  }

  std::optional<KitRow::Timing> timing;
  const BaseUnitTB& Hero() const { return *field->me; }

  std::string Do(const std::string& step) {
    std::istringstream commands(step);
    for (std::string command; std::getline(commands, command, ',');) {
      for (int times = Read(command); times > 0; --times) {
        Obey();
        field->Look();
        field->isMute = false;
      }
    }
    return field->log.Take();
  }

private:
  HeroID hero;
  std::function<void()> nextFrame;
  Ref<KitField> field;
  std::vector<std::string> words;  // of the command: its verb, and what is neither a name nor a number
  UnitsTB named;
  float number = 0;
  const int targets = Ultimate() ? Ultimate()->targets : 0;  // as his table has it

  UltimateTB* Ultimate() const {  // none for who draws how many he hits
    const BaseSkillData& skill = GameData::staticData.units->GetHeroData(hero)->turnBasedSkills.front().At(1);
    return const_cast<UltimateTB*>(dynamic_cast<const UltimateTB*>(&skill));
  }

  bool Has(const char* word) const { return std::ranges::count(words, word) > 0; }
  Ref<BaseUnitTB> Unit(const std::string& name) const {
    for (const Ref<BaseUnitTB>& unit : field ? field->GetAllHeroes() : UnitsTB())
      if (unit->object.name == name) return unit;
    return {};
  }

  int Read(const std::string& command) {  // how often
    int times = 1;
    words = {};
    named = {};
    number = 0;
    std::istringstream text(command);
    for (std::string word; text >> word;) {
      if (word[0] <= '9' && words.empty())
        times = std::stoi(word);
      else if (word[0] <= '9')
        number = std::stof(word);
      else if (const Ref<BaseUnitTB> unit = Unit(word))
        named.push_back(unit);
      else
        words.push_back(word);
    }
    return times;
  }

  void Obey() {
    if (Has("new")) return Begin();
    if (Has("attack") || Has("cast")) return Act(Has("cast"));
    if (Has("hit")) return Hit(named.empty() ? *Unit("e0") : *named[0], named.size() < 2 ? *field->me : *named[1]);
    if (Has("round")) return NextRound();
    if (Has("draw")) return SeedSoThat([&] { return std::abs(chance.Unit() - number) < .002f; });
    if (Has("pick")) return SeedSoThat([&] { return field->GetRandomAliveHeroes(false, 1) == named; });
    if (Has("crits") || Has("wounds")) {
      field->areHitsCritical = Has("crits");
      if (number > 0) field->wounds = number;
    } else if (Has("targets")) {
      Ultimate()->targets = int(number);
    } else if (Has("only")) {
      for (const Ref<BaseUnitTB>& enemy : field->unitTeamB)
        if (std::ranges::count(named, enemy) == 0) enemy->hp = 0;
    } else {
      for (const Ref<BaseUnitTB>& unit : named.empty() ? UnitsTB{field->me} : named) DoTo(*unit);
    }
  }

  void DoTo(BaseUnitTB& unit) {
    if (Has("kill")) return unit.Kill({{}, Unit(unit.isTeamA ? "e0" : "a1"), unit});
    if (Has("heal")) return unit.GetHeal(10);
    if (Has("ult")) return field->OnHeroUseUltimate(unit);
    if (Has("begin")) return unit.OnBeginTurn();
    if (Has("turn")) return EndTurn(unit);
    if (Has("bonus")) return TellBonus(unit);
    if (Has("holds")) return TellHeld(unit);
    if (Has("energy")) return field->Say(unit, Format("energy {0}", unit.energy));
    field->isMute = true;
    if (Has("put"))
      Put(unit);
    else if (Has("hp") || Has("gone"))
      unit.hp = number;
    else if (Has("boss"))
      unit.isBigBoss = true;
    else
      ADD_FAILURE() << "no such command: " << words.at(0);
  }

  void Begin() {
    DynamicValue::Instance().teamA = DynamicValue::Instance().teamB = {};
    if (field) field->object.Destroy();
    nextFrame();
    chance.Seed(7);
    field = Object::Create("field").Add<KitField>();
    field->slot.slotIndex = Has("back") ? 4 : 0;
    BattleHeroData& his = field->slot.heroData;
    his.id = hero;
    his.level = 100;
    his.quality = Has("common") ? Quality::COMMON : Has("rare") ? Quality::RARE : Quality::LEGENDARY;
    his.signatureItemLevel = 10 * int(number);
    his.outfitId = Has("outfit");
    his.hpRemaining = .75f;
    field->Initialize();
    field->Look();
    field->log.Take();
    field->me->ReloadStats();
    field->me->OnInitModeDone();
    field->me->OnBeginNewRound();
    field->roundIndex = 0;
  }

  static Routine TurnOf(Ref<BaseUnitTB> unit, bool* isOver) {
    co_await unit->TakeTurn();
    *isOver = true;
  }

  void Act(bool isFull) {
    field->me->energy = isFull ? BaseUnitTB::kFullEnergy : int(number);
    field->released = field->firstHit = {};
    bool isOver = false;
    const RoutineId turn = field->Start(TurnOf(field->me, &isOver));
    for (const double begun = Time::now; !isOver && Time::now < begun + 20; field->Look()) nextFrame();
    EXPECT_TRUE(isOver);
    field->Stop(turn);
    if (const std::optional<double> from = field->released; from && !timing)
      timing = {float(field->firstHit.value_or(*from) - *from), float(Time::now - *from)};
  }

  // Of a kind that neither defence nor block can change.
  void Hit(BaseUnitTB& attacker, BaseUnitTB& victim) {
    const AttackTypeTB type = Has("passive") ? AttackTypeTB::PASSIVE_SKILL
                              : Has("burn")  ? AttackTypeTB::ACTIVE_SKILL
                                             : AttackTypeTB::NORMAL_ATTACK;
    ProcessedAttackDataTB blocked{{type, DamageTypeTB::ATTACK_BASED, 100}, attacker, victim};
    blocked.isBlocked = true;
    if (Has("blocked")) return void(victim.TakeDamage(blocked, true));
    const FactionType faction = std::exchange(attacker.factionType, FactionType::NONE);
    victim.TakeAttack({.attacker = attacker,
                       .attackType = type,
                       .damageType = Has("burn") ? DamageTypeTB::BURN : DamageTypeTB::HP_PERCENT,
                       .initialDamage = 100,
                       .damageMultiply = 0,
                       .critType = Has("crit") ? AttackCritType::AlwaysCrit : AttackCritType::None,
                       .ignoreDef = true});
    attacker.factionType = faction;
  }

  void Put(BaseUnitTB& unit) {
    const Ref<BaseUnitTB> giver = Unit("e1");
    if (Has("STUN")) unit.TakeCCs({{giver, CrowdControlType::STUN}});
    if (Has("FREEZE")) unit.TakeCCs({{giver, CrowdControlType::FREEZE}});
    if (Has("BURN")) unit.TakeDOTs({{.attacker = giver, .type = DamageOverTimeType::BURN}});
    if (Has("SHIELD")) unit.TakeEffectOverTime({{giver, EffectOverTimeType::ZELOS_SHIELD, 1, number}});
  }

  void EndTurn(BaseUnitTB& actor) {
    actor.EndTurn();
    field->me->OnAHeroEndTurn(actor);
  }

  void NextRound() {
    field->me->OnEndRound();
    field->me->OnBeginNewRound();
    ++field->roundIndex;
  }

  static void SeedSoThat(const std::function<bool()>& holds) {
    std::uint64_t seed = 0;
    do chance.Seed(++seed);
    while (!holds());
    chance.Seed(seed);
  }

  void TellBonus(const BaseUnitTB& unit) {
    std::map<StatsModifierType, float> sums;
    for (const StatsModifier& one : KitDummy::ModifiersOf(unit)) sums[one.type] += one.value;
    for (const StatsModifier& one : unit.battleData.GetModifiers(true) + field->GetModifiers(unit))
      sums[one.type] -= one.value;
    std::vector<std::string> parts;
    for (const auto& [stat, sum] : sums)
      if (std::abs(sum) > .0005f) parts.push_back(Short(stat) + " " + Short(sum));
    field->Say(unit, "has " + (parts.empty() ? "nothing" : Listed(parts, ", ")));
  }

  void TellHeld(const BaseUnitTB& unit) {
    std::vector<std::string> kinds;
    for (const auto& held : unit.ccController.Held()) kinds.push_back(NameOf(held.kind));
    for (const auto& held : unit.damageOverTimeController.Held()) kinds.push_back(NameOf(held.kind));
    for (const auto& held : unit.effectOverTimeController.Held()) kinds.push_back(NameOf(held.kind));
    field->Say(unit, "holds " + (kinds.empty() ? "nothing" : Listed(kinds, ", ")));
  }
};
}  // namespace

// An answer to his cast, or a relic, may have struck the last one down.
TEST_P(TurnBasedKit, EndsHisTurnInHisPlaceWhenNoEnemyIsLeft) {
  KitScript script(GetParam().hero, [this] { Frames(1); });
  const Vec2 place = script.Hero().Feet();
  script.Do("gone e0 e1 e2 e3 e4 e5, attack, cast");
  EXPECT_NEAR(script.Hero().Feet().x, place.x, .01f);
}

TEST_P(TurnBasedKit, HasNoPassiveSkillBeforeHeEvolves) {
  KitScript script(GetParam().hero, [this] { Frames(1); });
  const std::string blow = GetParam().hero == HeroID::YANGFEI ? "blow 1 extra 1000" : "blow 1";  // she is born a king
  EXPECT_EQ(script.Do("new common, attack, hp 1000, hit, ult a1, kill a1 e1, 3 round, bonus"),
            "e0: " + blow + "; me: -100, has nothing");
}

TEST_P(TurnBasedKit, GainsNothingByAnItemThatHeDoesNotHave) {
  if (GameData::staticData.signatureItems->Find(GetParam().hero)) return;
  KitScript script(GetParam().hero, [this] { Frames(1); });
  EXPECT_EQ(script.Do("new 4, cast"), script.Do("new, cast"));
}

TEST(TurnBasedKits, HaveARowForEachHero) {
  std::set<std::string> rows;
  const testing::UnitTest& all = *testing::UnitTest::GetInstance();
  for (int i = 0; i < all.total_test_suite_count(); ++i)
    if (const testing::TestSuite& suite = *all.GetTestSuite(i); std::string(suite.name()).ends_with("/TurnBasedKit"))
      for (int test = 0; test < suite.total_test_count(); ++test) rows.insert(suite.GetTestInfo(test)->value_param());
  for (const HeroData& hero : GameData::staticData.units->heroes)
    EXPECT_TRUE(rows.contains(NameOf(hero.id)))
        << hero.heroName << " needs one in tests/kits_late_test.cpp; kit_field.h tells how";
}

// Or somebody could break it, and all steps would still show what they show today.
TEST_P(TurnBasedKit, HasAStepForEachPassiveSkill) {
  const KitRow& row = GetParam();
  auto& skills = const_cast<HeroData*>(GameData::staticData.units->GetHeroData(row.hero))->turnBasedSkills;
  for (std::size_t index = 1; index < skills.size(); ++index) {
    if (dynamic_cast<const StatPassiveTB*>(&skills[index].At(1))) continue;  // no business of the kit
    const SkillLevels his = std::exchange(skills[index], FromText<SkillLevels>(R"({ "class": "StatPassiveTB" })"));
    KitScript script(row.hero, [this] { Frames(1); });
    EXPECT_TRUE(std::ranges::any_of(
        row.steps,
        [&](const KitRow::Step& step) { return fnmatch(step.shows.c_str(), script.Do(step.does).c_str(), 0) != 0; }))
        << his.At(1).skillName << " changes no step";
    skills[index] = his;
  }
}

TEST_P(TurnBasedKit, DoesWhatMakesHimHimself) {
  const KitRow& row = GetParam();
  KitScript script(row.hero, [this] { Frames(1); });
  for (const auto& [does, shows] : row.steps) {
    const std::string seen = script.Do(does);
    if (fnmatch(shows.c_str(), seen.c_str(), 0) != 0)
      ADD_FAILURE() << does << "\n  shows " << seen << "\n  not   " << shows;
  }
  if (!row.timing) return;
  constexpr float kFewFrames = .06f;
  EXPECT_NEAR(script.timing.value().hit, row.timing->hit, kFewFrames);
  EXPECT_NEAR(script.timing.value().end, row.timing->end, kFewFrames);
}
