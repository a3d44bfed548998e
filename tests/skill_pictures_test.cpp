// A player finds a skill by its picture while enemies come.
#include <map>

#include "core/ids/heroes.h"
#include "data/units/outfit_data.h"
#include "data/units/static_unit_data.h"
#include "player_fixture.h"

namespace {
class SkillPictures : public PlayerTest {
protected:
  std::map<std::string, std::string> casters;  // by the picture

  // One caster may use a picture again, as in several outfits, but two casters may not share it.
  // The map keeps whoever came first, since emplace doesn't overwrite.
  void ExpectOwn(const std::string& picture, const std::string& caster) {
    const auto [known, isNew] = casters.emplace(picture, caster);
    EXPECT_TRUE(isNew || known->second == caster) << known->second << " and " << caster << ": " << picture;
  }
};
}  // namespace

TEST_F(SkillPictures, TellAllOfATeamApart) {
  const StaticUnitData& units = *GameData::staticData.units;
  for (const HeroData& hero : units.heroes) {
    ExpectOwn(SkillIconInOutfit(hero, 0), hero.heroName);
    for (const OutfitData& outfit : hero.outfits) ExpectOwn(SkillIconInOutfit(hero, outfit.id), hero.heroName);
  }
  // Turrets go into the same map as the heroes, so their pictures may not match a hero's either.
  for (const TurretData& turret : units.turrets) ExpectOwn(turret.skills.at(0).At(1).icon, turret.turretName);
}
