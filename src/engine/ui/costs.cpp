#include "engine/ui/costs.h"

#include <algorithm>

#include "engine/objects/model.h"
#include "engine/ui/touchable.h"

COMPONENT(Costs)

void Costs::Mark(Object& marked, bool isSo) {
  Costs* costs = marked.Find<Costs>();
  if (!costs && isSo) costs = &marked.Add<Costs>();
  if (costs) costs->Enable(isSo);
}

bool Costs::AreOn(const Touchable& button, bool inMoney) {
  return std::ranges::any_of(button.object.FindBelow<Costs>(), [&](const Costs* mark) {
    return mark->Enabled() && mark->areMoney >= inMoney && TouchableOn(&mark->object) == &button;
  });
}
