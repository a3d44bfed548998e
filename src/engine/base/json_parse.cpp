/*
 * Builds a Json tree from the parser's events. Each array or object that begins gets an entry on
 * the stack `open`, which collects its values; when it ends, it becomes a value of the entry
 * below, or `whole` if there is none. An event that returns false stops the parse. ParseJson then
 * throws with source and line, ParseJsonOrDiscard returns a discarded value.
 */
#include "engine/base/json_parse.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <unordered_map>

namespace {
// The library's own builder searches an object for each new member, and copies all earlier ones when it grows.
class JsonBuilder final : public nlohmann::json_sax<Json> {
public:
  Json whole;
  std::string problem;
  std::size_t problemAt = 0;  // byte

  bool null() override { return Add(nullptr); }
  bool boolean(bool value) override { return Add(value); }
  bool number_integer(number_integer_t value) override { return Add(value); }
  bool number_unsigned(number_unsigned_t value) override { return Add(value); }
  bool number_float(number_float_t value, const string_t&) override { return Add(value); }
  bool string(string_t& value) override { return Add(std::move(value)); }
  bool binary(binary_t&) override { return false; }

  bool start_array(std::size_t) override { return Begin(); }
  bool end_array() override { return Add(End().values); }
  bool start_object(std::size_t) override { return Begin(); }
  bool key(string_t& name) override {
    // The member's value is added only after this, at the same index in `values`; ObjectOf relies
    // on that pairing.
    open.back().names.push_back(std::move(name));
    return true;
  }
  // End() takes the entry off the stack before Add runs, so the finished object lands in its
  // parent and not in itself.
  bool end_object() override { return Add(ObjectOf(End())); }

  bool parse_error(std::size_t byte, const std::string&, const Json::exception& error) override {
    problem = error.what();
    problemAt = byte;
    return false;
  }

private:
  struct Unfinished {
    std::vector<std::string> names;  // of an object's values
    Json::array_t values;
  };
  std::vector<Unfinished> open;

  bool Begin() {
    open.emplace_back();
    if (open.size() > kDeepestJson) problem = "it is nested too deeply";
    return problem.empty();
  }
  Unfinished End() {
    Unfinished last = std::move(open.back());
    open.pop_back();
    return last;
  }
  bool Add(Json value) {
    (open.empty() ? whole : open.back().values.emplace_back()) = std::move(value);
    return true;
  }

  // Of two members with one name, the first gives the place and the last the value.
  static Json::object_t ObjectOf(Unfinished parts) {
    constexpr std::size_t kFew = 32;  // a search is quicker than a table
    const std::size_t count = parts.names.size();
    Json::object_t members;
    // `known` points into members, so the list must not move while it fills. count is the most it
    // can hold, duplicates included.
    members.reserve(count);
    std::unordered_map<std::string_view, Json*> known;
    for (std::size_t i = 0; i < count; ++i) {
      const std::string& name = parts.names[i];
      // Both ways find an earlier member of that name or make a new one: {"a":1,"b":2,"a":3} gives
      // a 3, then b 2. In the table, null means not seen yet.
      Json* place = count <= kFew ? &members[name] : known[name];
      if (!place) place = known[name] = &members.emplace_back(name, nullptr).second;
      *place = std::move(parts.values[i]);
    }
    return members;
  }
};
}  // namespace

Json ParseJson(const std::string& text, const std::string& source) {
  JsonBuilder builder;
  // The last argument lets the text hold comments; ParseJsonOrDiscard leaves it out and so refuses
  // them.
  if (Json::sax_parse(text, &builder, Json::input_format_t::json, true, true)) return std::move(builder.whole);
  // The parser's byte count may lie behind the end of a text that breaks off, hence the min.
  const auto end = text.begin() + std::ptrdiff_t(std::min(builder.problemAt, text.size()));
  const auto line = 1 + std::count(text.begin(), end, '\n');
  throw std::runtime_error(source + ":" + std::to_string(line) + ": " + builder.problem);
}

Json ParseJsonOrDiscard(const std::string& text) {
  JsonBuilder builder;
  return Json::sax_parse(text, &builder) ? std::move(builder.whole) : Json(Json::value_t::discarded);
}
