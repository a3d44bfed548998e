// Large files of texts by key, such as a language. Quick to read, because the order of the keys is not kept.
#pragma once
#include <map>
#include <string>

// Throws "source: ..." when it is no JSON object of texts.
std::map<std::string, std::string> ReadTextMap(const std::string& text, const std::string& source);
