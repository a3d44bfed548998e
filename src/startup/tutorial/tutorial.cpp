#include "startup/tutorial/tutorial.h"

#include <algorithm>
#include <ranges>

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/services/analytics.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_mission_data.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/draw/screen_change.h"
#include "startup/tutorial/tutorial_controller.h"

COMPONENT(Tutorial)
COMPONENT(TutorialStep)
COMPONENT(TutorialMessage)

namespace {
constexpr float kMoment = .2f;         // seconds, in which nobody could see anything
constexpr float kPaintingInFrame = 2;  // milliseconds

bool IsKnown(const Ref<TutorialStep>& step) {
  switch (step->teaches) {
    case LessonSubject::NONE: return false;
    case LessonSubject::IDLE_REWARDS: {
      const UserMission* collect = User().missions.daily.GetData(MissionType::COLLECT_IDLE_REWARDS);
      return collect && collect->progress > 0;
    }
    case LessonSubject::MISSIONS: return User().missions.daily.GetCompletedPoints() > 0;
    case LessonSubject::EVOLVING:
      return std::ranges::any_of(User().heroes.acquired,
                                 [](const auto& hero) { return hero.second.quality > int(Quality::COMMON); });
  }
  return false;
}
}  // namespace

// ---- a lesson. Its delays run on the controller, because steps are hidden while they wait.
void Tutorial::Begin(TutorialController& by) {
  controller = by;
  std::erase_if(steps, IsKnown);
  darkness = bgShield->tint.a;
  holdsFingers = bgShield->catchesTaps;
  RaiseShield(false);
  // Begun now, they are painted before the next battle's road, which the home screen asks for.
  for (const Ref<TutorialStep>& step : steps) PaintAhead(step->object, 0);
  PostEvent(EventID::BeginTutorial, type);
  by.After(delayTimeStart, [lesson = Ref(*this)] {
    if (lesson) lesson->ShowCurrentStep();
  });
}

void Tutorial::ShowCurrentStep() {
  if (isOver) return;
  for (const Ref<TutorialStep>& step : steps) {
    if (step->object.Shown()) dark = std::max(dark, step->Dark());  // the screen stays as dark as that was
    step->Hide();
  }
  steps.at(curStepIndex)->Init(*this);
  steps.at(curStepIndex)->Show();
}

void Tutorial::Next() {
  TutorialStep& step = *steps.at(curStepIndex);
  if (step.IsAsking() && step.IsEnough()) NextStep();
}

void Tutorial::RaiseShield(bool isDark) {
  isDarkening = isDark;
  bgShield->catchesTaps = holdsFingers;
  bgShield->tint.a = darkness * dark;
  bgShield->object.Show();
}

float Tutorial::DropShield() {
  bgShield->object.Hide();
  return std::exchange(dark, 0);
}

void Tutorial::OnFrame() {
  if (steps.at(curStepIndex)->IsAsking()) asked = Time::real;
  if (!bgShield->object.Shown()) return;
  const float way = Time::frame / kMoment;
  dark = std::clamp(dark + (isDarkening ? way : -way), 0.f, 1.f);
  bgShield->tint.a = darkness * dark;
  if (dark == 0 && !isDarkening && !bgShield->catchesTaps) bgShield->object.Hide();
}

// It comes back while the window that it has made room for closes: it darkens the screen as that one lets it go.
void Tutorial::StepAside(bool isAside) {
  if (object.Shown() != isAside) return;
  constexpr double kLately = .5;  // seconds: what comes may have covered for some frames what the step points at
  TutorialStep& step = *steps.at(curStepIndex);
  if (step.object.Shown()) step.ShowAgain(!step.Invites() && !Time::Reached(Time::real, asked + kLately));
  const Ref<UIManager> screens = UIManager::Instance();
  dark = isDarkening && !(screens && screens->IsClosing()) ? 1 : 0;
  bgShield->tint.a = darkness * dark;
  object.SetShown(!isAside);
}

void Tutorial::End() {
  isOver = true;
  steps.at(curStepIndex)->Enable(false);
  Group& all = object.Add<Group>();
  all.catchesTaps = false;
  Animate(object, kMoment, [&all](float part) { all.alpha = 1 - part; }, {.realTime = true});
  Controller().AfterReal(kMoment, [lesson = Ref(*this)] {
    if (lesson) lesson->object.Destroy();
  });
}

bool Tutorial::PointsInto(const Object& group) const {
  return std::ranges::any_of(steps | std::views::drop(curStepIndex),
                             [&](const Ref<TutorialStep>& step) { return step->PointsInto(group); });
}

bool Tutorial::IsCovered() const {
  const TutorialStep& step = *steps.at(curStepIndex);
  return !object.Shown() || (step.object.Shown() && step.LeavesFree());
}

void Tutorial::NextStep() {
  if (curStepIndex + 1 == steps.size()) return Complete();
  ++curStepIndex;
  ShowCurrentStep();
}

void Tutorial::InviteAgain() {
  for (std::size_t i = curStepIndex; i-- > 0;) {
    if (!steps[i]->Invites()) continue;
    curStepIndex = i;
    return ShowCurrentStep();
  }
}

void Tutorial::Complete() {
  const TutorialType done = type;  // this lesson ends here
  User().profile.SetCompleteTutorial(done);
  controller->SetComplete(done);
  PostEvent(EventID::CompleteTutorial, done);
  Service<Analytics>().ReportEvent("complete_tutorial_" + std::to_string(int(done)));
}

