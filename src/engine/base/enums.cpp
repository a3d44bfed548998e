/*
 * Joins the names of an enumeration to their numbers at run time. The constructor splits the
 * list's text into names and runs the same list as EnumValue declarations, which append their
 * numbers to the vector that `declared` points at. Both come in list order, so position pairs
 * them, and the lookups scan the pairs.
 */
#include "engine/base/enums.h"

#include <stdexcept>

namespace {
std::vector<int>* declared = nullptr;  // the values of the enumeration that is being read

// "A, B = (1 << 2), C" gives the names A, B, C; commas inside brackets belong to a value.
std::vector<std::string> SplitNames(const char* list) {
  std::vector<std::string> names(1);
  int depth = 0;
  bool inName = true;
  for (const char* c = list; *c; ++c) {
    if (*c == '(') ++depth;
    if (*c == ')') --depth;
    if (*c == '=') inName = false;
    if (*c == ',' && depth == 0) {
      names.emplace_back();
      inName = true;
    } else if (inName && *c != ' ') {
      names.back() += *c;
    }
  }
  if (names.back().empty()) names.pop_back();  // a comma after the last one
  return names;
}
}  // namespace

// R, SR, SSR = 7 gives 0, 1, 7. `declared` must point at a vector here.
EnumValue::EnumValue() : EnumValue(declared->empty() ? 0 : declared->back() + 1) {}
EnumValue::EnumValue(int explicitValue) : value(explicitValue) { declared->push_back(value); }

EnumNames::EnumNames(const char* typeName, const char* list, void (*declareValues)()) : type(typeName) {
  std::vector<int> values;
  std::vector<int>* outer = std::exchange(declared, &values);
  declareValues();
  declared = outer;
  // all.size() is the index of the pair being added; at() throws if a name has no value.
  for (const std::string& name : SplitNames(list)) all.emplace_back(values.at(all.size()), name);
}

const std::string& EnumNames::Name(int value) const {
  // Of two names with one number, the first in the list is returned.
  for (const auto& [known, name] : all)
    if (known == value) return name;
  throw std::runtime_error(type + " has no value " + std::to_string(value));
}

int EnumNames::Value(std::string_view name) const {
  for (const auto& [value, known] : all)
    if (known == name) return value;
  throw std::runtime_error(type + " has no " + std::string(name));
}

bool EnumNames::Has(int value) const {
  for (const auto& known : all)
    if (known.first == value) return true;
  return false;
}
