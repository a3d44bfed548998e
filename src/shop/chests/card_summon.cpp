/*
 * Fills a card from a reward, face down, and turns it over once. A tap only sounds and tells
 * `tapped`; the listener decides whether to call Flip. The flip clip then drives the rest: its
 * mark swaps the glow for particles, and its end tells `turned`.
 */
#include "shop/chests/card_summon.h"

#include "core/localize_manager.h"
#include "data/units/static_unit_data.h"
#include "engine/paint/sprite_name.h"
#include "engine/ui/widget_sound.h"

COMPONENT(CardSummon)

void CardSummon::OnCreate() {
  object.Get<Button>().clicked.Connect(*this, [this] {
    // Asked before `tapped`, because the listener may flip the card at once and isOpened would
    // then be true.
    if (!isOpened) PlayWidgetSound("sfx_card_flip");
    tapped();
  });
  turner->marked.Connect(*this, [this](const ClipMark&) {
    glow->object.Hide();
    rays->SetShown(fxType == CardOpenType::YELLOW);
    (fxType == CardOpenType::YELLOW ? stars : sparks)->Play();
  });
  turner->ended.Connect(*this, [this](const std::string&) { turned(); });
}

void CardSummon::Load(const RewardData& fragments) {
  constexpr float kHero = .96f, kTurret = .88f;  // the highest hat and gun fit, and all faces are equally large
  const StaticUnitData& units = *GameData::staticData.units;
  const HeroData* hero = fragments.heroFragmentDetail ? units.GetHeroData(fragments.heroFragmentDetail->id) : nullptr;
  const TurretData* turret =
      fragments.turretFragmentDetail ? units.GetTurretData(fragments.turretFragmentDetail->id) : nullptr;
  isOpened = false;
  // A turret is violet whatever its tier; a hero is blue at tier R and yellow at any other.
  fxType = turret ? CardOpenType::VIOLET : hero && hero->tier != Tier::R ? CardOpenType::YELLOW : CardOpenType::BLUE;
  constexpr const char* kHighlightColors[]{"rare", "elite", "legendary"};  // by CardOpenType
  // The order of the names has to follow the enum: BLUE is 0 and gives rare, YELLOW is 2 and gives
  // legendary.
  const char* color = kHighlightColors[int(fxType)];

  // A card may be loaded again after it was turned, so what the flip and its mark have changed is
  // put back here.
  turner->Clear();
  back->object.Show();
  front->object.Hide();
  rays->Hide();
  glow->object.Show();
  glow->sprite = Format("ui/glow?color={0}", color);
  back->sprite = Painted("ui/card_back");
  foot->sprite = Painted("ui/card_foot");
  front->sprite = Painted(Format("ui/card?color={0}", color));
  const CellLook shown = LookOf(fragments);
  look->puppet = shown.puppet;
  look->isSharp = isSharp;
  look->object.scale = Vec2{1, 1} * (turret ? kTurret : kHero);
  mark->sprite = Painted(shown.mark);
  faction->sprite = Painted(shown.faction);
  tier->sprite = Painted(fxType != CardOpenType::BLUE ? "ui/tier?w=48&color=gold&shade=amber&text=SR"
                                                      : "ui/tier?w=48&color=tarn&shade=deep&text=R");
  txName->text = Localize(hero ? hero->heroName : turret ? turret->turretName : "");
  txQuantity->text = Format("x{0:n0}", fragments.quantity);
}

std::string CardSummon::Painted(const std::string& sprite) const {
  Dictionary<std::string> arguments;
  if (isSharp) arguments["sharp"] = "2";
  return SpriteName(sprite, arguments);
}

void CardSummon::Flip() {
  // Opening all cards calls this on those already open too, and they must neither play nor tell
  // `turned` again.
  if (isOpened) return;
  isOpened = true;
  turner->Play("flip");
}
