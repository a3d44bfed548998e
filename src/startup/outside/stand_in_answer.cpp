#include "startup/outside/stand_in_answer.h"

#include <sstream>

#include "core/debug_custom.h"
#include "core/localize_manager.h"
#include "core/ui/popup_notice.h"
#include "engine/play/service_answers.h"

namespace {
using Answered = std::function<void(const std::string& answer)>;

// A row with a question needs at least two answers, since the dialog takes them by position.
// Further ones, like "failed" for a rewarded ad, can only come from a script.
struct Outside {
  std::string service;
  std::vector<std::string> answers;  // the usual one first; with a question: what Yes and No mean
  std::string question;
};
// "never" is understood by all.
const std::vector<Outside>& Services() {
  // Made at the first call and not destroyed, so pointers that Find returns into it stay valid
  // until the program ends.
  static const auto& rows = *new std::vector<Outside>{
      {"consent", {"ok"}},
      {"ads.start", {"ok"}},
      {"ads.load", {"ok", "failed"}},
      {"ads.interstitial", {"finished", "failed"}},
      {"ads.rewarded", {"finished", "skipped", "failed"}, "A video plays here. Watch it to its end?"},
      {"translation", {"ok", "failed"}},
      {"social.start", {"ok"}},
      {"social.login", {"ok", "refused"}},
      {"social.reach", {"everywhere", "device"}},  // where his account is known
      {"social.graph", {"ok", "failed"}},
      {"social.share", {"ok", "refused"}, "Share this with your friends?"},
      {"social.token", {"ok", "failed"}},
      {"social.picture", {"ok", "failed"}},
      {"store.start", {"ok"}},
      {"store.buy", {"ok", "refused"}, "Buy this? It costs nothing here."},
      {"store.restore", {"ok", "failed"}},
      {"store.code", {}},  // any product: it is confirmed though the game didn't ask for it
  };
  return rows;
}

const Outside* Find(const std::string& service) {
  for (const Outside& row : Services())
    if (row.service == service) return &row;
  return nullptr;
}

struct Said {
  std::string answer;  // none: the usual one
  float delay = 0;
  bool isUnderstood = true;
};
// The words may come in either order: "skipped late 5" and "late 5 skipped" both give the answer
// "skipped" and a delay of 5. "late 5" alone keeps the usual answer. A missing, unreadable or
// negative number, or a second answer word, clears isUnderstood.
Said Read(const std::string& text) {  // "skipped late 5"
  Said said;
  std::istringstream words(text);
  std::string word;
  while (words >> word)
    if (word == "late")
      said.isUnderstood &= bool(words >> said.delay) && said.delay >= 0;
    else if (said.answer.empty())
      said.answer = word;
    else
      said.isUnderstood = false;
  return said;
}

// It has no behaviour of its own; it is there to carry the timers of the answers.
class StandInClock : public Component {};

StandInClock& Clock() {
  if (StandInClock* clock = FindShown<StandInClock>()) return *clock;
  Object& object = Object::Create("stand_ins");
  object.Keep();
  return object.Add<StandInClock>();
}
void AskPlayer(const Outside& service, const std::string& about, const Answered& done) {
  Object& dialog = Object::Instantiate("ui/stand_in_dialog");
  dialog.Keep();
  const auto choose = [&](const std::string& answer) {
    // The returned function holds copies of done and the answer, because it runs after AskPlayer
    // has returned and its references are gone.
    return [=, dialog = Ref(dialog)] {
      dialog->Destroy();
      done(answer);
    };
  };
  PopupNotice& question = dialog.Get<PopupNotice>();
  question.Show({.content = Localize(service.question) + "\n" + about,
                 .type = PopupNoticeType::YesNo,
                 .title = Localize("Test"),
                 .labelYes = Localize("Yes"),
                 .labelNo = Localize("No"),
                 .yes = choose(service.answers[0]),
                 .no = choose(service.answers[1]),
                 .close = choose(service.answers[1])});
  // Going back leads to the same end as the dialog's own way back, so the key doesn't leave the
  // question open.
  TakeBackKey(question, [&question] { question.Back(); });
}
}  // namespace

void StandInAnswer::Ask(const std::string& service, const std::string& about, Answered done) {
  const Outside* row = Find(service);
  DebugCustom::Assert(row, "no stand-in is called " + service);
  const std::string script = ServiceAnswer(service);
  const Said said = Read(script);
  if (said.answer == "never") return;
  // The whole script must be empty for the dialog. "late 3" names no answer, yet it skips the
  // dialog and gives the usual one after the delay.
  if (script.empty() && hasPlayer && !row->question.empty()) return AskPlayer(*row, about, done);
  const std::string answer = said.answer.empty() ? row->answers[0] : said.answer;
  // A delay of 0 takes this way too, so the caller's code after Ask runs before done.
  Clock().AfterReal(said.delay, [=] { done(answer); });
}

std::string StandInAnswer::ProblemOf(const std::string& service, const std::string& answer) {
  const Outside* row = Find(service);
  if (!row) {
    std::string names;
    for (const Outside& one : Services()) names += " " + one.service;
    return "there is no service " + service + ", only" + names;
  }
  const Said said = Read(answer);
  // A row without answers takes any word, as store.code needs for its product names.
  const bool isKnown = row->answers.empty() || said.answer.empty() || said.answer == "never" ||
                       std::find(row->answers.begin(), row->answers.end(), said.answer) != row->answers.end();
  if (said.isUnderstood && isKnown) return "";
  // For social.login and "maybe" this gives "social.login answers never, ok, refused, perhaps
  // late, not maybe".
  std::string answers = "never";
  for (const std::string& one : row->answers) answers += ", " + one;
  return service + " answers " + answers + ", perhaps late, not " + answer;
}
