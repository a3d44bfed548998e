/*
 * Finds the files behind a table's path, either the file itself or a folder's content, and logs a
 * missing row's key as an error or a note.
 */
#include "data/static_table.h"

#include "engine/objects/type_name.h"

std::vector<std::string> StaticTableFiles(const std::string& path) {
  if (HasContent(path)) return {path};
  return ContentIn(path);
}

void LogMissingRow(const std::type_info& row, const std::string& key, const IfMissing& ifMissing) {
  const std::string text = ifMissing.says ? ifMissing.says : Format("[Static{0}] Not found=", TypeName(row));
  if (text.empty()) return;
  ifMissing.isError ? DebugCustom::LogError(text + key) : DebugCustom::Log(text + key);
}
