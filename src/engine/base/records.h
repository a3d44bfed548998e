// Lists whose items are of different classes: [ { "class": "AS_Marek", ... }, ... ].
//   struct Skill : Record { ... };   struct AS_Marek : Skill { ... };   RECORDS(Marek, AS_Marek, PS_Marek)
//   std::vector<std::unique_ptr<Skill>> skills;  FIELDS(skills)
#pragma once
#include "engine/base/type_rules.h"

struct Record {
  virtual ~Record() = default;
  void Visit(FieldVisitor& visitor) const;  // all members of its class; only of one that was read

private:
  void (*visitFields)(void* record, FieldVisitor& visitor) = nullptr;
  friend std::unique_ptr<Record> ReadRecord(const Json& from);
};

#define RECORDS(Id, ...) static const RecordClasses<__VA_ARGS__> records##Id(#__VA_ARGS__);

struct RecordClass {
  std::string name;
  std::unique_ptr<Record> (*make)();
  void (*visit)(void* record, FieldVisitor& visitor);
};
void AddRecordClasses(const char* names, std::vector<RecordClass> classes);
std::unique_ptr<Record> ReadRecord(const Json& from);

// One record for each of several steps. Where so many plain values stand in a list, each step has its own:
//   { "class": "AS_Marek", "duration": [4, 5, 6], "damage": 3 }
std::vector<std::unique_ptr<Record>> ReadRecordSteps(const Json& from, std::size_t steps);

template <class... Classes>
struct RecordClasses {
  explicit RecordClasses(const char* names) { AddRecordClasses(names, {Entry<Classes>()...}); }

private:
  template <class T>
  static RecordClass Entry() {
    return {"", [] { return std::unique_ptr<Record>(new T); },
            [](void* record, FieldVisitor& visitor) {
              VisitAll<T>(static_cast<T*>(static_cast<Record*>(record)), visitor);
            }};
  }
};

template <class T>
  requires std::is_base_of_v<Record, T>
struct TypeRules<std::unique_ptr<T>> {
  static void Read(const Json& from, std::unique_ptr<T>& to) {
    std::unique_ptr<Record> record = ReadRecord(from);
    T* fitting = dynamic_cast<T*>(record.get());
    if (!fitting) WrongJson("has a class that does not belong here");
    record.release();
    to.reset(fitting);
  }
  static void Write(Json&, const std::unique_ptr<T>&) { throw std::logic_error("records are only read"); }
};
