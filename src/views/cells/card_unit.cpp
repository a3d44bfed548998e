/*
 * Draws the player's heroes and turrets as cards. Init looks the unit up in the game's tables,
 * then the player's own one for quality and level, and hands both to the shared Show. A tap runs
 * whatever `tapped` holds at that moment, which Init sets anew each time.
 */
#include "views/cells/card_unit.h"

#include <cmath>

#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_hero.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_turret.h"
#include "data/records/user_turret_data.h"
#include "data/units/factions.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "views/cells/cell_picture.h"

COMPONENT(CardHeroSmall)
COMPONENT(CardTurret)

namespace {
struct TierTag {
  const char *color, *shade;
  int width;
};
}  // namespace

std::string TierSprite(Tier tier) {
  // Indexed by the tier's number: tier 1 gets the gold row, 48 wide. A new tier needs a row at its
  // place.
  static constexpr TierTag tags[] = {{"tarn", "deep", 36}, {"gold", "amber", 48}, {"ember", "elite", 58}};
  const TierTag& tag = tags[int(tier)];
  return Format("ui/tier?w={0}&color={1}&shade={2}&text={3}", tag.width, tag.color, tag.shade, NameOf(tier));
}

void CardUnit::OnCreate() {
  object.Get<Button>().clicked.Connect(*this, [this] {
    const Action action = tapped;  // the card may load another unit meanwhile
    if (action) action();
  });
}

// Reads `tapped` to decide whether the frame catches taps, so Init must set it first.
void CardUnit::Show(const CellLook& shown, int shownLevel) {
  Image& frame = object.Get<Image>();
  frame.sprite = paper + "?color=" + shown.color;
  frame.catchesTaps = bool(tapped);
  look->puppet = shown.puppet;
  faction->sprite = shown.faction;
  level->text = Localize("Lv. {0}", shownLevel);
  ShowStars(star, shown, "?w=20&rim=1.5&r=1.5");
}

void CardHeroSmall::Init(HeroID id, std::function<void(HeroID)> clickAction, bool showOutfitAvatar) {
  heroId = id;
  object.name = Format("hero_{0}", int(id));  // so that lessons and playthroughs find him in a list
  const HeroData* hero = GameData::staticData.units->GetHeroData(id);
  object.SetShown(hero);
  // The hidden card keeps its old look and action.
  if (!hero) return;
  tapped = clickAction ? [clickAction, id] { clickAction(id); } : Action();
  const UserHeroData& heroes = User().heroes;
  const UserHero* owned = heroes.Find(id);
  // A hero he lacks is drawn at common quality and level 1.
  Show(LookOf(id, owned ? Quality(int(owned->quality)) : Quality::COMMON), owned ? int(owned->level) : 1);
  look->skin = showOutfitAvatar ? heroes.GetSkin(id) : "";
  tier->sprite = TierSprite(hero->tier);
}

void CardHeroSmall::SetHpPercent(float share) {
  hp->object.SetShown(true);
  hp->value = std::clamp(share, 0.f, 1.f);
  dead->SetShown(share <= 0);
  // An action given to Init goes before the tooltip. Without one, Show has let taps pass through,
  // so the frame must be told to catch them.
  if (tapped) return;
  object.Get<Image>().catchesTaps = true;
  // Rounds up to whole percents: .002 becomes 1%, not 0. The small subtraction keeps a float error
  // from lifting an exact 42% to 43%.
  tapped = [id = heroId, left = std::ceil(hp->value * 100 - .001f) / 100] {
    const std::string name = Localize(GameData::staticData.units->GetHeroData(id)->heroName);
    UIManager::Instance()->ShowTooltips(name + "\n" + Localize("HP {0}", ToStringRate(left)), TextAlign::CENTER);
  };
}

// Keeps the same order as for heroes: `tapped` before Show.
void CardTurret::Init(TurretID id, std::function<void(TurretID)> clickAction) {
  turretId = id;
  const TurretData* turret = GameData::staticData.units->GetTurretData(id);
  object.SetShown(turret);
  if (!turret) return;
  tapped = clickAction ? [clickAction, id] { clickAction(id); } : Action();
  const UserTurret* owned = User().turrets.Find(id);
  Show(LookOf(id, owned ? Quality(int(owned->quality)) : Quality::COMMON), owned ? int(owned->level) : 1);
  turretName->text = Localize(turret->turretName);
}
