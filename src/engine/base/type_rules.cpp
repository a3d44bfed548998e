#include "engine/base/type_rules.h"

#include <algorithm>
#include <charconv>
#include <nlohmann/json.hpp>

#include "engine/base/json_place.h"
#include "engine/base/number_text.h"

std::string_view FieldVisitor::NextName(const char*& list) {
  const std::string_view rest = list;
  const std::size_t start = rest.find_first_not_of(" ,");
  if (rest.substr(start).starts_with("AS(")) {  // AS(member, "stored name")
    const std::size_t open = rest.find('"', start), close = rest.find('"', open + 1);
    list += rest.find(')', close) + 1;
    return rest.substr(open + 1, close - open - 1);
  }
  const std::size_t end = std::min(rest.find(',', start), rest.size());
  list += end;
  return rest.substr(start, end - start);
}

// ---- lists and maps
namespace {
const Json::object_t& Members(const Json& map) { return map.get_ref<const Json::object_t&>(); }
}  // namespace

std::size_t JsonCount(const Json& json) {
  if (!json.is_structured()) WrongJson("needs a list");
  constexpr std::size_t kMostKeys = 4096;  // an OrderedMap is searched for each new one
  if (json.is_object() && json.size() > kMostKeys) WrongJson("has too many members");
  return json.size();
}
const Json& JsonItem(const Json& json, std::size_t index) {
  return json.is_array() ? json[index] : (Members(json).begin() + std::ptrdiff_t(index))->second;
}
const std::string& JsonKey(const Json& json, std::size_t index) {
  if (!json.is_object()) WrongJson("needs { }");
  return (Members(json).begin() + std::ptrdiff_t(index))->first;
}
Json& JsonAppend(Json& list) {
  list.push_back(nullptr);
  return list.back();
}
Json& JsonMember(Json& map, const std::string& key) { return map[key]; }
void MakeJsonList(Json& node) { node = Json::array(); }
void MakeJsonMap(Json& node) { node = Json::object(); }
bool IsJsonNull(const Json& node) { return node.is_null(); }
bool IsJsonList(const Json& node) { return node.is_array(); }
const std::string* JsonText(const Json& node) { return node.get_ptr<const std::string*>(); }

// ---- plain values
void TypeRules<bool>::Read(const Json& from, bool& to) {
  if (!from.is_boolean()) WrongJson("needs true or false");
  to = from.get<bool>();
}
void TypeRules<bool>::Write(Json& to, const bool& from) { to = from; }

void TypeRules<std::int64_t>::Read(const Json& from, std::int64_t& to) {
  if (!from.is_number_integer()) WrongJson("needs a whole number");
  to = from.get<std::int64_t>();
}
void TypeRules<std::int64_t>::Write(Json& to, const std::int64_t& from) { to = from; }

void TypeRules<int>::Read(const Json& from, int& to) {
  std::int64_t value = 0;
  TypeRules<std::int64_t>::Read(from, value);
  if (value != int(value)) WrongJson("needs a smaller number");
  // No player counts so far. At the end of the type a damaged save's next sum would overflow.
  constexpr std::int64_t kMostInSave = 1'000'000'000;
  to = int(CurrentReading() == Reading::SAVE ? std::clamp(value, -kMostInSave, kMostInSave) : value);
}
void TypeRules<int>::Write(Json& to, const int& from) { to = from; }

void TypeRules<double>::Read(const Json& from, double& to) {
  if (!from.is_number()) WrongJson("needs a number");
  to = from.get<double>();
}
void TypeRules<double>::Write(Json& to, const double& from) { to = from; }

void TypeRules<float>::Read(const Json& from, float& to) {
  double value = 0;
  TypeRules<double>::Read(from, value);
  to = float(value);
}
void TypeRules<float>::Write(Json& to, const float& from) {  // 0.1f is written 0.1, not 0.10000000149011612
  char text[32];
  const char* end = std::to_chars(text, text + sizeof text, from).ptr;
  to = ReadNumber<double>({text, end}).value_or(double(from));
}

void TypeRules<std::string>::Read(const Json& from, std::string& to) {
  if (!from.is_string()) WrongJson("needs a text");
  to = from.get_ref<const std::string&>();
}
void TypeRules<std::string>::Write(Json& to, const std::string& from) { to = from; }

void TypeRules<Vec2>::Read(const Json& from, Vec2& to) {
  std::array<float, 2> pair{};
  if (from.is_number())
    pair = {from.get<float>(), from.get<float>()};
  else
    TypeRules<std::array<float, 2>>::Read(from, pair);
  to = {pair[0], pair[1]};
}
void TypeRules<Vec2>::Write(Json& to, const Vec2& from) {
  TypeRules<std::array<float, 2>>::Write(to, {from.x, from.y});
}

void ReadEnum(const Json& from, int& value, const EnumNames& names) {
  int read = 0;
  try {
    if (from.is_string())
      read = names.Value(from.get_ref<const std::string&>());
    else
      TypeRules<int>::Read(from, read);
  } catch (const JsonError&) {
    throw;
  } catch (const std::exception& error) {
    throw UnknownJsonValue("is wrong: " + std::string(error.what()));
  }
  if (!names.Has(read)) throw UnknownJsonValue("is wrong: " + names.Type() + " has no value " + std::to_string(read));
  value = read;
}
void WriteInt(Json& to, std::int64_t value) { to = value; }

int KeyRules<int>::Read(const std::string& text) {
  int value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size()) WrongJson("needs a whole number as its name");
  return value;
}

// ---- objects
void ReadObject(const Json& from, void* object, VisitFunction visit, BelongsToOthers skip) {
  if (!from.is_object()) WrongJson("needs { }");
  struct Reader : FieldVisitor {
    const Json::object_t& members;
    std::vector<bool> isKnown = std::vector<bool>(members.size());
    explicit Reader(const Json& from) : members(Members(from)) {}

    void One(std::string_view name, void* at, const FieldType& type) override {
      if (!type.read) return;
      const auto member = std::ranges::find(members, name, &Json::object_t::value_type::first);
      if (member == members.end()) return;
      isKnown[std::size_t(member - members.begin())] = true;
      if (member->second.is_null() && CurrentReading() != Reading::CONTENT)
        return;  // others write it for what they don't have
      JsonStep step(name);
      ReadPart([&] { type.read(member->second, at); });
    }
  } reader(from);
  visit(object, reader);
  if (CurrentReading() == Reading::ANSWER) return;
  for (std::size_t i = 0; const auto& [name, value] : reader.members)
    if (!reader.isKnown[i++] && !(skip && skip(name))) {
      JsonStep step(name);
      ReadPart([] { WrongJson("is not a member here"); });
    }
}

void WriteObject(Json& to, void* object, VisitFunction visit) {
  struct Counter : FieldVisitor {
    std::size_t members = 0;
    void One(std::string_view, void*, const FieldType& type) override { members += type.write != nullptr; }
  } counter;
  visit(object, counter);
  struct Writer : FieldVisitor {
    Json::object_t members;
    void One(std::string_view name, void* at, const FieldType& type) override {
      if (type.write) type.write(members.emplace_back(std::string(name), nullptr).second, at);
    }
  } writer;
  writer.members.reserve(counter.members);  // growing would copy all that is written so far
  visit(object, writer);
  to = std::move(writer.members);
}
