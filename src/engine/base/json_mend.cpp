// Saves in which a byte is wrong.
#include <nlohmann/json.hpp>
#include <numeric>

#include "engine/base/json_parse.h"
#include "engine/base/json_values.h"

namespace {
bool IsOneByteOff(const std::string& one, const std::string& other) {
  return one.size() == other.size() &&
         std::inner_product(one.begin(), one.end(), other.begin(), 0, std::plus(), std::not_equal_to()) == 1;
}

// `problem` begins with the place of what could not be read: "acquiredHeroes.z5.lefel is not a member here". A wrong
// name may hold a dot or a space itself.
void Fill(Json& now, const Json& older, std::string_view problem) {
  const auto restAfter = [&](const std::string& step) {
    const bool isHere = problem.starts_with(step) && problem.size() > step.size();
    return isHere && (problem[step.size()] == '.' || problem[step.size()] == ' ') ? problem.substr(step.size()) : "";
  };
  if (now.is_array() && older.is_array()) {
    for (std::size_t i = 0; i < std::min(now.size(), older.size()); ++i)
      if (const std::string_view rest = restAfter(std::to_string(i)); !rest.empty())
        rest[0] == '.' ? Fill(now[i], older[i], rest.substr(1)) : void(now[i] = older[i]);
  } else if (now.is_object() && older.is_object()) {
    const Json found = now;
    for (const auto& [name, unread] : found.items()) {
      const std::string_view rest = restAfter(name);
      if (rest.starts_with('.') && older.contains(name)) Fill(now[name], older[name], rest.substr(1));
      if (!rest.starts_with(' ')) continue;
      now.erase(name);
      for (const auto& [member, value] : older.items())
        if (!now.contains(member)) now[member] = IsOneByteOff(member, name) ? unread : value;
    }
  }
}

bool IsJson(const std::string& text) { return !ParseJsonOrDiscard(text).is_discarded(); }

bool IsEnd(char byte) { return std::string_view(",:{}[]").find(byte) != std::string_view::npos; }

// The smallest part around the problem without which all else can be read gives way to what nothing can read.
std::string WithMark(const std::string& text, std::size_t problem) {
  constexpr std::size_t kReach = 16;  // ends before and behind
  std::vector<std::size_t> ends;
  for (std::size_t at = problem; at > 0 && ends.size() < kReach; --at)
    if (IsEnd(text[at - 1])) ends.insert(ends.begin(), at - 1);
  for (std::size_t at = problem; at < text.size() && ends.size() < 2 * kReach; ++at)
    if (IsEnd(text[at])) ends.push_back(at);
  for (std::size_t parts = 1; parts < ends.size(); ++parts)
    for (std::size_t first = 0; first + parts < ends.size(); ++first)
      for (const char* mark : {"\"?\":[[]]", "[[]]"})
        if (std::string rest = text.substr(0, ends[first] + 1) + mark + text.substr(ends[first + parts]); IsJson(rest))
          return rest;
  return text;
}

std::string Mended(const std::string& text) {
  const std::size_t problem = JsonProblemAt(text);
  std::string tried;
  const auto isWholeWith = [&](std::size_t at, char byte) {
    tried = text;
    tried[at] = byte;
    return IsJson(tried);
  };
  if (isWholeWith(problem, 'x') || (problem > 0 && isWholeWith(problem - 1, 'x'))) {  // it is within a word
    const bool isName = text.compare(text.find('"', problem), 2, "\":") == 0;         // an older text may know it
    return isName ? tried : WithMark(text, problem);
  }
  std::size_t first = problem;  // a missing quote is noticed only at the next one
  for (int ends = 0; first > 0 && ends < 3; --first) ends += IsEnd(text[first - 1]);
  for (; first <= problem; ++first)
    for (const char byte : std::string_view("\",:{}[]"))
      if (isWholeWith(first, byte)) return tried;
  return WithMark(text, problem);
}
}  // namespace

Json ParseSave(const std::string& text, const std::string& source, std::vector<std::string>* problems) {
  Json whole = ParseJsonOrDiscard(text);
  if (!whole.is_discarded()) return whole;
  if (problems) problems->push_back("byte " + std::to_string(JsonProblemAt(text)) + " is wrong");
  return ParseJson(text.empty() ? text : Mended(text), source);
}

std::string FillGaps(const std::string& text, const std::string& older, const std::vector<std::string>& problems) {
  Json now = ParseSave(text, "a save");
  const Json before = ParseJsonOrDiscard(older);
  for (const std::string& problem : problems) Fill(now, before, std::string_view(problem).substr(0, problem.find(' ')));
  return now.dump(-1, ' ', false, Json::error_handler_t::replace);
}
