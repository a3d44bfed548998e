#include "core/ui/dot.h"

void ShowDot(Object& object, Dot dot) {
  object.SetShown(dot != Dot::NONE);
  object.Get<Image>().sprite = dot == Dot::READY ? "ui/dot" : dot == Dot::GROWTH ? "ui/dot_growth" : "ui/dot_news";
}
