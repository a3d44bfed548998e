// What shows, as a tree for people who read why a playthrough failed.
#include <algorithm>
#include <map>

#include "engine/draw/view.h"
#include "engine/objects/engine_access.h"
#include "engine/objects/frame.h"
#include "engine/paint/text_markup.h"
#include "engine/play/sight.h"
#include "engine/play/widget_path.h"
#include "engine/ui/text.h"

namespace {
constexpr int kMostLines = 80;  // beyond these nobody reads
constexpr std::size_t kMostText = 60;
constexpr int kMostAlike = 4;  // of one name, textless, side by side: the rest is only counted

std::string PlainText(const Text& text) {
  if (text.isPlain) return text.text;
  std::string plain;
  for (const TextPiece& piece : ReadMarkup(text.text)) plain += piece.text;
  return plain;
}

class TreeWriter {
public:
  TreeWriter() {
    list.Collect();
    for (const DrawItem& item : list.Items()) items.emplace(&item.visual->object, &item);
  }
  void Write(const Object& object, int depth);
  void WriteAll(const std::vector<std::unique_ptr<Object>>& siblings, int depth);
  std::string Take() const {
    if (lines <= kMostLines) return tree;
    return tree + "  ... and " + std::to_string(lines - kMostLines) + " more lines\n";
  }

private:
  DrawList list;
  std::map<const Object*, const DrawItem*> items;  // the first picture of each
  std::string tree;
  int lines = 0;

  std::string PlaceOf(const Object& object) const;
  void AddLine(int depth, const std::string& line) {
    if (++lines <= kMostLines) tree += std::string(std::size_t(2 * depth), ' ') + line + "\n";
  }
};

std::string TextOn(const Object& object) {
  const Text* text = object.Find<Text>();
  if (!text || !text->Enabled()) return "";
  std::string shown = PlainText(*text);
  if (shown.size() > kMostText) shown = shown.substr(0, kMostText) + "...";
  std::replace(shown.begin(), shown.end(), '\n', ' ');
  return " \"" + shown + "\"";
}

std::string TreeWriter::PlaceOf(const Object& object) const {
  const auto found = items.find(&object);
  if (found == items.end()) return "";
  const DrawItem& item = *found->second;
  const Vec2 at = item.place.Moved(item.visual->Middle()).at;
  std::string place = "  " + std::to_string(std::lround(at.x)) + " " + std::to_string(std::lround(at.y));
  if (item.place.tint.a <= 0 && item.visual->tint.a > 0) return place + " faded out";
  if (!PixelBox{{0, 0}, View::pixels}.Holds(at)) place += " off the screen";
  return place;
}

void TreeWriter::Write(const Object& object, int depth) {
  // Objects that only hold one other stand on its line: "menu/panel".
  const Object* shown = &object;
  std::string name;
  while (true) {
    const int number = NumberAmongSiblings(*shown);
    name += shown->name + (number > 1 ? "#" + std::to_string(number) : "");
    const auto& children = EngineAccess::Children(*shown);
    if (items.contains(shown) || children.size() != 1 || !children.front()->Shown()) break;
    shown = children.front().get();
    name += "/";
  }
  AddLine(depth, name + TextOn(*shown) + PlaceOf(*shown));
  WriteAll(EngineAccess::Children(*shown), depth + 1);
}

void TreeWriter::WriteAll(const std::vector<std::unique_ptr<Object>>& siblings, int depth) {
  std::map<std::string, int> alike;
  for (const auto& object : siblings) {
    if (!object->Shown()) continue;
    if (TextsOf(*object).empty() && ++alike[object->name] > kMostAlike) continue;
    Write(*object, depth);
  }
  for (const auto& [name, count] : alike)
    if (count > kMostAlike) AddLine(depth, "... " + std::to_string(count - kMostAlike) + " more " + name);
}
}  // namespace

std::vector<std::string> TextsOf(const Object& object) {
  std::vector<std::string> texts;
  for (const Text* text : object.FindBelow<Text>())
    if (text->object.Shown() && text->Enabled() && !text->text.empty()) texts.push_back(PlainText(*text));
  return texts;
}

std::string DescribeScreen() {
  TreeWriter writer;
  writer.WriteAll(SceneRoots(), 1);
  return "scene " + SceneName() + "\n" + writer.Take();
}

std::string DescribeWidget(const Object& object) {
  TreeWriter writer;
  writer.Write(object, 0);
  return writer.Take();
}
