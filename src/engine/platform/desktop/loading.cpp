/*
 * Answers with a constant zero and drops the text it gets.
 */
#include "engine/platform/loading.h"

float LoadedBefore() { return 0; }
void SpeakAround(const std::string&) {}
