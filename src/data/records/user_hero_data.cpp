#include "data/records/user_hero_data.h"

#include "core/game_config.h"
#include "core/ids/heroes.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "engine/base/random.h"

void UserHeroData::InitData() {
  const GameConfig& config = *GameConfig::Instance();
  for (const auto& hero : config.startingHeroes)
    if (hero.id != HeroID::NONE) acquired[hero.id] = UserHero(hero.id, hero.quality, hero.level);
  if (config.buildMode == BuildMode::Developer) AddStarterUnits();
  for (const StartingOutfit& outfit : config.unlockOutfits) UnlockHeroOutfit(outfit.heroId, outfit.outfitId);
  isDataChanged = true;
}

// Developers begin with a good part of all heroes, grown enough for every mode.
void UserHeroData::AddStarterUnits() {
  constexpr float kShareOfHeroes = 0.6f;
  constexpr std::pair<Quality, int> kGrown[]{{Quality::ELITE, 120}, {Quality::LEGENDARY, 160}, {Quality::MYTHIC, 200}};
  for (const HeroData& hero : UserHero::Table()) {
    if (!chance.Roll(kShareOfHeroes)) continue;
    const auto [quality, level] = kGrown[chance.Index(int(std::size(kGrown)))];
    UserHero& added = acquired[hero.id] = UserHero(hero.id, quality, level);
    if (quality == Quality::MYTHIC && chance.Roll(0.5f))
      added.signatureLevel = chance.Whole(1, UserHero::kMaxSignatureLevel);
  }
}

void UserHeroData::ValidateData() {
  UnitCollection::ValidateData();
  for (auto& [id, hero] : acquired) LimitGrowth(hero.signatureLevel, 0, UserHero::kMaxSignatureLevel);
  CheckPowerTeamTB();
}

void UserHeroData::SaveSummonWishlist(const std::vector<int>& heroes) {
  heroWishlist = heroes;
  isDataChanged = true;
}

// ---- the best heroes
int UserHeroData::GetHighestLevel() const {
  int highest = 1;
  for (const auto& [id, hero] : acquired) highest = std::max<int>(highest, hero.level);
  return highest;
}

std::vector<const UserHero*> UserHeroData::GetOwnedInOrder() const {
  std::vector<const UserHero*> owned = GetOwned();
  std::ranges::sort(owned, {}, [](const UserHero* hero) {
    return std::tuple(-int(hero->level), -int(hero->quality), int(hero->id));
  });
  return owned;
}

std::vector<const HeroData*> UserHeroData::GetAllInOrder() const {
  std::vector<const HeroData*> all, missing;
  for (const UserHero* hero : GetOwnedInOrder()) all.push_back(hero->GetHeroData());
  for (const HeroData& hero : GameData::staticData.units->heroes)
    if (!IsAcquired(hero.id)) missing.push_back(&hero);
  std::ranges::stable_sort(missing, std::greater(),
                           [this](const HeroData* hero) { return GetQuantityFragmentHave(hero->id); });
  all.insert(all.end(), missing.begin(), missing.end());
  return all;
}

std::vector<const UserHero*> UserHeroData::GetHighestLevelHeroes(int count) const {
  std::vector<const UserHero*> heroes = GetOwned();
  const auto rank = [](const UserHero* hero) { return std::pair<int, int>(hero->level, hero->quality); };
  std::stable_sort(heroes.begin(), heroes.end(),
                   [&](const UserHero* a, const UserHero* b) { return rank(a) > rank(b); });
  if (int(heroes.size()) > count) heroes.resize(std::size_t(std::max(count, 0)));
  return heroes;
}

TeamDataTB UserHeroData::GetMostPowerTeamDataTB() const {
  TeamDataTB team;
  team.otherModifiers = User().GetOtherModifiers();
  std::vector<std::pair<float, BattleHeroData>> heroes;
  for (const UserHero* owned : GetOwned()) {
    const BattleHeroData hero = owned->GetBattleHeroData();
    heroes.emplace_back(hero.GetStats(team.otherModifiers, true).GetCombatPower(true), hero);
  }
  std::stable_sort(heroes.begin(), heroes.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
  for (int i = 0; i < std::min(int(heroes.size()), TeamDataTB::kPlaces); ++i)
    team.slots.push_back({.slotIndex = i, .heroData = heroes[std::size_t(i)].second});
  return team;
}

void UserHeroData::CheckPowerTeamTB() {
  const int power = int(GetMostPowerTeamDataTB().GetBattlePower());
  if (highestTeamPower < power) {
    highestTeamPower = power;
    isDataChanged = true;
  }
  DebugCustom::LogFormat("[CheckPowerTeamTB] power={0}", highestTeamPower);
}

// ---- outfits
int UserHeroData::GetUsingOutfit(HeroID id) const {
  const UserHero* hero = Find(id);
  return hero ? hero->usingOutfit : 0;
}

std::string UserHeroData::GetSkin(HeroID id) const { return SkinOfOutfit(id, GetUsingOutfit(id)); }

bool UserHeroData::IsAcquiredOutfit(HeroID hero, int outfit) const {
  if (outfit == 0) return true;
  const std::vector<int>* outfits = acquiredOutfits.Find(int(hero));
  return outfits && std::find(outfits->begin(), outfits->end(), outfit) != outfits->end();
}

bool UserHeroData::HasOutfitToWear(HeroID hero) const {
  const std::vector<int>* outfits = acquiredOutfits.Find(int(hero));
  return IsAcquired(hero) && GetUsingOutfit(hero) == 0 && outfits && !outfits->empty();
}

void UserHeroData::UnlockHeroOutfit(HeroID hero, int outfit) {
  ReceiveHero(hero, Quality::COMMON, 1);
  if (IsAcquiredOutfit(hero, outfit)) return;
  acquiredOutfits[int(hero)].push_back(outfit);
  isDataChanged = true;
}

UserHeroData::OutfitProgression UserHeroData::GetOutfitProgression() const {
  OutfitProgression progression;
  for (const HeroData& hero : UserHero::Table())
    for (const OutfitData& outfit : hero.outfits) {
      if (!outfit.IsUnlocked()) continue;
      ++progression.total;
      progression.owned += IsAcquiredOutfit(hero.id, outfit.id);
    }
  return progression;
}
