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
constexpr int kMostAlike = 4;  // of one name, side by side, without a text to read: the rest is only counted

std::string PlainText(const Text& text) {
  if (text.isPlain) return text.text;
  std::string plain;
  for (const TextPiece& piece : ReadMarkup(text.text)) plain += piece.text;
  return plain;
}

class TreeWriter {
public:
  TreeWriter();
  void Write(const Object& object, int depth);
  void WriteAll(const std::vector<std::unique_ptr<Object>>& siblings, int depth);
  std::string Take() const {
    if (lines <= kMostLines) return tree;
    return tree + "  ... and " + std::to_string(lines - kMostLines) + " more lines\n";
  }

private:
  DrawList list;
  std::map<const Object*, std::string> places;  // of all that has a picture
  std::map<const Object*, std::string> unseen;  // whole branches of which nothing can be seen, and why
  std::string tree;
  int lines = 0;

  void AddLine(int depth, const std::string& line) {
    if (++lines <= kMostLines) tree += std::string(std::size_t(2 * depth), ' ') + line + "\n";
  }
};

TreeWriter::TreeWriter() {
  list.Collect();
  for (const DrawItem& item : list.Items()) {
    const std::string why = WhyUnseen(list, item);
    const PixelBox box = VisibleBox(list, item);
    const Vec2 middle = (box.low + box.high) * .5f;
    const std::string place = std::to_string(std::lround(middle.x)) + " " + std::to_string(std::lround(middle.y));
    places.emplace(&item.visual->object, "  " + (why.empty() ? place : why));
    for (const Object* object = &item.visual->object; object; object = object->Parent())
      if (why.empty())
        unseen[object] = "";
      else
        unseen.emplace(object, why);
  }
}

std::string TextOn(const Object& object) {
  const Text* text = object.Find<Text>();
  if (!text || !text->Enabled()) return "";
  std::string shown = PlainText(*text);
  if (shown.size() > kMostText) shown = shown.substr(0, kMostText) + "...";
  std::replace(shown.begin(), shown.end(), '\n', ' ');
  return " \"" + shown + "\"";
}

void TreeWriter::Write(const Object& object, int depth) {
  // Objects that only hold one other stand on its line: "menu/panel".
  const Object* shown = &object;
  std::string name;
  while (true) {
    const int number = NumberAmongSiblings(*shown);
    name += shown->name + (number > 1 ? "#" + std::to_string(number) : "");
    const auto& children = EngineAccess::Children(*shown);
    if (places.contains(shown) || children.size() != 1 || !children.front()->Shown()) break;
    shown = children.front().get();
    name += "/";
  }
  if (!unseen[&object].empty()) return AddLine(depth, name + "  " + unseen[&object]);
  AddLine(depth, name + TextOn(*shown) + places[shown]);
  WriteAll(EngineAccess::Children(*shown), depth + 1);
}

void TreeWriter::WriteAll(const std::vector<std::unique_ptr<Object>>& siblings, int depth) {
  std::map<std::string, int> alike;
  for (const auto& object : siblings) {
    const auto found = unseen.find(object.get());
    if (found == unseen.end()) continue;  // hidden, or without any picture
    const bool hasNews = found->second.empty() && !TextsOf(*object).empty();
    if (!hasNews && ++alike[object->name] > kMostAlike) continue;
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
