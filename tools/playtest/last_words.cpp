/*
 * Turns the log of a dead game into a short account of its end. LastWords cuts a long sanitizer
 * report, takes the stack lines out of the text and gathers from them the addresses that lie in
 * the program itself. NamesOf then has addr2line translate these into functions and source lines,
 * which follow the remaining text.
 */
#include "last_words.h"

#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <memory>
#include <vector>

namespace {
constexpr std::int64_t kLinesBefore = 12, kCallers = 12;
constexpr std::int64_t kReport = 40;  // lines of a sanitizer's report that say something

std::vector<std::string> ReadLines(const std::filesystem::path& file) {
  std::ifstream stream(file);
  std::vector<std::string> lines;
  for (std::string line; std::getline(stream, line);) lines.push_back(line);
  return lines;
}

// "/.../fellmarch(+0x1a2b)[0x5581...]" is a caller: 0x1a2b. Empty for those in the system's libraries.
std::string CallerIn(const std::string& program, const std::string& line) {
  const std::string start = program + "(+";
  if (!line.starts_with(start)) return "";
  return line.substr(start.size(), line.find(')') - start.size());
}

std::string NamesOf(const std::string& program, const std::vector<std::string>& callers) {
  std::string command = "addr2line -Cfpe '" + program + "'", names;
  for (const std::string& caller : callers) command += " " + caller;
  const std::unique_ptr<std::FILE, int (*)(std::FILE*)> pipe(popen(command.c_str(), "r"), pclose);
  char line[1000];
  // If addr2line can't be started, the pipe is null and the names stay empty.
  while (pipe && std::fgets(line, sizeof line, pipe.get())) {
    std::string name(line, std::strcspn(line, "\n"));  // "Hit() at /.../build/release/../../src/unit.cpp:12"
    // Cuts from behind " at " through the last "/../", so the example becomes "Hit() at
    // src/unit.cpp:12". Other lines stay whole.
    if (const std::size_t source = name.rfind("/../"), at = name.rfind(" at "); source != name.npos && at != name.npos)
      name.replace(at + 4, source + 4 - (at + 4), "");
    names += "\n  " + name;
  }
  return names;
}

bool BeginsReport(const std::string& line) {
  return line.find("ERROR: AddressSanitizer") != line.npos || line.find("runtime error:") != line.npos;
}
}  // namespace

std::string LastWords(const std::filesystem::path& log, const std::string& program) {
  std::vector<std::string> lines = ReadLines(log), callers;
  const auto report = std::find_if(lines.begin(), lines.end(), BeginsReport);
  // Without a report this difference is 0 and nothing is cut.
  if (lines.end() - report > kReport) lines.erase(report + kReport, lines.end());
  // Drops every stack line, but only those within the program become callers.
  std::erase_if(lines, [&](const std::string& line) {
    if (!line.ends_with(']') || line.find("[0x") == line.npos) return false;
    if (const std::string caller = CallerIn(program, line); !caller.empty()) callers.push_back(caller);
    return true;
  });
  if (!callers.empty()) callers.erase(callers.begin());  // who wrote the report
  if (std::int64_t(callers.size()) > kCallers) callers.resize(kCallers);

  // Searched again, because the erasing above has moved the lines.
  const auto end = std::find_if(lines.begin(), lines.end(), BeginsReport);
  std::string words = "The last lines of its log:";
  for (auto line = end - std::min(end - lines.begin(), kLinesBefore); line != lines.end(); ++line)
    words += "\n  " + *line;
  return callers.empty() ? words : words + "\nIt was in:" + NamesOf(program, callers);
}
