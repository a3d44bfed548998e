// Panels and lists that take no more room than what they hold.
#include <algorithm>

#include "engine/engine.h"

namespace {
// Looks at what it holds whenever it is asked for its size, as layouts do: all stands right in the first picture.
class SizedByContent : public Visual {
public:
  SizedByContent() { catchesTaps = false; }
  void Draw(Pen&, const Place&) override {}
  Vec2 Size() const override { return const_cast<SizedByContent&>(*this).Fit(); }
  void OnEnable() override { Fit(); }
  void OnLateFrame() override { Fit(); }

protected:
  virtual Vec2 Fit() = 0;  // tells the size
};

// On a panel's picture, which is as high as its child "content" needs. The child "head" stands on its upper edge.
//   content/cells/sized_panel.json
class SizedPanel : public SizedByContent {
public:
  float above = 0, below = 0;  // room around the content
  float least = 0;             // height
  FIELDS_OF(SizedByContent, above, below, least)

private:
  Ref<Object> head, content;

  Vec2 Fit() override {
    if (!content)
      for (Object* child : object.Children()) {
        if (child->name == "head") head = child;
        if (child->name == "content") content = child;
      }
    Vec2& size = object.Get<Image>().size;
    if (!content) return size;
    const Box box = BoxOf(*content);
    size.y = std::max(least, above + box.Size().y + below);
    content->position.y = size.y / 2 - above - box.high.y;
    if (head) head->position.y = size.y / 2;
    return size;
  }
};
COMPONENT(SizedPanel)

// On a clear Area around a list that scrolls down: both are as high as the list's rows, up to `most`.
class FittedList : public SizedByContent {
public:
  float most = 600;
  FIELDS_OF(SizedByContent, most)

private:
  Ref<Object> list;

  Vec2 Fit() override {
    if (!list) list = object.Children().at(0);
    const float height = std::min(most, list->Get<Layout>().Size().y);
    Vec2& size = object.Get<Area>().size;
    size.y = list->Get<Scroll>().size.y = height;
    return size;
  }
};
COMPONENT(FittedList)

// On a picture around a row: as wide as that, up to `most`. Then a row that scrolls moves inside.
class FittedRow : public SizedByContent {
public:
  float most = 1000;
  FIELDS_OF(SizedByContent, most)

private:
  Ref<Object> row;

  Vec2 Fit() override {
    if (!row) row = object.Children().at(0);
    const float width = std::min(most, row->Get<Layout>().Size().x);
    if (Scroll* window = row->Find<Scroll>()) window->size.x = width;
    Vec2& size = object.Get<Image>().size;
    size.x = width;
    return size;
  }
};
COMPONENT(FittedRow)

// On a clear Area around something that shows one thing after another: as high as the tallest so far, so that buttons
// below it stay under the finger.
class RoomForTallest : public SizedByContent {
  Vec2 Fit() override {
    Object& shown = *object.Children().at(0);
    const Box box = BoxOf(shown);
    Vec2& size = object.Get<Area>().size;
    size.y = std::max(size.y, box.Size().y);
    shown.position.y = size.y / 2 - box.high.y;
    return size;
  }
};
COMPONENT(RoomForTallest)
}  // namespace
