#include "core/player_names.h"

#include <algorithm>

#include "engine/base/content_files.h"
#include "engine/base/random.h"

bool IsValidNickName(const std::string& name) {
  const auto isAllowed = [](char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '-';
  };
  return name.size() >= 3 && name.size() <= 16 && std::all_of(name.begin(), name.end(), isAllowed);
}

std::string GetRandomName() {
  using Names = std::vector<std::string>;
  constexpr char kFile[] = "tables/player_names";
  static const Names names = HasContent(kFile) ? LoadContent<Names>(kFile) : Names();
  return names.empty() ? "" : names[std::size_t(chance.Index(int(names.size())))];
}

std::string WithoutTags(std::string name) {
  std::erase_if(name, [](char c) { return c == '<' || c == '>' || c == '\n'; });
  return name;
}
