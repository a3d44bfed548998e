// Shows a CellLook: content/cells/picture.json. Cells of rewards, heroes and turrets add what is theirs.
#pragma once
#include "core/ui/base_ui.h"
#include "views/cells/cell_look.h"

// A grade's stars in a row of images; `form` is their size: "?w=34".
void ShowStars(const std::vector<Ref<Image>>& row, const CellLook& look, const std::string& form);

class CellPicture : public Component {
public:
  void Show(const CellLook& look, bool isAboveText = false);  // a number or level, which raises a unit's stars

  FIELDS(icon, look, faction, mark, stars, star)

protected:
  Ref<Image> icon, faction, mark;
  Ref<Puppet> look;
  Ref<Object> stars;
  std::vector<Ref<Image>> star;
};
