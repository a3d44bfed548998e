// A monkey plays the game from outside. It taps what it can reach, most gladly what it has tapped least, and so finds
// new screens by itself. Meanwhile the phone sleeps and dies, and store, ads and server have their moods.
#include <cstdio>
#include <map>
#include <regex>
#include <set>

#include "commands.h"
#include "engine/base/format.h"
#include "engine/base/random.h"
#include "playthrough.h"

namespace {
constexpr int kStepsAway = 250, kStepsOfWayHome = 1000;

// Each Step looks at what can be used, rolls for a whim, acts on it and waits. Deeds go through Do
// as script lines, so the list of them reads like a script. The dice take the play's seed, so the
// same seed makes the same rolls as long as the game offers the same choices.
class MonkeyPlayer {
public:
  explicit MonkeyPlayer(Playthrough& play) : play(play), dice(std::uint64_t(play.seed)) {}
  void Step();
  void FindWayHome();
  void CheckStocks() const;

  int stepsAway = 0;  // since it saw the home screen's tabs
  std::set<std::string> screens;
  std::vector<std::string> deeds;  // as a script would say them

private:
  Playthrough& play;
  Random dice;
  std::map<std::string, int> taps;

  template <class T>
  T OneOf(std::initializer_list<T> things) {
    // Listing a thing several times raises its chance: of "kill", "kill", "restart", two in three
    // are kills. The list must not be empty.
    return things.begin()[dice.Index(int(things.size()))];
  }
  void Do(const std::string& line, const std::string& remark = "");
  bool Shuns(const PlayChoice& choice);
  std::vector<PlayChoice> Look();
  const PlayChoice& Choose(const std::vector<PlayChoice>& choices);
  void Use(const PlayChoice& choice);
  void UseTwoAtOnce(const std::vector<PlayChoice>& choices);
  void ChangeMoods();
};

void MonkeyPlayer::Do(const std::string& line, const std::string& remark) {
  // Noted before it runs, so that a deed that throws is the last one in the list.
  deeds.push_back(remark.empty() ? line : line + "  # " + remark);
  Words words(line);
  RunCommand(play, words);
  // Checked after each deed, so an error in the log is pinned to the deed that brought it.
  play.CheckLog();
}

// Who leaves his account begins anew, with few screens, so the monkey seldom does.
bool MonkeyPlayer::Shuns(const PlayChoice& choice) {
  return (choice.name == "btLogout" || choice.name == "btDeleteAccount") && !dice.Roll(.03f);
}

std::vector<PlayChoice> MonkeyPlayer::Look() {
  // Asked directly and not through Do, so looking doesn't appear among the deeds.
  std::vector<PlayChoice> choices = play.Do({.task = PlayTask::CHOICES}, "to look").choices;
  // Counted up first and set back to 0 if the tab is there, so 0 after a Look means the monkey is
  // home.
  ++stepsAway;
  for (const PlayChoice& choice : choices) {
    screens.insert(choice.screen);
    if (choice.name == "tabChallenge") stepsAway = 0;
  }
  std::erase_if(choices, [this](const PlayChoice& choice) { return Shuns(choice); });
  return choices;
}

// Cells of one list count as one thing.
const PlayChoice& MonkeyPlayer::Choose(const std::vector<PlayChoice>& choices) {
  // Digits are dropped: "Bag/cell12" and "Bag/cell7" both count as "Bag/cell".
  const auto kindOf = [](const PlayChoice& choice) {
    std::string kind = choice.screen + "/" + choice.name;
    std::erase_if(kind, [](char sign) { return sign >= '0' && sign <= '9'; });
    return kind;
  };
  // The choices must not be empty, or best stays null. The result refers into the caller's vector.
  const PlayChoice* best = nullptr;
  float least = 0;
  for (const PlayChoice& choice : choices) {
    // The lowest value wins. A new thing gets .2 to 1 and one tapped once .4 to 2, so either may
    // win. One tapped five times gets at least 1.2 and loses to any new one.
    const float boredom = float(taps[kindOf(choice)] + 1) * dice.Range(.2f, 1);
    if (!best || boredom < least) best = &choice, least = boredom;
  }
  ++taps[kindOf(*best)];
  return *best;
}

void MonkeyPlayer::Use(const PlayChoice& choice) {
  const std::string place = Format("{0} {1}", int(choice.pixel.x), int(choice.pixel.y));
  const std::string what = choice.screen + "/" + choice.name;
  // Now and then it also swipes over things that are no lists, to try gestures nobody meant for
  // them.
  if (choice.use == PlayUse::DRAG || dice.Roll(.04f))
    return Do(Format("swipe {0} {1} {2}", place, dice.Whole(-400, 400), dice.Whole(-600, 600)), what);
  Do("touch " + place, what);
  // The touch before has to give the field its focus. The texts include markup, placeholders and
  // letters beyond the Latin ones.
  if (choice.use == PlayUse::TYPE)
    Do(Format("keys \"{0}\"", OneOf({"Wrenna", "a", "Stone Hall", "<b>{0}%s", "雪の城", "0"})));
  // One touch in ten is repeated at the same place, mostly after a short wait and otherwise at
  // once, as an impatient finger does.
  if (!dice.Roll(.1f)) return;
  if (dice.Roll(.7f)) Do("wait 0.05");
  Do("touch " + place, "again");
}

// No wait lies between the two touches. Choose has already counted the first, so the second tends
// to go elsewhere, though it may hit the same thing.
void MonkeyPlayer::UseTwoAtOnce(const std::vector<PlayChoice>& choices) {
  for (int finger = 0; finger < 2; ++finger) {
    const PlayChoice& choice = Choose(choices);
    Do(Format("touch {0} {1}", int(choice.pixel.x), int(choice.pixel.y)), choice.screen + "/" + choice.name);
  }
}

// Each mood is rolled anew and the good values are listed more often, so a bad one tends to pass
// with the next change.
void MonkeyPlayer::ChangeMoods() {
  Do(OneOf({"server up", "server up", "server up", "server down"}));
  Do(Format("server delay {0}", OneOf({0, 0, 0, 1, 4, 30})));
  Do(Format("service store.buy {0}", OneOf({"ok", "ok", "ok late 3", "ok late 30", "refused", "never"})));
  Do(Format("service ads.rewarded {0}", OneOf({"finished", "finished", "finished late 20", "skipped", "failed"})));
  Do(Format("service social.login {0}", OneOf({"ok", "ok", "ok late 5", "refused"})));
  // Counted from the server's clock, not from the device's last date, so errors don't add up and a
  // 0 sets it right again.
  Do("clock device " + ToIsoText(play.serverClock.AddDays(OneOf({0, 0, 0, 0, -400, -1, 1, 400}))));
}

void MonkeyPlayer::Step() {
  const std::vector<PlayChoice> choices = Look();
  // In thousandths: 3 for an end of the game, 10 for sleep, 15 for moods, 62 for back, 40 for two
  // fingers and 170 for waiting in a battle. The rest, and whims whose condition fails, use one
  // choice. With no choices, those above 90 only wait.
  const int whim = dice.Index(1000);
  if (whim < 3)
    Do(OneOf({"kill", "kill", "restart"}));
  else if (whim < 13)
    Do(Format("sleep {0}", OneOf({"40s", "20m", "3h", "13h", "1d", "3d", "12d"})));
  else if (whim < 28)
    ChangeMoods();
  else if (whim < 90)
    Do("back");
  else if (whim < 130 && !choices.empty())
    UseTwoAtOnce(choices);
  else if (whim < 300 && !choices.empty() && choices[0].screen.starts_with("Game"))
    Do("wait 20");  // a battle takes its time
  else if (!choices.empty())
    Use(Choose(choices));
  Do(Format("wait {0}",
            choices.empty() ? "2" : OneOf({"0.02", "0.15", "0.4", "0.4", "0.4", "0.7", "0.7", "1.5", "5"})));
}

// As a patient player would, with a server that answers: back, else any button, and battles take their time.
void MonkeyPlayer::FindWayHome() {
  // A server that is down or slow could block the way, and that would not be the game's fault.
  for (const char* calm : {"server up", "server delay 0", "service store.buy ok"}) Do(calm);
  for (int step = 0; step < kStepsOfWayHome; ++step) {
    const std::vector<PlayChoice> choices = Look();
    if (stepsAway == 0) return;
    if (choices.empty() || dice.Roll(.5f))
      Do("back");
    else
      Use(Choose(choices));
    // Every eighth step waits long enough for a battle or a slow screen to move on.
    Do(step % 8 == 7 ? "wait 10" : "wait 0.7");
  }
  throw Unmet("a way home", "none");
}

void MonkeyPlayer::CheckStocks() const {
  // Finds a quoted name directly followed by a negative number, such as "gold":-5.
  static const std::regex kBelowZero(R"("[^"]*":-[0-9]+)");
  const StoreMap stored = play.Stored();
  for (const char* record :
       {"data_user_items", "data_user_gears", "data_user_artifacts", "data_user_heroes", "data_user_turrets"})
    if (const auto text = stored.find(record); text != stored.end())
      if (std::smatch found; std::regex_search(std::get<std::string>(text->second), found, kBelowZero))
        throw Unmet("no stock below zero", found.str() + " in " + record);
}
}  // namespace

void Monkey(Playthrough& play, Words& words) {
  const int asked = int(words.Number("steps"));
  // The variable outranks the script's number, so a failed run can be repeated without editing the
  // script.
  const char* instead = std::getenv("MONKEY_STEPS");
  const int steps = instead ? std::stoi(instead) : asked;
  MonkeyPlayer monkey(play);
  try {
    for (int step = 1; step <= steps; ++step) {
      // The limit starts afresh with each step, so 60 seconds have to do for one step together
      // with a way home. The log is emptied to keep it from growing through a long run.
      play.SetTimeLimit(60);
      play.log.clear();
      monkey.Step();
      // The last step always ends with the way home, so even a short run proves that there is one.
      if (monkey.stepsAway > kStepsAway || step == steps) monkey.FindWayHome();
      if (step % 50 == 0 || step == steps) monkey.CheckStocks();
    }
  } catch (...) {
    constexpr std::size_t kTold = 24;
    std::printf("MONKEY_SEED=%d MONKEY_STEPS=%d plays this again. The monkey's last deeds:\n", play.seed, steps);
    // With 100 deeds it begins at 76, with 10 at 0.
    for (std::size_t i = monkey.deeds.size() - std::min(kTold, monkey.deeds.size()); i < monkey.deeds.size(); ++i)
      std::printf("  %s\n", monkey.deeds[i].c_str());
    // Thrown on, so that Play reports the failure itself and the script counts as failed.
    throw;
  }
  std::string names;
  for (const std::string& screen : monkey.screens) names += " " + screen;
  std::printf("the monkey has been on %zu screens:%s\n", monkey.screens.size(), names.c_str());
}
