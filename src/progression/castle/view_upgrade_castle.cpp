// The castle: what its next levels bring, and its room for heroes.
#include "core/home_arrival.h"
#include "core/home_screen.h"
#include "core/ids/heroes.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/static_value.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "core/widgets/obj_hero_slot.h"
#include "data/records/user_castle_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/units/static_unit_data.h"
#include "data/units/team_data.h"
#include "data/user_data.h"
#include "progression/castle/castle_upgrade.h"
#include "progression/castle/popup_unlock_hero_slot.h"
#include "progression/stat_rows.h"
#include "progression/upgrade_view.h"
#include "startup/tutorial/tutorial_controller.h"
#include "views/price_tag.h"

namespace {
const CastleData& CastleRow() { return GameData::staticData.units->castle; }

// With what talents and the last team add to it.
float HpInBattle() {
  const TeamData team = TeamData::Of(User().profile.GetLastPlayedTeam());
  const StatsModifiers ofTeam = team.GetModifiers();
  float ofUnits = team.turret ? team.turret->GetStats(ofTeam).buffCastleHp : 0;
  for (const auto& [slot, hero] : team.heroes) ofUnits += hero.GetStats(ofTeam, false).buffCastleHp;
  StatsModifiers modifiers = team.GetCastleModifiers();
  modifiers.push_back({StatsModifierType::MAX_HP_PERCENT, ofUnits});
  return StatsUtils::CalculateCastleStats(team.castle.level, modifiers).maxHp;
}

ShownStat Shown(const char* name, float now, float next) {
  constexpr float kSmall = 50;  // such values grow by less than 1
  return ShownGrowth(name, now, next, next < kSmall ? StatForm::DECIMAL : StatForm::WHOLE);
}

// One of the castle's levels: what it gives, and the next one to buy.
class UpgradeRow : public Component {  // content/cells/upgrade_row.json
public:
  FIELDS(textLevel, stats, btUpgrade)

  void Sell(const std::string& place, std::function<Requirement()> requirement, Action buy) {
    btUpgrade->Sell(place, std::move(requirement), std::move(buy));
  }
  void Load(int level, const std::vector<ShownStat>& shown) {
    textLevel->text = Localize("Lv. {0}", level);
    stats->Show<StatRow>(shown);
    btUpgrade->Refresh();
  }

private:
  Ref<Text> textLevel;
  Ref<Cells> stats;
  Ref<UpgradeButton> btUpgrade;
};
COMPONENT(UpgradeRow)

class ElementCastleSkill : public Component {  // content/cells/castle_skill_told.json
public:
  FIELDS(icon, textLevel)

  void OnCreate() override {
    object.Get<Button>().clicked.Connect(*this, [this] {
      UIManager::Instance()->ShowTooltips(
          Format("<color=gold>{0}</color>\n{1}", Localize(skill->skillName), skill->GetDescription()));
    });
  }
  void Load(const BaseSkillData& shown, int fromLevel) {
    skill = &shown;
    const bool isLocked = User().castle.level < fromLevel;
    object.Get<Group>().isGrey = isLocked;
    icon->sprite = skill->icon;
    textLevel->object.SetShown(isLocked);
    textLevel->text = Localize("Lv. {0}", fromLevel);
  }

private:
  Ref<Image> icon;
  Ref<Text> textLevel;
  const BaseSkillData* skill = nullptr;
};
COMPONENT(ElementCastleSkill)

// A place on the wall, with the hero who stood there in the last battle. A tap leads to him, or to where one is chosen.
class CastlePlace : public Component {
public:
  FIELDS(look)

  void OnCreate() override {
    object.Get<Button>().clicked.Connect(*this, [this] {
      if (shown != HeroID::NONE) return OpenHeroPage(shown, Team());
      if (!whyFree.empty()) return UIManager::Instance()->ShowTooltips(whyFree, TextAlign::CENTER);
      HomeScreen::Instance()->PrepareNextBattle();
    });
  }
  void Load(HeroID id, int fromLevel) {
    const bool isLocked = User().castle.level < fromLevel;
    const HeroData* hero = isLocked ? nullptr : GameData::staticData.units->heroes.Find(id);
    object.Get<ObjHeroSlot>().SetLock(isLocked);
    look->object.SetShown(hero);
    shown = hero ? id : HeroID::NONE;
    whyFree.clear();
    if (isLocked)
      whyFree = Localize("Room for another hero at level {0}", fromLevel);
    else if (Team().size() == User().heroes.GetOwned().size())
      whyFree = Localize("All your heroes stand here already. Hero chests at the market bring more.");
    if (!hero) return;
    look->puppet = hero->Avatar();
    look->skin = User().heroes.GetSkin(id);
  }

private:
  Ref<Puppet> look;
  HeroID shown = HeroID::NONE;
  std::string whyFree;  // while no hero can be put there

