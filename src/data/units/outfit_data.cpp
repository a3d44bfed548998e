/*
 * Answers for one outfit what it is called, what it gives and which skin, model and icon go with
 * it. Where an outfit brings nothing of its own, the hero's usual model or icon is used. The
 * collection bonus is worked out apart from that, from the number of outfits owned alone.
 */
#include "data/units/outfit_data.h"

#include "core/localize_manager.h"
#include "core/master_info.h"
#include "data/units/static_unit_data.h"
#include "engine/base/content_files.h"

bool OutfitData::IsUnlocked() const { return MasterInfo::GetCurrentDateTime() >= dateUnlock; }

std::string OutfitData::GetOutfitName(bool withHeroName) const {
  // An outfit does not know its hero, so the heroes are searched. The match is by address: a copy
  // of an OutfitData finds no hero and gets its bare name.
  if (withHeroName)
    for (const HeroData& hero : GameData::staticData.units->heroes)
      if (hero.GetOutfitData(id) == this)
        return Localize("{0} - {1} [a hero and his outfit]", Localize(hero.heroName), Localize(name));
  return Localize(name);
}

std::string OutfitData::GetDescriptionStats() const {
  const auto inOneLine = [](const StatsModifiers& bonuses) {
    std::string line;
    for (const StatsModifier& bonus : bonuses) line += (line.empty() ? "" : ", ") + StatsUtils::GetText(bonus);
    return line;
  };
  const std::string campaign = bonusCampaign.empty() ? "" : Localize("Campaign: {0}", inOneLine(bonusCampaign));
  const std::string arena = bonusArena.empty() ? "" : Localize("Arena: {0}", inOneLine(bonusArena));
  return campaign + (campaign.empty() || arena.empty() ? "" : "\n") + arena;
}

std::string SkinOfOutfit(HeroID hero, int outfit) {
  const HeroData* wearer = GameData::staticData.units->heroes.Find(hero);
  return wearer && wearer->GetOutfitData(outfit) ? std::to_string(outfit) : "";
}

std::string ModelInOutfit(const std::string& usual, int outfit) {
  const std::string own = Format("{0}-{1}", usual, outfit);
  return HasContent(own) ? own : usual;
}

std::string SkillIconInOutfit(const HeroData& hero, int outfit) {
  const OutfitData* worn = hero.GetOutfitData(outfit);
  // The fallback is the icon of the first skill at level 1, so a hero without skills makes at()
  // throw here.
  return worn && !worn->icSkillCampaign.empty() ? worn->icSkillCampaign : hero.skills.at(0).At(1).icon;
}

StatsModifiers OutfitCollectionBonusData::GetOwnedModifiers(int owned) const {
  using enum StatsModifierType;
  StatsModifiers modifiers;
  for (const StatsModifierType type :
       {ATTACK_PERCENT_TB, MAX_HP_PERCENT_TB, DEF_PERCENT_TB, CRIT_RATE_TB, CRIT_RESISTANCE_TB}) {
    float sum = 0;
    // Steps add up: with steps at 5 and 10 outfits, 7 owned count the first, 10 owned both.
    for (const Step& step : steps)
      if (const float* value = step.outfits <= owned ? step.bonus.Find(type) : nullptr) sum += *value;
    modifiers.push_back({type, sum});
  }
  return modifiers;
}
