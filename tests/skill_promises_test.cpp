// A skill may break in its kit, and nobody sees it until a player misses what its text promises. So the same battle is
// fought without each passive one, and with other numbers than the texts name, and must go another way.
#include <map>
#include <ranges>
#include <regex>

#include "battle_fixture.h"
#include "battle_realtime/combat/base_player.h"
#include "battle_realtime/combat/crowd_control.h"
#include "battle_realtime/units/base_enemy.h"
#include "battle_realtime/units/castle.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "data/records/user_turret_data.h"
#include "data/units/static_unit_data.h"
#include "engine/base/json_text.h"

namespace {
// Shows a skill's numbers in turn with other values, if its text tells them.
struct NumberChanger : FieldVisitor {
  std::function<std::string()> text;
  std::function<bool(const std::string& number)> tell;  // whether it is felt now

  void One(std::string_view name, void* at, const FieldType& type) override {
    const std::string whole = WriteText(type.write, at, false);
    const bool isPlain = &type == &fieldTypeOf<float> || &type == &fieldTypeOf<int>;
    if (!isPlain && (!whole.starts_with('[') || whole.starts_with("[\""))) return;  // a name, or texts
    static const std::regex kNumber("(type\":)?[0-9]+([.][0-9]+)?(e-[0-9]+)?");
    int place = 0;
    for (std::sregex_iterator found(whole.begin(), whole.end(), kNumber), end; found != end; ++found) {
      if (found->length(1) > 0) continue;  // which stat it is
      const std::string before = whole.substr(0, std::size_t(found->position()));
      const std::string after = whole.substr(before.size() + std::size_t(found->length()));
      const auto put = [&](const std::string& value) {
        ReadText(before + value + after, std::string(name), Reading::ANSWER, nullptr, type.read, at);
      };
      const bool isInteger = found->length(2) + found->length(3) == 0;
      const double number = std::stod(found->str());
      const auto more = isInteger ? std::to_string(std::int64_t(2 * number)) : std::to_string(2 * number);
      // A limit must be reached. Of a sure thing, or of what begins anew before it ends, more changes nothing.
      const bool isLimit = name.starts_with("maxStack") || before.ends_with("maxStacks\":");
      const auto less =
          isInteger ? std::to_string(isLimit ? std::int64_t(number) - 1 : 1) : std::to_string(number / 100);
      const std::string id = Format("{0} {1}", name, ++place), told = text();
      put(more);
      if (text() != told && (isLimit || !tell(id))) put(less), tell(id);
      put(found->str());
    }
  }
};

class SkillPromises : public BattleTest {
protected:
  using Seen = std::vector<float>;

  // On each side of him stands one of his faction, and at the end a man.
  BaseMode& BeginAmongFriends(const HeroData& hero) {
    std::vector<HeroID> team;
    const auto add = [&](const auto& fits) {
      for (const HeroData& other : GameData::staticData.units->heroes)
        if (other.id != hero.id && std::ranges::count(team, other.id) == 0 && fits(other))
          return team.push_back(other.id);
    };
    const auto isOfHisFaction = [&](const HeroData& other) { return other.factionType == hero.factionType; };
    add(isOfHisFaction);
    team.push_back(hero.id);
    add(isOfHisFaction);
    add([](const HeroData& other) {  // whose luck doesn't end the strong ones at once, as Dalton's does
      return other.gender == Gender::MALE && other.id != HeroID::DALTON;
    });
    user.heroes.acquired.clear();
    return BeginWithTeam(team);
  }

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
    BaseEnemy& wounded = AddEnemy({0, 0}, 1e9f);
    Seen seen;
    for (int frame = 0; frame < kFrames; ++frame) {
      chance.Seed(kLuck);
      Frames(1);
      if (frame % kHalfSecond != 0) continue;
      AddEnemy(strong.object.World(), 1);
      wounded.stats.maxHp = wounded.hp * 4;
      for (const Ref<BaseUnit>& ally : mode.Allies()) {
        auto& player = ally->object.Get<BasePlayer>();
        if (frame % kBetweenCasts == 0) player.UseActiveSkill({0, 0});
        See(player, seen);
        seen.push_back(player.totalDamageDealt);
      }
      for (const Ref<BaseUnit>& enemy : GameController::Instance()->GetEnemies()) {
        See(*enemy, seen);
        seen.insert(seen.end(), {enemy->object.World().y, float(enemy->ccController->IsDisableAction())});
      }
      seen.push_back(GameController::Instance()->enemyFireRateTimeScale);
      seen.push_back(mode.castle->hp);
      seen.push_back(mode.castle->mp);
      if (!before.empty() && !std::ranges::equal(seen, before | std::views::take(seen.size()))) break;
      mode.castle->hp = mode.castle->stats.maxHp / 4;
      mode.castle->mp = 0;
      PostEvent(EventID::CastleTakeDamage);
    }
    return seen;
  }

