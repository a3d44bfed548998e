/*
 * Shows a stock item with its quantity, left blank for one, and runs the given action on a tap.
 */
#include "views/cells/cell_choice.h"

#include "core/shown_numbers.h"

COMPONENT(CellChoice)

void CellChoice::OnCreate() {
  object.Get<Button>().clicked.Connect(*this, [this] {
    const Action action = tapped;  // the cell may load another thing meanwhile
    action();
  });
}

void CellChoice::Load(const RewardData& reward, Action newTapped) {
  thing = reward.AsShown();
  Show(LookOf(thing));
  amount->text = thing.quantity > 1 ? ToShortString(thing.quantity) : "";
  tapped = std::move(newTapped);
  Highlight(false);
  SetNotify(false);
}

// Draws `thing` again with a mark, so it must follow Load; the next Load removes the mark.
void CellChoice::MarkWorn() {
  CellLook worn = LookOf(thing);
  worn.mark = "icon/glyph?g=👤&w=34";
  Show(worn);
}
