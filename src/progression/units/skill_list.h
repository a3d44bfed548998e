// The skills of a hero or turret as he has them at his level; those that are still to come tell when.
//   ShowSkills(*skills, ShownSkills(hero, level, quality, stats));
#pragma once
#include "core/ids/units.h"
#include "data/units/hero_data.h"
#include "engine/engine.h"

struct ShownSkill {
  std::string icon, name, text;  // in the player's language
  std::string level;             // or when it comes
  std::string cost;              // in MP, as on its button in battle: only active skills have one
  std::string details;           // all of its levels, if it has several
  bool isLocked = false;
};
std::vector<ShownSkill> ShownSkills(const BaseUnitData& unit, int level, Quality quality, const Stats& stats);
std::vector<ShownSkill> ShownSkillsTB(const HeroData& hero, Quality quality);  // of turn-based battles
void ShowSkills(Cells& rows, const std::vector<ShownSkill>& skills);

class SkillRow : public Component {  // content/cells/skill_told.json
public:
  void Load(const ShownSkill& shown);
  FIELDS(icon, cost, textName, textLevel, textAbout, risen)
  void OnCreate() override;

private:
  Ref<Image> icon;
  Ref<Text> cost, textName, textLevel, textAbout;
  Ref<Particles> risen;  // celebrates a new level
  std::string details;
};