  static std::vector<HeroID> Team() {
    std::vector<HeroID> team;
    for (const auto& [slot, hero] : User().profile.GetLastPlayedTeam().heroes) team.push_back(hero);
    return team;
  }
};
COMPONENT(CastlePlace)

class ViewUpgradeCastle : public UpgradeView {
public:
  FIELDS_OF(UpgradeView, skills, rowCastle, rowMp, rowRegen, textHpInBattle, slot, textNextSlot, effect)

  void OnCreate() override {
    rowCastle->Sell("level_up_castle", CastleLevelRequirement, [this] { LevelUp(); });
    rowMp->Sell("upgrade_castle_mp", MaxMpRequirement, [this] {
      User().castle.UpgradeMaxMp();
      Celebrate();
    });
    rowRegen->Sell("upgrade_castle_regen_mp", RegenMpRequirement, [this] {
      User().castle.UpgradeRegenMp();
      Celebrate();
    });
  }
  void OnEnable() override {
    EveryChange(*this, [this] { Refresh(); });
  }
  Dot Waiting() const override {
    return DotIf(CastleLevelRequirement().WhyNot().empty() || MaxMpRequirement().WhyNot().empty() ||
                     RegenMpRequirement().WhyNot().empty(),
                 Dot::GROWTH);
  }

private:
  Ref<Cells> skills;
  Ref<UpgradeRow> rowCastle, rowMp, rowRegen;
  std::vector<Ref<CastlePlace>> slot;
  Ref<Text> textHpInBattle, textNextSlot;
  Ref<Particles> effect;

  void Refresh() {
    const int level = User().castle.level, mp = User().castle.mpLevel, regen = User().castle.regenMpLevel;
    const int nextLevel = std::min(level + 1, StaticValue::MAX_LEVEL_UPGRADE_CASTLE);
    const int nextMp = std::min(mp + 1, CastleData::MAX_MP_LEVEL);
    const int nextRegen = std::min(regen + 1, CastleData::MAX_REGEN_MP_LEVEL);
    const Stats now = CastleRow().CalculateBaseStats(level), next = CastleRow().CalculateBaseStats(nextLevel);
    rowCastle->Load(level, {Shown("HP", now.maxHp, next.maxHp), Shown("Defense", now.defense, next.defense)});
    const float inBattle = HpInBattle();
    textHpInBattle->object.SetShown(inBattle > now.maxHp);
    textHpInBattle->text = Localize("In battle: {0:n0}", std::int64_t(std::round(inBattle)));
    std::vector<ShownStat> magic{Shown("Highest MP", CastleRow().GetMaxMp(mp), CastleRow().GetMaxMp(nextMp))};
    if (const float needed = GetMpOutOfReach(); needed > 0)
      magic.push_back(
          {Localize("Needed MP"), Format("<color={0}>{1:n0}</color>", kCantPay, std::int64_t(std::ceil(needed)))});
    rowMp->Load(mp, magic);
    rowRegen->Load(regen, {Shown("MP a second", CastleRow().GetMpRegenPerSecond(regen),
                                 CastleRow().GetMpRegenPerSecond(nextRegen))});
    skills->Show<ElementCastleSkill>(CastleRow().skills,
                                     [](ElementCastleSkill& cell, const SkillLevels& skill, int index) {
                                       cell.Load(skill.At(1), CastleRow().GetLevelUnlockSkill(index));
                                     });
    ShowSlots();
  }

  void ShowSlots() {
    const int open = User().castle.GetAvailableHeroSlots();
    const SaveTeamData team = User().profile.GetLastPlayedTeam();
    for (int i = 0; i < int(slot.size()); ++i)
      slot[std::size_t(i)]->Load(team.heroes.ValueOr(i, HeroID::NONE), CastleRow().levelUnlockSlot.at(std::size_t(i)));
    textNextSlot->object.SetShown(!User().castle.IsUnlockAllHeroSlots());
    if (!User().castle.IsUnlockAllHeroSlots())
      textNextSlot->text =
          Localize("Room for another hero at level {0}", CastleRow().levelUnlockSlot.at(std::size_t(open)));
  }

  void LevelUp() {
    const int slotsBefore = User().castle.GetAvailableHeroSlots();
    User().castle.LevelUp();
    Celebrate();
    const int slots = User().castle.GetAvailableHeroSlots();
    if (slots > slotsBefore) OpenPopupUnlockHeroSlot(slots);
  }

  void Celebrate() {
    effect->Play();
    Refresh();
    TutorialController::Next();
  }
};
COMPONENT(ViewUpgradeCastle)
}  // namespace
