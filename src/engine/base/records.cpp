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
}  // namespace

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
  return std::move(reading.record);
}
