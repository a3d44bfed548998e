#include "core/named_numbers.h"

#include "engine/base/number_marks.h"

namespace {
// The English texts are written for many: "for {duration} seconds".
void MakeSingular(std::string& text, std::size_t afterNumber) {
  for (const std::string_view unit : {" seconds", " turns", " rounds", " times"})
    if (text.compare(afterNumber, unit.size(), unit) == 0) text.erase(afterNumber + unit.size() - 1, 1);
}
}  // namespace

std::set<std::string> NumbersNamedIn(std::string_view text) {
  std::set<std::string> names;
  for (std::size_t open = text.find('{'); open != text.npos; open = text.find('{', open + 1)) {
    std::string_view name = text.substr(open + 1, text.find_first_of("|}", open) - open - 1);
    if (name.ends_with('%')) name.remove_suffix(1);
    names.emplace(name);
  }
  return names;
}

void NamedNumbers::One(std::string_view name, void* at, const FieldType& type) {
  if (&type == &fieldTypeOf<float>) Add(std::string(name), *static_cast<float*>(at));
  if (&type == &fieldTypeOf<int>) Add(std::string(name), float(*static_cast<int*>(at)));
  if (&type != &fieldTypeOf<std::vector<float>>) return;
  const auto& byLevel = *static_cast<std::vector<float>*>(at);
  if (level <= int(byLevel.size())) Add(std::string(name), byLevel.at(std::size_t(level - 1)));
}

std::string NamedNumbers::PutInto(std::string text, ColorText ofRates) const {
  for (std::size_t open = text.find('{'); open != std::string::npos; open = text.find('{', open + 1)) {
    const std::size_t close = text.find('}', open);
    if (close == std::string::npos) break;
    std::string name = text.substr(open + 1, close - open - 1);
    const std::size_t forms = name.find('|');
    if (const float* number = forms == name.npos ? nullptr : known.Find(name.substr(0, forms))) {
      text.replace(open, close + 1 - open, FittingForm(std::string_view(name).substr(forms + 1), *number));
      continue;
    }
    const bool isRate = name.ends_with('%');
    if (isRate) name.pop_back();
    const float* number = known.Find(name);
    if (!number) continue;
    if (*number == 1 && !isRate) MakeSingular(text, close + 1);
    const std::string shown = isRate ? ToStringRate(*number, ofRates) : FormatValue(*number).ForPlayers().Text("");
    std::string before = text.substr(0, open);
    FitArticle(before, shown);
    text.replace(0, close + 1, before + shown);
    open = before.size();
  }
  return text;
}
