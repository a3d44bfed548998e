// Texts that name the numbers of their table row, so that both can't disagree: "Stuns for {duration} turns with a
// chance of {rate%}." A translator may let a word follow its number: "{duration} {duration|ход|хода|ходов}".
#pragma once
#include <set>

#include "core/shown_numbers.h"
#include "engine/base/type_rules.h"

std::set<std::string> NumbersNamedIn(std::string_view text);  // as it names them, without "%"

class NamedNumbers : public FieldVisitor {
public:
  explicit NamedNumbers(int level) : level(level) {}  // from 1: which one counts of a list of numbers

  template <HasFields Row>
  void AddMembers(const Row& row) {
    VisitAll<Row>(const_cast<Row*>(&row), *this);  // they are only read
  }
  void Add(const std::string& name, float number) { known[name] = number; }
  std::string PutInto(std::string text, ColorText ofRates = ColorText::NONE) const;  // unknown names stay as they are

  void One(std::string_view name, void* at, const FieldType& type) override;

private:
  int level;
  Dictionary<float> known;
};
