// The one way from a text to a Json, for the engine's own readers. Texts also come from strangers, so the time grows
// only with their length, and none is nested deeply enough to overflow the stack of who walks through it.
#pragma once
#include "engine/base/fields.h"

inline constexpr std::size_t kDeepestJson = 64;  // lists and objects inside each other

Json ParseJson(const std::string& text, const std::string& source);  // comments are allowed; throws with the line
Json ParseJsonOrDiscard(const std::string& text);                    // no comments; ask `is_discarded()`
