#include "home/prepare/hero_lobby.h"

#include "data/units/outfit_data.h"
#include "data/units/static_unit_data.h"
#include "views/cells/cell_picture.h"
#include "views/tells_of_fighter.h"

COMPONENT(HeroLobby)

void HeroLobby::InitModel(HeroID id, const Look& look) {
  heroId = id;
  Puppet& figure = object.Get<Puppet>();
  figure.puppet = Format("hero/{0}", int(id));
  figure.skin = SkinOfOutfit(id, look.outfit);
  figure.mirrored = !look.isFacingRight;
  object.Get<Clips>().Play("idle");
  info->Hide();
  if (const Ref<TellsOfFighter> tells = object.Find<TellsOfFighter>()) tells->hero = id;
}

void HeroLobby::SetInfo(int level, Quality quality, float hpRemaining) {
  constexpr float kAboveHead = 30, kLowest = 166, kHighest = 192;  // below the feet of who stands behind him
  const Puppet& figure = object.Get<Puppet>();
  info->position.y = std::clamp(figure.Middle().y + figure.Size().y / 2 + kAboveHead, kLowest, kHighest);
  const CellLook look = LookOf(heroId, quality);
  faction->sprite = look.faction;
  txLevel->text = ToText(level);
  hp->value = std::clamp(hpRemaining, 0.f, 1.f);
  ShowStars(star, look, "?w=20&rim=1.5&r=1.5");
  info->Show();
}
