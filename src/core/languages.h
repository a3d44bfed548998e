// The languages that players can choose. A row of this list is all that the code knows of one.
#pragma once
#include <span>

#include "core/ids/profile.h"
#include "engine/base/number_marks.h"

struct Language {
  LanguageID id;
  const char* ownName;      // as its speakers write it
  const char* device;       // as devices name it
  const char* font = "en";  // some write the same characters differently
  NumberMarks marks = {};
};
std::span<const Language> AllLanguages();
