#include "engine/ui/cells.h"

#include "engine/objects/engine_access.h"
#include "engine/objects/model.h"

COMPONENT(Cells)

Object& Cells::CellAt(int index) {
  const auto& cells = EngineAccess::Children(object);
  while (int(cells.size()) <= index) Object::Instantiate(file, &object);
  Object& cell = *cells.at(std::size_t(index));
  cell.Show();
  return cell;
}

void Cells::HideFrom(int index) {
  const std::vector<Object*> cells = object.Children();
  for (std::size_t i = std::size_t(index); i < cells.size(); ++i) cells[i]->Hide();
}

int Cells::Count() const {
  int count = 0;
  for (const auto& cell : EngineAccess::Children(object)) count += EngineAccess::IsWanted(*cell);
  return count;
}
