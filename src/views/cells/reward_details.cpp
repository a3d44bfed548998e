/*
 * Builds the texts that tell of a reward, and opens a screen where text is not enough. TextAbout()
 * joins name, description and the unit's first skill, TextAboutReceived() leaves out the
 * description for whole heroes and turrets, and TextHeld() sets the fragments owned against those
 * needed next. TellOfChoice() and TellOfArtifact() pick a tooltip or a screen by the details that
 * the reward carries.
 */
#include "views/cells/reward_details.h"

#include "core/home_arrival.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/static_value.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_turret_data.h"
#include "data/units/artifact_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "views/artifact_sheet.h"

namespace {
class LArtifactInfo : public BaseUI {
public:
  FIELDS_OF(BaseUI, sheet)
  void Open(ArtifactID sourceId, int exp) { sheet->Load({.id = sourceId, .exp = exp}); }

private:
  Ref<ArtifactSheet> sheet;
};
COMPONENT(LArtifactInfo)

class LArtifactInfoFragment : public BaseUI {
public:
  FIELDS_OF(BaseUI, sheet)
  void Open(ArtifactID sourceId) { sheet->Load({.id = sourceId, .isFragment = true}); }

private:
  Ref<ArtifactSheet> sheet;
};
COMPONENT(LArtifactInfoFragment)

const BaseUnitData* UnitOf(const RewardData& reward) {
  // A whole unit and its fragments lead to the same data. Rewards with none of these four details
  // give null, which the caller has to check.
  const StaticUnitData& units = *GameData::staticData.units;
  if (const auto& hero = reward.heroDetail) return units.heroes.Find(hero->id);
  if (const auto& hero = reward.heroFragmentDetail) return units.heroes.Find(hero->id);
  if (const auto& turret = reward.turretDetail) return units.turrets.Find(turret->id);
  if (const auto& turret = reward.turretFragmentDetail) return units.turrets.Find(turret->id);
  return nullptr;
}

// Who pays for a hero or a turret wants to know what it can do.
std::string TextAboutSkill(const RewardData& reward) {
  const BaseUnitData* unit = UnitOf(reward);
  // Empty for what has no skill to tell of. Otherwise the text brings its own blank line, so
  // callers can append the result without a check.
  if (!unit || unit->skills.empty()) return "";
  const BaseSkillData& skill = unit->skills[0].At(1);
  return Format("\n\n<color=gold>{0}</color>\n{1}", Localize(skill.skillName), skill.GetDescription());
}

template <class Unit>
std::string TextHeldOf(const UnitCollection<Unit>& units, typename Unit::ID id) {
  // A unit not owned yet is measured against the fixed number that summons it, an owned one
  // against what its present grade asks. With 12 fragments and a grade that asks for 20, the text
  // ends in 12/20.
  const int fragments = units.GetQuantityFragmentHave(id), toJoin = StaticValue::FRAGMENTS_UNLOCK_SUMMON;
  const Unit* unit = units.Find(id);
  if (!unit)
    return std::is_same_v<Unit, UserHero>
               ? Localize("This hero isn't yours yet. Fragments: {0}/{1}", fragments, toJoin)
               : Localize("This turret isn't yours yet. Fragments: {0}/{1}", fragments, toJoin);
  // Has to precede the count below, since at the highest grade there is no next one to count for.
  if (!unit->CanEvolve()) return Localize("Highest grade reached");
  const UnitQualityData& grade = unit->GetQualityData();
  return Localize("Grade now: {0}. Fragments for the next one: {1}/{2}", grade.GetLabel(), fragments,
                  grade.fragmentEvolveNextLevel);
}
}  // namespace

std::string TextAbout(const RewardData& reward) {
  const std::string title = reward.GetName(true), description = reward.GetDescription();
  return (description.empty() ? title : title + "\n" + description) + TextAboutSkill(reward);
}

std::string TextAboutReceived(const RewardData& reward) {
  const bool isFighter = reward.type == ItemType::HERO || reward.type == ItemType::TURRET;
  // Other types fall back to TextAbout() and so keep their description.
  return isFighter ? reward.GetName(true) + TextAboutSkill(reward) : TextAbout(reward);
}

std::string TextHeld(const RewardData& fragments) {
  if (const auto& hero = fragments.heroFragmentDetail) return TextHeldOf(User().heroes, hero->id);
  if (const auto& turret = fragments.turretFragmentDetail) return TextHeldOf(User().turrets, turret->id);
  return "";
}

void TellOfChoice(const RewardData& reward, const std::vector<RewardData>& choices) {
  // Only hero fragments have a page to open here; other choices, turret fragments among them, get
  // the tooltip.
  if (!reward.heroFragmentDetail) return UIManager::Instance()->ShowTooltips(TextAbout(reward));
  std::vector<HeroID> heroes;
  // Choices without hero fragments are left out and the order is kept: hero A, a turret, hero B
  // gives the page A and B.
  for (const RewardData& choice : choices)
    if (choice.heroFragmentDetail) heroes.push_back(choice.heroFragmentDetail->id);
  OpenHeroPage(reward.heroFragmentDetail->id, std::move(heroes));
}

void TellOfArtifact(const RewardArtifactDetail& artifact) {
  const ArtifactID id = artifact.id;
  // Handled before the lookup in the table, which ends the call silently for an id that isn't
  // found.
  if (artifact.IsUniversal()) return UIManager::Instance()->ShowTooltips(ArtifactUtils::GetUniversalTooltips(id));
  if (!GameData::staticData.artifacts->Find(id)) return;
  if (!artifact.isFragment)
    return OpenUI<LArtifactInfo>(UIKey::ARTIFACT_INFO, [id](LArtifactInfo& info) { info.Open(id, 0); },
                                 {.isOverlay = true});
  // The sheet of fragments is an overlay only when the rewards popup is up, whereas the sheet of a
  // whole artifact is one in either case.
  const bool isInPopup = UIManager::Instance()->IsShowingRewards();  // it would cover the screen
  OpenUI<LArtifactInfoFragment>(UIKey::ARTIFACT_INFO_FRAGMENT, [id](LArtifactInfoFragment& info) { info.Open(id); },
                                {.isOverlay = isInPopup});
}

void OpenOutfitCollection(const RewardOutfitDetail& viewed) {
  // The screen is opened without arguments and finds its outfit in these static fields, so they
  // must be set before OpenUI().
  ViewedOutfit::viewingHeroId = viewed.heroId;
  ViewedOutfit::viewingOutfitId = viewed.outfitId;
  OpenUI(UIKey::OUTFIT_COLLECTION, {.isOverlay = true});
}
