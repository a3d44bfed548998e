// Commands that look at the screen and the log.
#include <algorithm>
#include <cstdio>

#include "commands.h"
#include "playthrough.h"

namespace {
std::string Quoted(const std::string& text) { return '"' + text + '"'; }

// Gives the first line that contains the text, or null. The pointer goes into play.log and holds
// only until that changes.
const std::string* FindInLog(const Playthrough& play, const std::string& text) {
  const auto has = [&](const std::string& line) { return line.find(text) != line.npos; };
  const auto found = std::find_if(play.log.begin(), play.log.end(), has);
  return found == play.log.end() ? nullptr : &*found;
}

void PrintTree(Playthrough& play, const std::string& widget) {
  std::printf("%s", play.Do({.task = PlayTask::DESCRIBE, .widget = widget}, widget).text.c_str());
}
}  // namespace

// A name alone asks only that the widget is found. With a text, the widget must show exactly that,
// and after "has" it may be a part.
void ExpectWidget(Playthrough& play, Words& words) {
  const std::string widget = words.Next("a widget");
  if (words.AtEnd()) return void(play.Do({.task = PlayTask::LOOK, .widget = widget}, widget));
  const bool isPart = words.Take("has");
  const std::string text = words.Next("a text"), expected = widget + " with " + Quoted(text);
  const std::vector<std::string> texts = play.Do({.task = PlayTask::LOOK, .widget = widget}, expected).texts;
  std::string all;  // a line may consist of several texts
  for (const std::string& one : texts) {
    // With the texts "Gold" and "120", a script may expect "Gold", "120" or "Gold 120". Only with
    // "has" does "ld 1" pass too, as it is looked for in the joined text.
    if (one == text) return;
    all += (all.empty() ? "" : " ") + one;
  }
  if (isPart ? all.find(text) == std::string::npos : all != text) throw Unmet(expected, Quoted(all));
}

void ExpectNoWidget(Playthrough& play, Words& words) {
  const std::string widget = words.Next("a widget");
  // Ask instead of Do, because here a failed look is the wanted result and must not throw.
  if (play.Ask({.task = PlayTask::LOOK, .widget = widget}).kind == PlayNewsKind::DONE)
    throw Unmet("no " + widget, "it");
}

void ExpectLog(Playthrough& play, Words& words) {
  const std::string text = words.Next("a text");
  if (!FindInLog(play, text))
    throw Unmet(Quoted(text) + " in the log", std::to_string(play.log.size()) + " other lines (print log shows them)");
}
void ExpectNoLog(Playthrough& play, Words& words) {
  const std::string text = words.Next("a text");
  if (const std::string* line = FindInLog(play, text)) throw Unmet("no " + Quoted(text) + " in the log", Quoted(*line));
}
// Has to come before the error does: Hear compares a line with this list when it arrives, and an
// error once noted stays.
void AllowError(Playthrough& play, Words& words) { play.allowedErrors.push_back(words.Next("a text")); }

void PrintWidget(Playthrough& play, Words& words) { PrintTree(play, words.Next("a widget")); }
void PrintScreen(Playthrough& play, Words&) { PrintTree(play, ""); }
void PrintLog(Playthrough& play, Words&) {
  for (const std::string& line : play.log) std::printf("  %s\n", line.c_str());
}

void Picture(Playthrough& play, Words& words) {
  play.Do({.task = PlayTask::PICTURE, .text = PictureFile(words.Next("a file"))}, "a picture");
}
// Only remembered here. The next Start passes it to the game and empties it, so it holds for one
// start.
void Record(Playthrough& play, Words& words) { play.recording = PictureFile(words.Next("a file")); }
