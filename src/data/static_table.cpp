#include "data/static_table.h"

#include "engine/objects/type_name.h"

std::vector<std::string> StaticTableFiles(const std::string& path) {
  if (HasContent(path)) return {path};
  return ContentIn(path);
}

void LogMissingRow(const std::type_info& row, const std::string& key, IfMissing ifMissing) {
  const std::string line = Format("[Static{0}] Not found={1}", TypeName(row), key);
  if (ifMissing == IfMissing::LOG_ERROR) DebugCustom::LogError(line);
  if (ifMissing == IfMissing::LOG_NOTE) DebugCustom::Log(line);
}