  // Changes each number that the texts of the unit's skills name, and tells whether that is felt.
  std::map<std::string, bool> AskForNumbers(const BaseUnitData& unit, const std::function<BaseMode&()>& begin) {
    std::map<std::string, bool> felt;
    const Seen whole = Fight(begin());
    for (const SkillLevels& levels : unit.skills) {
      const BaseSkillData& skill = levels.At(SkillLevels::COUNT);
      NumberChanger changer;
      changer.text = [&] {  // what a lower level has promised stays true
        std::string text;
        for (int level = 1; level <= SkillLevels::COUNT; ++level) text += skill.Describe(levels.At(level).text) + " ";
        return text;
      };
      changer.tell = [&](const std::string& number) {
        bool& isFelt = felt[skill.skillName + ": " + number];
        return isFelt = isFelt || Fight(begin(), whole) != whole;
      };
      skill.Visit(changer);
    }
    return felt;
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

TEST_F(SkillPromises, PassiveSkillsOfHeroesMatter) {
  for (const HeroData& hero : GameData::staticData.units->heroes)
    ExpectEachToMatter(hero, [&]() -> BaseMode& { return BeginAmongFriends(hero); });
}

TEST_F(SkillPromises, PassiveSkillsOfTurretsMatter) {
  user.campaign.currentStageId = 820;
  for (const TurretData& turret : GameData::staticData.units->turrets)
    ExpectEachToMatter(turret, [&]() -> BaseMode& {
      user.turrets.acquired.clear();
      user.turrets.ReceiveTurret(turret.id, Quality::LEGENDARY, 181);
      user.profile.SaveLastPlayedTeam({.turretId = turret.id});
      return Begin(820);
    });
}

constexpr std::size_t kParts = 8;  // of all heroes
class NumbersInTexts : public SkillPromises, public testing::WithParamInterface<std::size_t> {};

TEST_P(NumbersInTexts, CountInBattle) {
  // They need minutes, more casters than a team has, a rare streak or other luck, or only the buttons of skills feel
  // them.
  constexpr std::string_view kOutOfSight[] = {
      "Frenzy: maxStacks",  "Warm barrels: ",           "Applause: buffs 4",      "Gifts: ",
      "Headshot: maxStack", "Tidal wave: crowdControl", "Reaper: rateInstantDie", "Reaper: percentHpInstantDie",
      "Blessing: "};
  const StaticHeroData& heroes = GameData::staticData.units->heroes;
  for (std::size_t index = GetParam(); index < heroes.size(); index += kParts) {
    const HeroData& hero = heroes[index];
    for (const auto& [number, isFelt] : AskForNumbers(hero, [&]() -> BaseMode& { return BeginAmongFriends(hero); }))
      EXPECT_TRUE(isFelt || std::ranges::any_of(kOutOfSight, [&](auto some) { return number.starts_with(some); }))
          << hero.heroName << " promises in vain: " << number;
  }
}

INSTANTIATE_TEST_SUITE_P(Heroes, NumbersInTexts, testing::Range(std::size_t(0), kParts));
}  // namespace
