#include "engine/ui/box.h"

#include <algorithm>

#include "engine/objects/engine_access.h"

Box Box::Scaled(Vec2 factors) const {
  const Vec2 a = low * factors, b = high * factors;
  return {{std::min(a.x, b.x), std::min(a.y, b.y)}, {std::max(a.x, b.x), std::max(a.y, b.y)}};
}

Box Box::With(const Box& other) const {
  return {{std::min(low.x, other.low.x), std::min(low.y, other.low.y)},
          {std::max(high.x, other.high.x), std::max(high.y, other.high.y)}};
}

namespace {
// On a sign that lies on something's corner, as a dot on a tab: when it comes or goes, the rest keeps its place.
class TakesNoRoom : public Component {
public:
  FIELDS()
};
COMPONENT(TakesNoRoom)

// Layouts ask this of all they hold in every frame: a cast would take ten times as long.
bool TakesRoom(const Object& object) {
  return std::ranges::none_of(EngineAccess::Components(object), [](const auto& component) {
    const Component* const any = component.get();
    return any && &typeid(*any) == &typeid(TakesNoRoom);
  });
}
}  // namespace

Box BoxOf(const Object& object, const Visual* without) {
  std::optional<Box> all;
  const auto add = [&](const Box& box) { all = all ? all->With(box) : box; };
  for (const auto& component : EngineAccess::Components(object))
    if (component && EngineAccess::IsWanted(*component) && EngineAccess::Kinds(*component) & IS_VISUAL) {
      const auto& visual = static_cast<const Visual&>(*component);
      if (&visual == without) continue;
      const Vec2 size = visual.Size();  // first: a layout looks at its children then
      add(Box::Around(visual.Middle(), size));
    }
  if (!all)
    for (const auto& child : EngineAccess::Children(object))
      if (EngineAccess::IsWanted(*child) && TakesRoom(*child)) add(BoxOf(*child).Moved(child->position));
  return all ? all->Scaled(object.scale) : Box{};
}
