// A misspelt or surplus place in a table's text would reach players as it is written: "{damge%}".
#include <regex>

#include "core/ids/heroes.h"
#include "data/items/item_data.h"
#include "data/missions/achievement_data.h"
#include "data/relics/relic_data.h"
#include "data/talents/talent_data.h"
#include "data/units/guild_boss_data.h"
#include "data/units/signature_item_data.h"
#include "data/units/static_unit_data.h"
#include "engine/base/json_text.h"
#include "player_fixture.h"
#include "progression/units/skill_list.h"

namespace {
class TableTexts : public PlayerTest {
protected:
  static void ExpectWhole(const std::string& of, const std::string& shown) {
    EXPECT_NE(shown, "") << of;
    EXPECT_EQ(shown.find_first_of("{}"), std::string::npos) << of << ": " << shown;
    static const std::regex kLongNumber("[.][0-9]{3}");
    EXPECT_FALSE(std::regex_search(shown, kLongNumber)) << of << ": " << shown;
  }
  static void ExpectWhole(const std::string& unit, const std::vector<SkillLevels>& skills) {
    for (const SkillLevels& skill : skills)
      for (int level = 1; level <= SkillLevels::COUNT; ++level) ExpectWhole(unit, skill.At(level).GetDescription());
  }

  const StaticGameData& tables = GameData::staticData;
};
}  // namespace

TEST_F(TableTexts, OfSkillsHaveAllTheirNumbers) {
  for (const HeroData& hero : tables.units->heroes) {
    ExpectWhole(hero.heroName, hero.skills);
    ExpectWhole(hero.heroName, hero.turnBasedSkills);
  }
  for (const TurretData& turret : tables.units->turrets) ExpectWhole(turret.turretName, turret.skills);
  for (const SignatureItemData& item : *tables.signatureItems)
    for (int perk = 0; perk < SignatureItemData::kPerks; ++perk) ExpectWhole(item.name, item.GetDescription(perk));
  ExpectWhole("castle", tables.units->castle.skills);
  ExpectWhole("guild boss", tables.guildBoss->turnBasedSkills);

  EXPECT_EQ(tables.units->GetHeroData(HeroID::MAREK)->skills[0].At(3).GetDescription(),
            "The wall stands for 6 seconds.");
}

// Or who pays for the levels in between gets nothing for them.
TEST_F(TableTexts, PromiseNoLevelOfASkillThatIsLikeTheOneBefore) {
  struct Values : FieldVisitor {
    std::string all;
    void One(std::string_view name, void* at, const FieldType& type) override {
      if (name != "text") all += WriteText(type.write, at, false) + " ";
    }
  };
  const auto expectGrowth = [](const BaseUnitData& unit, const std::string& name) {
    for (const SkillLevels& skill : unit.skills)
      for (int level = 2; level <= SkillLevels::COUNT; ++level) {
        Values before, now;
        skill.At(level - 1).Visit(before);
        skill.At(level).Visit(now);
        EXPECT_NE(before.all, now.all) << name << ", " << skill.At(1).skillName << " at level " << level;
      }
  };
  for (const HeroData& hero : tables.units->heroes) expectGrowth(hero, hero.heroName);
  for (const TurretData& turret : tables.units->turrets) expectGrowth(turret, turret.turretName);
}

// Each level tells what it adds, a unit's row all that he can do by now.
TEST_F(TableTexts, OfARowTellAllThatIsTrueAtItsLevel) {
  const struct {
    HeroID hero;
    std::size_t skill;
    int level;
    std::string text;
  } cases[]{
      {HeroID::KAREN, 1, 161,
       "Where she kills, a trap stays behind and does 200% of her attack. 3 traps may lie at once. The traps slow "
       "enemies by 40%."},
      {HeroID::MINA, 1, 101,
       "With a chance of 30% a ball of fire follows her shot and hits all around its target for 35% of her attack."},
      {HeroID::HEIRANI, 2, 181,
       "Each enemy that she fells gives her 1.5% attack in this battle, up to 15 times. Each also makes her 1.5% "
       "faster. Each also lets her ignore 1% of defence."},
      {HeroID::NATRA, 2, 121, "Her attack is 15% higher. The hero to her left attacks 10% harder."},
      {HeroID::NATRA, 2, 1, "Her attack is 15% higher."}};
  for (const auto& [hero, skill, level, text] : cases) {
    const std::vector<ShownSkill> rows = ShownSkills(*tables.units->GetHeroData(hero), level, Quality::LEGENDARY, {});
    EXPECT_EQ(std::regex_replace(rows.at(skill).text, std::regex("<[^>]*>"), ""), text);
  }
}

TEST_F(TableTexts, TellFromWhichLevelAndGradeASkillComes) {
  const HeroData& dalton = *tables.units->GetHeroData(HeroID::DALTON);
  for (const auto& [index, level, grade, told] : {std::tuple{1, 1, Quality::COMMON, "From Rare + Lv. 41"},
                                                  {1, 42, Quality::UNCOMMON, "From Rare"},
                                                  {1, 40, Quality::RARE, "From level 41"},
                                                  {1, 41, Quality::RARE, "Lv. 1"},
                                                  {2, 81, Quality::ELITE, "From Legendary"}})
    EXPECT_EQ(ShownSkills(dalton, level, grade, {}).at(std::size_t(index)).level, told) << level;
  EXPECT_NE(ShownSkills(dalton, 1, Quality::COMMON, {}).at(1).details.find("From level 41\nFrom Rare"),
            std::string::npos);
}

TEST_F(TableTexts, OfASkillTellWhatItCostsWithAllThatLowersIt) {
  const HeroData& dalton = *tables.units->GetHeroData(HeroID::DALTON);
  Stats stats;
  stats.decreaseMpCost = stats.decreaseCooldown = .1f;
  const ShownSkill skill = ShownSkills(dalton, 1, Quality::COMMON, stats).at(0);
  EXPECT_EQ(skill.cost, "27");
  EXPECT_NE(skill.details.find("costs 27 MP and is ready again after 13.5 s"), std::string::npos) << skill.details;
}

TEST_F(TableTexts, OfThingsAndGoalsHaveAllTheirNumbers) {
  for (const ItemData& item : *tables.items) ExpectWhole(NameOf(item.type), item.GetDescription());
  for (const TalentData& talent : *tables.talents) ExpectWhole(NameOf(talent.id), talent.GetDescription(1));
  for (const RelicData& relic : *tables.relics)
    for (int level = relic.GetMinLevel(); level <= relic.GetMaxLevel(); ++level)
      ExpectWhole(NameOf(relic.id), relic.GetDescription(level));

  for (const auto* missions : {&tables.dailyMissions->missions, &tables.weeklyMissions->missions})
    for (const MissionData& mission : *missions) ExpectWhole(NameOf(mission.type), mission.GetDescription());
  for (const AchievementData& achievement : *tables.achievements)
    for (const AchievementMilestone& milestone : achievement.milestones)
      ExpectWhole(NameOf(achievement.type), achievement.GetDescription(milestone.requirement));
}
