#include "data/cells/cell_picture.h"

namespace {
constexpr float kIconRoom = 72;

void ShowSprite(Image& image, const std::string& sprite) {
  image.object.SetShown(!sprite.empty());
  image.sprite = sprite;
}
}  // namespace

void CellPicture::Show(const CellLook& shown) {
  object.Get<Image>().sprite = "ui/cell?color=" + shown.color;
  ShowSprite(*icon, shown.icon);
  ShowSprite(*faction, shown.faction);
  ShowSprite(*mark, shown.mark);
  const Vec2 size = icon->Size();
  if (size.x > 0) icon->object.scale = Vec2{1, 1} * std::min(kIconRoom / std::max(size.x, size.y), 1.1f);

  look->object.SetShown(!shown.puppet.empty());
  if (!shown.puppet.empty()) look->puppet = shown.puppet, look->skin = shown.skin;

  stars->SetShown(shown.stars > 0);
  for (int i = 0; i < int(star.size()); ++i) {
    star[i]->object.SetShown(i < std::max(shown.stars, shown.maxStars));
    star[i]->sprite = i >= shown.stars          ? "ui/star_off?w=18&rim=1.5&r=1.5"
                      : i < shown.immortalStars ? "ui/star_immortal?w=18&rim=1.5&r=1.5"
                                                : "ui/star?w=18&rim=1.5&r=1.5";
  }
}
