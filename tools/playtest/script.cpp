/*
 * Turns a script file into a list of command lines, and takes one line apart word by word.
 * ReadScript goes through the file and, in their place, through those it includes; it keeps the
 * text of each line as written and notes where it stands. Words cuts off the comment and hands out
 * the rest from front to back, so its calls must come in the order of the words.
 */
#include "script.h"

#include <charconv>
#include <fstream>
#include <utility>

namespace {
constexpr std::string_view kSpace = " \t\r";
constexpr int kMostIncludes = 20;  // inside each other: more is a file that includes itself

// Where a quoted text ends, counted from its opening quote; npos when it doesn't.
std::size_t ClosingQuote(std::string_view text) {
  // Starts behind the opening quote. A backslash also skips the character after it, so \" doesn't
  // end the text: for "a\"b" the answer is 5.
  for (std::size_t i = 1; i < text.size(); ++i) {
    if (text[i] == '\\')
      ++i;
    else if (text[i] == '"')
      return i;
  }
  return text.npos;
}

std::string_view WithoutComment(std::string_view line) {
  for (std::size_t i = 0; i < line.size(); ++i) {
    if (line[i] == '"') {
      const std::size_t length = ClosingQuote(line.substr(i));
      // An open quote leaves the line whole, so that Next can complain about it.
      if (length == line.npos) return line;
      i += length;
    } else if (line[i] == '#' && (i == 0 || kSpace.find(line[i - 1]) != kSpace.npos)) {
      // Only a # at the start or after a space counts: a#b stays one word.
      return line.substr(0, i);
    }
  }
  return line;
}

std::string Unquoted(std::string_view quoted) {  // between the quotes; \" and \\ stand for themselves, \n ends a line
  std::string text;
  for (std::size_t i = 0; i < quoted.size(); ++i) {
    if (quoted[i] != '\\' || i + 1 == quoted.size())
      text += quoted[i];
    else
      text += quoted[++i] == 'n' ? '\n' : quoted[i];
  }
  return text;
}

bool Read(const std::filesystem::path& file, int depth, std::vector<ScriptLine>& lines) {
  std::ifstream stream(file);
  if (!stream || std::filesystem::is_directory(file) || depth > kMostIncludes) return false;
  int number = 0;
  for (std::string text; std::getline(stream, text);) {
    ++number;
    Words words(text);
    if (words.AtEnd()) continue;
    const bool isInclude = words.Take("include") && !words.AtEnd();
    // Read refuses a file before it has added a line, so a failed include falls through and is
    // kept like any other line.
    if (isInclude && Read(file.parent_path() / words.Rest("a file"), depth + 1, lines)) continue;
    lines.push_back({file.string() + ":" + std::to_string(number), file.parent_path(), text});
  }
  return true;
}
}  // namespace

// Only a view is kept: the text of the line must outlive this.
Words::Words(std::string_view line) : left(WithoutComment(line)) {
  while (!left.empty() && kSpace.find(left.back()) != kSpace.npos) left.remove_suffix(1);
  SkipSpace();
}

void Words::SkipSpace() { left.remove_prefix(std::min(left.find_first_not_of(kSpace), left.size())); }

std::string Words::Next(const char* what) {
  if (AtEnd()) throw WrongScript(std::string("needs ") + what);
  std::string word;
  if (NextIsQuoted()) {
    const std::size_t end = ClosingQuote(left);
    if (end == left.npos) throw WrongScript("a quote is open: " + std::string(left));
    word = Unquoted(left.substr(1, end - 1));
    left.remove_prefix(end + 1);
  } else {
    word = left.substr(0, left.find_first_of(kSpace));
    left.remove_prefix(word.size());
  }
  SkipSpace();
  return word;
}

double Words::Number(const char* what) {
  const std::string word = Next(what);
  double number = 0;
  // from_chars takes no plus sign, so +100 is read from its 1 on.
  const char* start = word.data() + word.starts_with('+');
  const auto [end, error] = std::from_chars(start, word.data() + word.size(), number);
  if (error != std::errc() || end != word.data() + word.size())
    throw WrongScript("needs " + std::string(what) + ", not " + word);
  return number;
}

std::string Words::Rest(const char* what) {
  // "a b" loses its quotes here, but "a" "b" keeps them, as its first text ends before the line
  // does.
  if (NextIsQuoted() && ClosingQuote(left) == left.size() - 1) return Next(what);
  if (AtEnd()) throw WrongScript(std::string("needs ") + what);
  return std::string(std::exchange(left, {}));
}

bool Words::Take(std::string_view word) {
  // Compares whole words: once is taken neither from onces nor from a quoted "once".
  if (left.substr(0, left.find_first_of(kSpace)) != word) return false;
  left.remove_prefix(word.size());
  SkipSpace();
  return true;
}

void Words::End() const {
  if (!AtEnd()) throw WrongScript("has too much at its end: " + std::string(left));
}

std::vector<ScriptLine> ReadScript(const std::filesystem::path& file) {
  std::vector<ScriptLine> lines;
  if (!Read(file, 0, lines)) throw WrongScript("can't be read");
  return lines;
}
