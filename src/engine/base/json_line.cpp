// The parser forgets lines, so the line of a wrong value is searched only when there is something to report.
#include <nlohmann/json.hpp>

#include "engine/base/json_place.h"

namespace {
// Walks over a text and counts the lines it has passed.
struct CountingIterator {
  using iterator_category [[maybe_unused]] = std::input_iterator_tag;
  using value_type [[maybe_unused]] = char;
  using difference_type [[maybe_unused]] = std::ptrdiff_t;
  using pointer [[maybe_unused]] = const char*;
  using reference [[maybe_unused]] = const char&;

  const char* at;
  int* line;

  const char& operator*() const { return *at; }
  CountingIterator& operator++() {
    if (*at == '\n') ++*line;
    ++at;
    return *this;
  }
  bool operator==(const CountingIterator& other) const { return at == other.at; }
  bool operator!=(const CountingIterator& other) const { return at != other.at; }
};

// Follows the parser with the place it is at, and stops it at the wanted one.
class PlaceFinder : public nlohmann::json_sax<Json> {
public:
  explicit PlaceFinder(const std::vector<std::string>& wantedPlace) : wanted(wantedPlace) {}
  int line = 1, found = 0;

  bool null() override { return Value(); }
  bool boolean(bool) override { return Value(); }
  bool number_integer(number_integer_t) override { return Value(); }
  bool number_unsigned(number_unsigned_t) override { return Value(); }
  bool number_float(number_float_t, const string_t&) override { return Value(); }
  bool string(string_t&) override { return Value(); }
  bool binary(binary_t&) override { return Value(); }
  bool start_object(std::size_t) override { return Open(kNames); }
  bool end_object() override { return Close(); }
  bool start_array(std::size_t) override { return Open(0); }
  bool end_array() override { return Close(); }
  bool key(string_t& name) override {
    place.back() = name;
    return Check();
  }
  bool parse_error(std::size_t, const std::string&, const nlohmann::detail::exception&) override { return false; }

private:
  static constexpr int kNames = -1;
  const std::vector<std::string>& wanted;
  std::vector<std::string> place;
  std::vector<int> indexes;  // of each open list; kNames for an object

  bool Check() {
    if (!found && place == wanted) found = line;
    return !found;
  }
  bool Open(int firstIndex) {
    const bool goOn = Check();
    indexes.push_back(firstIndex);
    place.push_back(firstIndex == kNames ? "" : "0");
    return goOn;
  }
  bool Close() {
    indexes.pop_back();
    place.pop_back();
    return Advance();
  }
  bool Value() {
    Check();
    return Advance();
  }
  bool Advance() {
    if (!indexes.empty() && indexes.back() != kNames) place.back() = std::to_string(++indexes.back());
    return !found;
  }
};
}  // namespace

int LineOf(const std::string& text, const std::vector<std::string>& place) {
  PlaceFinder finder(place);
  const char* start = text.data();
  Json::sax_parse(CountingIterator{start, &finder.line}, CountingIterator{start + text.size(), &finder.line}, &finder,
                  nlohmann::detail::input_format_t::json, true, true);
  return finder.found;
}
