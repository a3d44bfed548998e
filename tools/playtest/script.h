// Scripts: one command a line, # begins a comment, words with spaces stand in double quotes, a line may end in JSON.
#pragma once
#include <filesystem>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

struct WrongScript : std::runtime_error {  // the script itself makes no sense
  using runtime_error::runtime_error;
};

// What stands on a line, taken word by word. Everything throws a WrongScript when the line has not what is needed.
class Words {
public:
  explicit Words(std::string_view line);

  bool AtEnd() const { return left.empty(); }
  std::string Next(const char* what);  // "a widget": for the message when it is missing
  double Number(const char* what);     // throws for a text
  std::string Rest(const char* what);  // the whole rest of the line; a single quoted text without its quotes
  bool Take(std::string_view word);    // true: it came next, and is taken
  bool NextIsQuoted() const { return left.starts_with('"'); }
  bool NextIsNumber() const { return !left.empty() && left[0] >= '0' && left[0] <= '9'; }
  void End() const;  // nothing may follow

private:
  std::string_view left;
  void SkipSpace();
};

struct ScriptLine {
  std::string place;  // "tests/playthroughs/login.play:12"
  std::filesystem::path folder;
  std::string text;
};

// All lines with a command on them, those of included files in their place. An include that can't be read stays as it
// is and fails when its turn comes.
std::vector<ScriptLine> ReadScript(const std::filesystem::path& file);
