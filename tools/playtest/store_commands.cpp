// Commands that look into the player's store. Values are named KEY or KEY/member/0.
#include <charconv>
#include <cmath>
#include <cstdio>

#include "commands.h"
#include "engine/base/json_values.h"
#include "playthrough.h"

namespace {
std::string AsText(const StoreValue& value) {
  if (const std::string* text = std::get_if<std::string>(&value)) return *text;
  return std::holds_alternative<int>(value) ? ToText(std::get<int>(value)) : ToText(std::get<float>(value));
}

// Without a slash the whole value comes back as text. With one, the rest goes to JsonAt with its
// slash: BAG/items/0 looks up BAG and asks for /items/0. Nothing comes back when the key is
// missing.
std::optional<std::string> ValueAt(const Playthrough& play, const std::string& place) {
  const std::size_t slash = std::min(place.find('/'), place.size());
  const StoreMap values = play.Stored();
  const auto found = values.find(place.substr(0, slash));
  if (found == values.end()) return {};
  const std::string text = AsText(found->second);
  return slash == place.size() ? text : JsonAt(text, place.substr(slash));
}

std::string MustHave(const Playthrough& play, const std::string& place, const std::string& expected) {
  const auto value = ValueAt(play, place);
  if (!value) throw Unmet(expected, "nothing stored there");
  return *value;
}

template <class T>
std::optional<T> WholeAs(const std::string& text) {  // nothing when the text is no such number
  T number{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The whole text must have been read: as an int, 12 fits, but 1.5, 12a and an empty text don't,
  // nor does a number too big for T.
  return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

std::string Short(double number) {
  char text[40];
  // Fifteen digits hide the rounding of doubles: 0.1 + 0.2 is shown as 0.3.
  std::snprintf(text, sizeof text, "%.15g", number);
  return text;
}

double NumberAt(const Playthrough& play, const std::string& place, const std::string& expected) {
  const std::string value = MustHave(play, place, expected);
  const auto number = WholeAs<double>(value);
  if (!number) throw Unmet(expected, value + ", which is no number");
  return *number;
}

// Of two members with one name the later one counts.
void AddMember(StoreValue& record, const std::string& name, const std::string& json) {
  const std::string* saved = std::get_if<std::string>(&record);
  const bool hasMembers = saved && saved->find(':') != saved->npos;
  // Adds before the last brace: {"a":1} and b with 2 become {"a":1,"b":2}. A number, or a text
  // without a colon, is replaced by a new record. The name goes in as it stands, so a second slash
  // makes no deeper record.
  record = (hasMembers ? saved->substr(0, saved->rfind('}')) + ",\"" : "{\"") + name + "\":" + json + "}";
}
}  // namespace

void Save(Playthrough& play, Words& words) {
  if (play.HasStarted()) throw WrongScript("comes before start");
  const std::string key = words.Next("a key");
  // Asked before Rest, which takes the quotes away. They matter for the type: 5 is stored as an
  // int, 5.5 as a float, "5" as a text.
  const bool isText = words.NextIsQuoted();
  const std::string value = words.Rest("a value");
  // With a slash the value becomes a member of that record, and later lines can add more.
  // Otherwise int is tried before float, so 3000000000, too big for an int, becomes a float.
  if (const std::size_t slash = key.find('/'); slash != key.npos)
    AddMember(play.saves[key.substr(0, slash)], key.substr(slash + 1), value);
  else if (const auto whole = WholeAs<int>(value); whole && !isText)
    play.saves[key] = *whole;
  else if (const auto number = WholeAs<float>(value); number && !isText)
    play.saves[key] = *number;
  else
    play.saves[key] = isText ? value : play.TextOrFile(value);
}

void ExpectSave(Playthrough& play, Words& words) {
  const std::string place = words.Next("a key");
  const bool isMore = words.Take(">"), isLess = !isMore && words.Take("<");
  if (isMore || isLess) {
    const double bound = words.Number("a number");
    const std::string expected = place + (isMore ? " > " : " < ") + Short(bound);
    const double value = NumberAt(play, place, expected);
    // Both bounds are strict: a value equal to the bound fails.
    if (isMore ? value <= bound : value >= bound) throw Unmet(expected, Short(value));
    return;
  }
  const std::string wanted = words.Rest("a value"), expected = place + " " + wanted;
  const std::string value = MustHave(play, place, expected);
  // A text inside a record may be written with its quotes or without.
  if (!IsSameJson(value, wanted) && value != ToText(wanted)) throw Unmet(expected, value);
}

void ExpectNoSave(Playthrough& play, Words& words) {
  const std::string place = words.Next("a key");
  if (const auto value = ValueAt(play, place)) throw Unmet("nothing stored as " + place, *value);
}

void ExpectCount(Playthrough& play, Words& words) {
  const std::string prefix = words.Next("the beginning of keys");
  const double wanted = words.Number("a number");
  std::size_t count = 0;
  std::string keys;
  // A colon leads in the first key and a comma the others, so the message reads 2: GOLD,
  // GOLD_SPENT, or just 0.
  for (const auto& [key, value] : play.Stored())
    if (key.starts_with(prefix)) keys += (count++ ? ", " : ": ") + key;
  if (double(count) != wanted)
    throw Unmet(Short(wanted) + " keys that begin with " + prefix, std::to_string(count) + keys);
}

void Note(Playthrough& play, Words& words) {
  const std::string place = words.Next("a key");
  // Kept as text; a second note of the same place replaces the first.
  play.notes[place] = MustHave(play, place, place);
}

void ExpectChanged(Playthrough& play, Words& words) {
  const std::string place = words.Next("a key");
  const auto noted = play.notes.find(place);
  if (noted == play.notes.end()) throw WrongScript("needs an earlier: note " + place);
  if (words.AtEnd()) {
    // Compared as text, so another spelling of the same number counts as a change too.
    if (MustHave(play, place, place) == noted->second)
      throw Unmet("another value of " + place, noted->second + " still");
    return;
  }
  const double change = words.Number("a change such as +100");
  const double before = WholeAs<double>(noted->second).value_or(NAN);
  const std::string expected = place + " " + Short(before + change);
  const double value = NumberAt(play, place, expected);
  // Allows a millionth of the value, and at least 0.000001, as floats lose digits: at 2000000,
  // being off by 1 passes. From a noted 100, a change of +100 wants 200.
  if (std::abs(value - before - change) > 1e-6 * std::max(1., std::abs(value)))
    throw Unmet(expected + " (" + noted->second + " and " + Short(change) + ")", Short(value));
}

void PrintSave(Playthrough& play, Words& words) {
  const std::string place = words.Next("a key");
  // A missing place prints the word "nothing" and doesn't fail the script.
  std::printf("  %s = %s\n", place.c_str(), ValueAt(play, place).value_or("nothing").c_str());
}
