/*
 * Turns a CellLook into sprites, a puppet in its skin, scales and star positions. Parts whose
 * string is empty are hidden and the others set anew, so one cell can show different things in
 * turn. The stars come last, through ShowStars(), which also serves rows of stars outside this
 * cell.
 */
#include "views/cells/cell_picture.h"

namespace {
constexpr float kIconRoom = 70, kIconRoomBelowStars = 62;
constexpr float kWithHat = .61f, kAboveStars = .72f;  // the highest hat or gun fits, or the face shows above its stars
constexpr float kStarsOnFrame = 49, kStarsOnBelt = -30;  // they may hide neither thing nor face

void ShowSprite(Image& image, const std::string& sprite) {
  image.object.SetShown(!sprite.empty());
  image.sprite = sprite;
}
}  // namespace

void CellPicture::Show(const CellLook& shown, bool isAboveText) {
  object.Get<Image>().sprite = "ui/cell?color=" + shown.color;
  ShowSprite(*icon, shown.icon);
  ShowSprite(*faction, shown.faction);
  ShowSprite(*mark, shown.mark);
  const bool areOnBelt = shown.stars > 0 && !shown.puppet.empty() && !isAboveText;
  const Vec2 size = icon->Size();
  const float room = shown.stars > 0 ? kIconRoomBelowStars : kIconRoom;
  // The size is read after the new sprite is set. The longer side fills the room, but small
  // pictures grow by a tenth at most: 140 x 100 without stars gives 70 / 140 = 0.5, while 35 x 35
  // would give 2 and gets 1.1. A width of 0 keeps the old scale and avoids dividing by zero.
  if (size.x > 0) icon->object.scale = Vec2{1, 1} * std::min(room / std::max(size.x, size.y), 1.1f);

  look->object.SetShown(!shown.puppet.empty());
  if (!shown.puppet.empty()) {
    look->puppet = shown.puppet;
    look->skin = shown.skin;
    const bool hasFace = !shown.puppet.starts_with("turret/");
    look->object.scale = Vec2{1, 1} * (areOnBelt && hasFace ? kAboveStars : kWithHat);
  }

  stars->SetShown(shown.stars > 0);
  stars->position.y = areOnBelt ? kStarsOnBelt : kStarsOnFrame;
  ShowStars(star, shown, "?w=18&rim=1.5&r=1.5");
}

void ShowStars(const std::vector<Ref<Image>>& row, const CellLook& look, const std::string& form) {
  for (int i = 0; i < int(row.size()); ++i) {
    // With stars 3, immortalStars 1 and maxStars 5, the first image is immortal, the next two are
    // plain, two more are off and the rest are hidden.
    const char* kind = i >= look.stars ? "ui/star_off" : i < look.immortalStars ? "ui/star_immortal" : "ui/star";
    row[i]->object.SetShown(i < std::max(look.stars, look.maxStars));
    row[i]->sprite = kind + form;
  }
}
