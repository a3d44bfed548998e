#include "engine/base/records.h"

#include <nlohmann/json.hpp>

namespace {
std::vector<RecordClass>& KnownClasses() {
  static auto& classes = *new std::vector<RecordClass>;
  return classes;
}

const RecordClass& ClassOf(const Json& from) {
  if (!from.is_object() || !from.contains("class") || !from["class"].is_string()) WrongJson("needs a class");
  const auto& name = from["class"].get_ref<const std::string&>();
  for (const RecordClass& known : KnownClasses())
    if (known.name == name) return known;
  WrongJson("has an unknown class " + name);
}

// ReadObject must know "class" as a member too, or it would call it unknown.
struct WithClassName {
  std::unique_ptr<Record> record;
  const RecordClass* recordClass;
  std::string className;

  static void Visit(void* self, FieldVisitor& visitor) {
    auto& [record, recordClass, className] = *static_cast<WithClassName*>(self);
    visitor.One("class", &className, fieldTypeOf<std::string>);
    recordClass->visit(record.get(), visitor);
  }
};

bool IsPlainList(const Json& json, std::size_t length) {
  return json.is_array() && json.size() == length &&
         std::all_of(json.begin(), json.end(), [](const Json& item) { return item.is_primitive(); });
}

Json AtStep(const Json& json, std::size_t step, std::size_t steps) {
  if (IsPlainList(json, steps)) return json[step];
  Json picked = json;
  if (json.is_structured())
    for (auto& item : picked) item = AtStep(item, step, steps);
  return picked;
}
}  // namespace

void Record::Visit(FieldVisitor& visitor) const { visitFields(const_cast<Record*>(this), visitor); }

void AddRecordClasses(const char* names, std::vector<RecordClass> classes) {
  std::string_view rest = names;
  for (RecordClass& added : classes) {
    const std::size_t end = std::min(rest.find(','), rest.size());
    added.name = rest.substr(0, end);
    rest.remove_prefix(std::min(end + 2, rest.size()));
    KnownClasses().push_back(std::move(added));
  }
}

std::unique_ptr<Record> ReadRecord(const Json& from) {
  const RecordClass& recordClass = ClassOf(from);
  WithClassName reading{recordClass.make(), &recordClass, ""};
  ReadObject(from, &reading, WithClassName::Visit);
  reading.record->visitFields = recordClass.visit;
  return std::move(reading.record);
}

std::vector<std::unique_ptr<Record>> ReadRecordSteps(const Json& from, std::size_t steps) {
  std::vector<std::unique_ptr<Record>> records;
  for (std::size_t step = 0; step < steps; ++step) records.push_back(ReadRecord(AtStep(from, step, steps)));
  return records;
}