// ---- its steps
void TutorialStep::Init(Tutorial& tutorial) {
  controller = tutorial;
  const std::vector<TutorialMessage*> messages = object.FindBelow<TutorialMessage>();
  if (!messages.empty()) message = messages.front();
}

void TutorialStep::Show() {
  controller->RaiseShield(delayStartTime <= kMoment);
  paintedSince = 0;
  ShowAfter(delayStartTime);
}

void TutorialStep::ShowAgain(bool isDark) {
  Hide();
  controller->RaiseShield(isDark);
  paintedSince = 0;
  ShowAfter(0);
}

// For some seconds at most, as all that waits for pictures: meanwhile fingers reach nothing, and a phone may have ended
// the worker that paints them.
bool TutorialStep::IsPainted() {
  constexpr double kLongest = 5;
  if (paintedSince == 0) paintedSince = Time::real;
  return PaintAhead(object, kPaintingInFrame) || Time::Reached(Time::real, paintedSince + kLongest);
}

void TutorialStep::ShowAfter(float delay) {
  controller->Controller().After(delay, [step = Ref(*this)] {
    if (!step || !step->controller->IsCurrent(*step)) return;  // the player was quicker
    // What it points at may still be opening, and its own pictures being painted: until it can be seen the screen stays
    // as it is.
    const Ref<UIManager> screens = UIManager::Instance();
    const bool isMoving = screens && (screens->IsOpening() || screens->IsClosing());
    const bool canShow = step->controller->object.Shown() && !isMoving && !IsAnythingChanging();
    if (!canShow || !step->IsPainted()) return step->ShowAfter(0);
    step->object.Get<Group>().alpha = 0;
    step->controller->LetFingersThrough();
    step->object.Show();  // it may find that there is nothing left to do, and be over at once
    if (step) step->ShowOnceDrawn();
  });
}

// Its dark takes the place of the lesson's in one frame: else the whole screen would flash. While a window still opens
// or closes over what it points at, it has none: then the lesson's fades.
void TutorialStep::ShowOnceDrawn() {
  if (!controller->IsCurrent(*this) || !object.Shown()) return;
  if (!IsPainted())
    return controller->Controller().After(0, [step = Ref(*this)] {
      if (step) step->ShowOnceDrawn();
    });
  if (IsAsking()) return Appear();
  object.Get<Group>().alpha = 1;
  controller->FadeShield();
}

void TutorialStep::Appear() {
  Group& all = object.Get<Group>();
  const float from = controller->DropShield();
  all.alpha = from;
  const auto step = [&all, from](float part) { all.alpha = 1 - (1 - from) * (1 - part); };
  if (from < 1) Animate(object, kMoment, step, {.realTime = true});
}

float TutorialStep::Opacity() const { return object.Get<Group>().alpha; }

void TutorialStep::GoOn() { controller->NextStep(); }
void TutorialStep::InviteAgain() { controller->InviteAgain(); }

// Also when the player comes back from the settings, perhaps with another language.
void TutorialStep::OnEnable() {
  SetMessage();
  if (isPauseUnits) controller->Controller().unitsPaused(true);
}

void TutorialStep::OnDisable() {
  if (isPauseUnits && controller) controller->Controller().unitsPaused(false);
  object.Get<Group>().alpha = 1;  // whoever hides it ends its fading, too
}

namespace {
constexpr float kTextRises = 24;  // where the hint stands below it
}

float TutorialMessage::HintGrowth() const {
  constexpr float kRim = 14;
  return std::max(0.f, textMessage->Size().y + 2 * (kTextRises + kRim) - height);
}

void TutorialMessage::ShowHint(bool isOn) {
  constexpr float kHintRises = 33;  // above the lower edge
  if (std::exchange(isHintShown, isOn) == isOn) return;
  hint->SetShown(isOn);
  panel->size.y = height + (isOn ? HintGrowth() : 0);
  hint->position.y = kHintRises - panel->size.y / 2;
  textMessage->object.position.y += isOn ? kTextRises : -kTextRises;
}

void TutorialMessage::OnFrame() { canvasGroup->alpha = std::min(1.f, canvasGroup->alpha + speed * Time::frame); }

namespace {
// Goes on at a tap. Other steps wait until the player has done something in the game.
class TutorialStepWithNext : public TutorialStep {
public:
  FIELDS_OF(TutorialStep, btnNext)
  void OnCreate() override {
    btnNext->clicked.Connect(*this, [this] { GoOn(); });
  }
  bool IsEnough() override { return false; }  // who lets go of what he held when it came hasn't read it
  void OnEnable() override {
    TutorialStep::OnEnable();
    BackPressed().Connect(*this, [this] { message->hint->Get<Clips>().Play("bump"); });  // a tap goes on
  }

private:
  Ref<Button> btnNext;
};
COMPONENT(TutorialStepWithNext)

// Its text may call the player by his name: {0}.
class StepWelcome : public TutorialStepWithNext {
public:
  void Init(Tutorial& tutorial) override {
    TutorialStepWithNext::Init(tutorial);
    greeting = message->textMessage->text;
  }

protected:
  void SetMessage() override { message->SetMessage(Localize(greeting, User().profile.userName)); }

private:
  std::string greeting;
};
COMPONENT(StepWelcome)
}  // namespace
