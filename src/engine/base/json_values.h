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

struct MayDiffer {                // members by name, whatever object they are in
  std::set<std::string> upwards;  // these may be larger, and so may numbers and dates in their members, not in lists
  std::set<std::string> freely;
  std::set<std::string> never;  // not even by more members
};
// Whether one text has all members of another one, with the same values but for those that may differ. It may have more
// of them, longer lists, true for false, and anything for null.
bool HasAllOf(const std::string& text, const std::string& other, const MayDiffer& members);
