// What a player sees around the program: on a page there is something before it begins and after it has ended.
#pragma once
#include <string>

float LoadedBefore();  // the share of the title's bar that is full by then: on a page the game's files come first
void SpeakAround(const std::string& language);  // what is said there, from now on: "en", "th"
