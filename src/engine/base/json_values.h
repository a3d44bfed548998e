// Single values of JSON texts, for tools that know no class for them.
#pragma once
#include <optional>
#include <set>
#include <string>

// The value at a pointer such as "/heroes/0/level", as compact JSON; all of it for "". Nothing when there is none, or
// when the text is no JSON.
std::optional<std::string> JsonAt(const std::string& text, const std::string& pointer);

// An object, with all that another one says in the place of what it said itself; also inside the objects that both
// hold.
std::string MergeJson(const std::string& text, const std::string& changes);

// What `before` says otherwise than `after`; lists count as one value. "{}" when they are the same.
//   MergeJson(after, WhatWasOtherwise(before, after)) is `before` again.
std::string WhatWasOtherwise(const std::string& before, const std::string& after);

// Members must have the same order, and 1 is 1.0. Texts that are no JSON are compared as they stand.
bool IsSameJson(const std::string& one, const std::string& other);

// Whether an object has each member of another one with the same value, and lists begin with the same elements. It may
// have more of them, and true for false. Some members may differ otherwise, whatever object they are in.
struct MayDiffer {
  std::set<std::string> upwards;  // these and the numbers and dates of what they hold may be larger
  std::set<std::string> freely;
  std::set<std::string> never;  // not even by more members
};
bool HasAllOf(const std::string& text, const std::string& other, const MayDiffer& members);
