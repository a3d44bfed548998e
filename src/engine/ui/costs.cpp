#include "engine/ui/costs.h"

#include "engine/objects/model.h"

COMPONENT(Costs)

void Costs::Mark(Object& button, bool isSo) {
  Costs* costs = button.Find<Costs>();
  if (!costs && isSo) costs = &button.Add<Costs>();
  if (costs) costs->Enable(isSo);
}
