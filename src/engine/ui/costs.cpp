#include "engine/ui/costs.h"

#include <algorithm>

#include "engine/objects/model.h"
#include "engine/ui/touchable.h"

COMPONENT(Costs)

namespace {
template <class Fits>
bool IsAnyOn(const Touchable& button, const Fits& fits) {
  return std::ranges::any_of(button.object.FindBelow<Costs>(), [&](const Costs* mark) {
    return mark->Enabled() && fits(*mark) && TouchableOn(&mark->object) == &button;
  });
}
}  // namespace

void Costs::Mark(Object& marked, bool isSo) {
  Costs* costs = marked.Find<Costs>();
  if (!costs && isSo) costs = &marked.Add<Costs>();
  if (costs) costs->Enable(isSo);
}

bool Costs::AreOn(const Touchable& button, bool inMoney) {
  return IsAnyOn(button, [=](const Costs& mark) { return mark.areMoney >= inMoney; });
}

bool Costs::HaveChanged(const Touchable& button, double since) {
  return IsAnyOn(button, [=](const Costs& mark) { return mark.changed >= since; });
}
