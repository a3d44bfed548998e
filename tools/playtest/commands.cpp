#include "commands.h"

#include <algorithm>
#include <cstdio>

#include "playthrough.h"

namespace {
constexpr double kPatience = 5;  // seconds of play until a widget must be there to be tapped
const std::filesystem::path kPictures = "build/pictures";

struct Command {
  const char* name;
  void (*run)(Playthrough& play, Words& words);
};

// The first word of the line picks the command; false when there is none of that name.
template <std::size_t N>
bool RunOneOf(const Command (&commands)[N], Playthrough& play, Words& words) {
  for (const Command& command : commands)
    if (words.Take(command.name)) {
      command.run(play, words);
      words.End();
      return true;
    }
  return false;
}

std::string Quoted(const std::string& text) { return '"' + text + '"'; }

// ---- before the start
void Seed(Playthrough& play, Words& words) { play.seed = int(words.Number("a number")); }
void ScreenSize(Playthrough& play, Words& words) {
  play.screen.x = float(words.Number("a width"));
  play.screen.y = float(words.Number("a height"));
}
void Limit(Playthrough& play, Words& words) { play.timeLimit = words.Number("seconds"); }

// ---- time
void Clock(Playthrough& play, Words& words) {
  const bool onlyDevice = words.Take("device"), onlyServer = !onlyDevice && words.Take("server");
  const std::string text = words.Next("a date");
  const auto date = ParseDateTime(text);
  if (!date) throw WrongScript("needs a date such as 2024-07-01T00:00:05Z, not " + text);
  if (!onlyServer) play.SetDeviceClock(*date);
  if (!onlyDevice) play.serverClock = *date;
}

void Wait(Playthrough& play, Words& words) {
  play.Do({.task = PlayTask::WAIT, .seconds = words.Number("seconds")}, "to play on");
}

void Until(Playthrough& play, Words& words) {
  const std::string widget = words.Next("a widget or screen");
  const std::string seconds = words.Next("seconds");
  const double count = Words(seconds).Number("seconds");
  play.Do({.task = PlayTask::UNTIL, .widget = widget, .seconds = count}, widget + " within " + seconds + " s");
}

void Sleep(Playthrough& play, Words& words) {  // "90s", "30m", "8h", "2d"
  const std::string text = words.Next("a time such as 8h");
  constexpr std::pair<char, int> units[] = {{'s', 1}, {'m', 60}, {'h', 3600}, {'d', 86400}};
  const auto unit =
      std::find_if(std::begin(units), std::end(units), [&](auto& one) { return one.first == text.back(); });
  if (unit == std::end(units)) throw WrongScript("needs a time such as 90s, 30m, 8h or 2d, not " + text);
  const double seconds = Words(text.substr(0, text.size() - 1)).Number("a time such as 8h") * unit->second;
  play.Do({.task = PlayTask::SLEEP, .seconds = seconds}, "the game to sleep and wake");
  const TimeSpan slept = TimeSpan::OfSeconds(seconds);
  play.deviceClock = play.deviceClock + slept;
  play.serverClock = play.serverClock + slept;
}

// ---- the program
void Start(Playthrough& play, Words&) {
  if (play.HasStarted()) throw WrongScript("the game plays already: restart or kill");
  play.Start();
}
void Restart(Playthrough& play, Words&) {
  if (!play.HasStarted()) throw WrongScript("comes after start");
  play.Close();
  play.Start();
}
void Kill(Playthrough& play, Words&) {
  if (!play.HasStarted()) throw WrongScript("comes after start");
  play.Kill();
  play.Start();
}

// ---- fingers and keys
void Tap(Playthrough& play, Words& words) {
  const std::string widget = words.Next("a widget");
  play.Do({.task = PlayTask::TAP, .widget = widget, .seconds = kPatience}, "to tap " + widget);
}

void Touch(Playthrough& play, Words& words) {
  const float x = float(words.Number("a place"));
  play.Do({.task = PlayTask::TOUCH, .pixels = {x, float(words.Number("a place"))}}, "to touch");
}

void Drag(Playthrough& play, Words& words) {
  PlayOrder order{.task = PlayTask::DRAG, .widget = words.Next("a widget"), .seconds = kPatience};
  const std::string target = words.Next("a second widget, or a way such as 100 -40");
  if (words.AtEnd())
    order.target = target;
  else
    order.pixels = {float(Words(target).Number("a way")), float(words.Number("a way"))};
  play.Do(order, "to drag " + order.widget);
}

void Type(Playthrough& play, Words& words) {
  PlayOrder tap{.task = PlayTask::TAP, .widget = words.Next("an input field"), .seconds = kPatience};
  play.Do(tap, "to type into " + tap.widget);
  play.Do({.task = PlayTask::TYPE, .text = words.Next("a text")}, "to type");
}

void Back(Playthrough& play, Words&) { play.Do({.task = PlayTask::BACK}, "to go back"); }

// ---- what shows
void ExpectLog(Playthrough& play, Words& words) {
  const std::string text = words.Next("a text");
  for (const std::string& line : play.log)
    if (line.find(text) != line.npos) return;
  throw Unmet(Quoted(text) + " in the log", std::to_string(play.log.size()) + " other lines (print log)");
}
void ExpectNoLog(Playthrough& play, Words& words) {
  const std::string text = words.Next("a text");
  for (const std::string& line : play.log)
    if (line.find(text) != line.npos) throw Unmet("no " + Quoted(text) + " in the log", Quoted(line));
}

void ExpectNo(Playthrough& play, Words& words) {
  constexpr Command commands[] = {{"log", ExpectNoLog}, {"save", ExpectNoSave}};
  if (RunOneOf(commands, play, words)) return;
  const std::string widget = words.Next("a widget");
  if (play.Ask({.task = PlayTask::LOOK, .widget = widget}).kind == PlayNewsKind::DONE)
    throw Unmet("no " + widget, "it");
}

void ExpectWidget(Playthrough& play, Words& words) {
  const std::string widget = words.Next("a widget");
  if (words.AtEnd()) return void(play.Do({.task = PlayTask::LOOK, .widget = widget}, widget));
  const std::string text = words.Next("a text"), expected = widget + " with " + Quoted(text);
  const std::vector<std::string> texts = play.Do({.task = PlayTask::LOOK, .widget = widget}, expected).texts;
  std::string all;
  for (const std::string& one : texts) {
    if (one == text) return;
    all += (all.empty() ? "" : " ") + one;
  }
  if (all != text) throw Unmet(expected, Quoted(all));
}

void Expect(Playthrough& play, Words& words) {
  constexpr Command commands[] = {
      {"no", ExpectNo}, {"save", ExpectSave}, {"count", ExpectCount}, {"changed", ExpectChanged}, {"log", ExpectLog}};
  if (!RunOneOf(commands, play, words)) ExpectWidget(play, words);
}

void AllowError(Playthrough& play, Words& words) {
  if (!words.Take("error")) throw WrongScript("allow error \"text\"");
  play.allowedErrors.push_back(words.AtEnd() ? "" : words.Next("a text"));
}

// ---- for the author of a script
void PrintLog(Playthrough& play, Words&) {
  for (const std::string& line : play.log) std::printf("  %s\n", line.c_str());
}
void Print(Playthrough& play, Words& words) {
  constexpr Command commands[] = {{"log", PrintLog}, {"save", PrintSave}};
  if (RunOneOf(commands, play, words)) return;
  const std::string widget = words.Next("screen, log, save KEY or a widget");
  const PlayOrder order{.task = PlayTask::DESCRIBE, .widget = widget == "screen" ? "" : widget};
  std::printf("%s", play.Do(order, widget).text.c_str());
}

void Picture(Playthrough& play, Words& words) {
  const std::filesystem::path file = std::filesystem::absolute(kPictures / words.Next("a file"));
  std::filesystem::create_directories(file.parent_path());
  play.Do({.task = PlayTask::PICTURE, .text = file}, "a picture");
}
}  // namespace

void RunCommand(Playthrough& play, Words& words) {
  constexpr Command commands[] = {
      {"seed", Seed},       {"screen", ScreenSize}, {"limit", Limit},      {"clock", Clock}, {"save", Save},
      {"start", Start},     {"restart", Restart},   {"kill", Kill},        {"wait", Wait},   {"until", Until},
      {"tap", Tap},         {"touch", Touch},       {"drag", Drag},        {"type", Type},   {"back", Back},
      {"sleep", Sleep},     {"expect", Expect},     {"allow", AllowError}, {"note", Note},   {"print", Print},
      {"picture", Picture},
  };
  if (!RunOneOf(commands, play, words)) throw WrongScript("no command " + words.Next("a command"));
}
