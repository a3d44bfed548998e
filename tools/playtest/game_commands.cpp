// Commands for the program itself, its time, fingers and keys.
#include <random>

#include "commands.h"
#include "playthrough.h"

namespace {
constexpr double kPatience = 5;  // seconds of play until a widget must be there to be tapped

void NeedsNoGame(const Playthrough& play) {
  if (play.HasStarted()) throw WrongScript("comes before start");
}
void NeedsGame(const Playthrough& play) {
  if (!play.HasStarted()) throw WrongScript("comes after start");
}

DateTime NextDate(Words& words) {
  const std::string text = words.Next("a date");
  const auto date = ParseDateTime(text);
  if (!date) throw WrongScript("needs a date, not " + text);
  return *date;
}

double SecondsIn(const std::string& text) {  // "90s", "30m", "8h", "2d"
  constexpr std::pair<char, int> units[] = {{'s', 1}, {'m', 60}, {'h', 3600}, {'d', 86400}};
  for (const auto& [sign, seconds] : units)
    if (text.ends_with(sign)) return Words(text.substr(0, text.size() - 1)).Number("a time") * seconds;
  throw WrongScript("needs a time with its unit, not " + text);
}

// The server that checks each change plays the same seed each time, so that it blames only the change.
int NewSeed() {
  if (const char* asked = std::getenv("MONKEY_SEED")) return std::stoi(asked);
  return std::getenv("CI") ? 1 : int(std::random_device()() % 1000000);
}
}  // namespace

void Seed(Playthrough& play, Words& words) {
  NeedsNoGame(play);
  play.seed = words.Take("new") ? NewSeed() : int(words.Number("a number"));
}
void ScreenSize(Playthrough& play, Words& words) {
  NeedsNoGame(play);
  play.screen.x = float(words.Number("a width"));
  play.screen.y = float(words.Number("a height"));
}
void Limit(Playthrough& play, Words& words) { play.SetTimeLimit(words.Number("seconds")); }

void ClockOfDevice(Playthrough& play, Words& words) { play.SetDeviceClock(NextDate(words)); }
void ClockOfServer(Playthrough& play, Words& words) { play.serverClock = NextDate(words); }
void Clock(Playthrough& play, Words& words) {
  play.SetDeviceClock(NextDate(words));
  play.serverClock = play.deviceClock;
}

void Phone(Playthrough& play, Words& words) { play.TurnTo(words.Next("a player")); }

void Wait(Playthrough& play, Words& words) {
  play.Do({.task = PlayTask::WAIT, .seconds = words.Number("seconds")}, "to play on");
}

void Until(Playthrough& play, Words& words) {
  PlayOrder order{.task = PlayTask::UNTIL, .widget = words.Next("a widget")};
  order.seconds = words.Number("seconds");
  play.Do(order, order.widget + " within " + ToText(order.seconds) + " s");
}

void Sleep(Playthrough& play, Words& words) {
  const double seconds = SecondsIn(words.Next("a time"));
  play.deviceClock = play.deviceClock + TimeSpan::OfSeconds(seconds);
  play.serverClock = play.serverClock + TimeSpan::OfSeconds(seconds);
  play.Do({.task = PlayTask::SLEEP, .seconds = seconds}, "the game to sleep and wake");
}

void Start(Playthrough& play, Words& words) {
  if (play.HasStarted()) throw WrongScript("the game runs already: restart or kill");
  play.Start(words.AtEnd() ? "" : words.Next("a scene"));
}
void Restart(Playthrough& play, Words&) {
  NeedsGame(play);
  play.Close();
  play.Start();
}
void Kill(Playthrough& play, Words&) {
  NeedsGame(play);
  play.Kill();
  play.Start();
}

void Tap(Playthrough& play, Words& words) {
  const std::string widget = words.Next("a widget");
  play.Do({.task = PlayTask::TAP, .widget = widget, .seconds = kPatience}, "to tap " + widget);
}

void Touch(Playthrough& play, Words& words) {
  PlayOrder order{.task = PlayTask::TOUCH};
  if (words.NextIsNumber())
    order.pixels = {float(words.Number("a pixel")), float(words.Number("a pixel"))};
  else
    order.widget = words.Next("a widget or a pixel");
  play.Do(order, "to touch " + order.widget);
}

void Drag(Playthrough& play, Words& words) {
  PlayOrder order{.task = PlayTask::DRAG, .widget = words.Next("a widget"), .seconds = kPatience};
  const std::string target = words.Next("a second widget or a way");
  if (words.AtEnd())
    order.target = target;
  else
    order.pixels = {float(Words(target).Number("a way")), float(words.Number("a way"))};
  play.Do(order, "to drag " + order.widget);
}

void Swipe(Playthrough& play, Words& words) {
  const auto next = [&] { return Vec2{float(words.Number("a pixel")), float(words.Number("a pixel"))}; };
  play.Do({.task = PlayTask::DRAG, .from = next(), .pixels = next()}, "to swipe");
}

void Keys(Playthrough& play, Words& words) {
  play.Do({.task = PlayTask::TYPE, .text = words.Next("a text")}, "to type");
}

void Type(Playthrough& play, Words& words) {
  const std::string field = words.Next("an input field"), text = words.Next("a text");
  play.Do({.task = PlayTask::TAP, .widget = field, .seconds = kPatience}, "to type into " + field);
  play.Do({.task = PlayTask::TYPE, .text = text}, "to type");
}

void Back(Playthrough& play, Words&) { play.Do({.task = PlayTask::BACK}, "to go back"); }
