// The game's content: text files under content/, named by their path there.
//   Hero hero = LoadContent<Hero>("heroes/dalton");    reads content/heroes/dalton.json
//   for (const std::string& path : ContentIn("heroes")) ...
// A path without an ending means a .json file.
#pragma once
#include "engine/base/json_text.h"

const std::string&
ContentFolder();  // $FELLMARCH_CONTENT, else "content" beside or above the program or the current folder
void SetContentFolder(const std::string& folder);

bool HasContent(const std::string& path);
std::string ReadContent(const std::string& path);  // throws when there is no such file
std::vector<std::string> ContentIn(
    const std::string& folder);  // .json files, also of folders inside, sorted, no endings

std::string ContentName(const std::string& path);  // as errors name the file: "content/heroes/dalton.json"

// Strict: throws "content/heroes/dalton.json:12: damge is unknown".
template <class T>
T LoadContent(const std::string& path) {
  return FromText<T>(ReadContent(path), ContentName(path), Reading::CONTENT);
}
