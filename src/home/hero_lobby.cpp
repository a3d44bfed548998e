#include "home/hero_lobby.h"

#include "data/cells/cell_look.h"

COMPONENT(HeroLobby)

namespace {
constexpr float kIdle = 2;                            // seconds before he shows the next one
constexpr std::array kOtherAnims{"attack", "skill"};  // in this order, and again
}  // namespace

void HeroLobby::OnCreate() {
  object.Get<Clips>().ended.Connect(*this, [this](const std::string& clip) {
    if (clip != "idle") ResetAnimation();
  });
}

void HeroLobby::InitModel(HeroID id, const Look& look) {
  heroId = id;
  Puppet& figure = object.Get<Puppet>();
  figure.puppet = Format("hero/{0}", int(id));
  figure.skin = look.outfit > 0 ? std::to_string(look.outfit) : "";
  figure.mirrored = !look.isFacingRight;
  faction->sprite = LookOf(id, Quality::COMMON).faction;
  info->Hide();
  nextAnimation = 0;
  ResetAnimation();
}

void HeroLobby::SetInfo(int shownLevel, Quality quality, float hpRemaining) {
  const CellLook look = LookOf(heroId, quality);
  level->text = ToText(shownLevel);
  hp->value = std::clamp(hpRemaining, 0.f, 1.f);
  for (int i = 0; i < int(star.size()); ++i) {
    star[std::size_t(i)]->object.SetShown(i < look.stars);
    star[std::size_t(i)]->sprite =
        i < look.immortalStars ? "ui/star_immortal?w=20&rim=1.5&r=1.5" : "ui/star?w=20&rim=1.5&r=1.5";
  }
  info->Show();
}

void HeroLobby::ResetAnimation() {
  object.Get<Clips>().Play("idle");
  idleSince = Time::now;
}

void HeroLobby::OnFrame() {
  if (showsOff && object.Get<Clips>().Current() == "idle" && Time::Reached(Time::now, idleSince + kIdle))
    NextAnimation();
}

void HeroLobby::NextAnimation() {
  object.Get<Clips>().Play(kOtherAnims[std::size_t(nextAnimation)], {.loop = false});
  nextAnimation = (nextAnimation + 1) % int(kOtherAnims.size());
}
