// Panels and lists that take no more room than what they hold.
#include <algorithm>

#include "engine/engine.h"

namespace {
// On a panel's picture, which is as high as its child "content" needs. The child "head" stands on its upper edge.
//   content/cells/sized_panel.json
class SizedPanel : public Component {
public:
  float above = 0, below = 0;  // room around the content
  float least = 0;             // height
  FIELDS(above, below, least)

  void OnEnable() override { Fit(); }
  void OnLateFrame() override { Fit(); }

private:
  Ref<Object> head, content;

  void Fit() {
    if (!content)
      for (Object* child : object.Children()) {
        if (child->name == "head") head = child;
        if (child->name == "content") content = child;
      }
    if (!content) return;
    const Box box = BoxOf(*content);
    const float height = std::max(least, above + box.Size().y + below);
    object.Get<Image>().size.y = height;
    content->position.y = height / 2 - above - box.high.y;
    if (head) head->position.y = height / 2;
  }
};
COMPONENT(SizedPanel)

// On a clear Area around a list that scrolls down: both are as high as the list's rows, up to `most`.
class FittedList : public Component {
public:
  float most = 600;
  FIELDS(most)

  void OnEnable() override { Fit(); }
  void OnLateFrame() override { Fit(); }

private:
  Ref<Object> list;

  void Fit() {
    if (!list) list = object.Children().at(0);
    const float height = std::min(most, list->Get<Layout>().Size().y);
    object.Get<Area>().size.y = list->Get<Scroll>().size.y = height;
  }
};
COMPONENT(FittedList)
}  // namespace
