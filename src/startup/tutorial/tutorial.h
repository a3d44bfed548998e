// One lesson: steps that are shown one after the other.
//   { "Tutorial": { "type": "WELCOME" }, "Canvas": { ... }, "children": [
//       { "name": "bgShield", "use": "cells/shield" },
//       { "name": "step", "shown": false, "TutorialStepWithNext": {}, "children": [ ... ] }, ... ] }
#pragma once
#include "core/ids.h"
#include "engine/engine.h"

class TutorialController;
class TutorialMessage;
class Tutorial;

// Who has already found out by himself what a step teaches isn't led through it.
ENUM(LessonSubject, NONE, IDLE_REWARDS, MISSIONS, EVOLVING)

class TutorialStep : public Component {
public:
  float delayStartTime = 0.2f;
  bool isPauseUnits = false;  // the battle waits while it is shown
  LessonSubject teaches = LessonSubject::NONE;
  FIELDS(delayStartTime, isPauseUnits, teaches)

  virtual void Init(Tutorial& tutorial);
  void Show();
  void ShowAgain(bool isDark);  // at once, as soon as the lesson shows
  void Hide() { object.Hide(); }
  virtual bool IsAsking() const { return object.Shown(); }  // the player knows what to do
  virtual bool IsEnough() { return true; }                  // what he has just done is all that it asks
  virtual bool PointsInto(const Object& /*group*/) const { return false; }
  virtual bool Invites() const { return false; }           // he does it whenever he likes
  virtual bool LeavesFree() const { return !IsAsking(); }  // he can do what he likes
  virtual float Dark() const { return Opacity(); }         // the share of its shade that shows: 0 to 1
  void OnEnable() override;
  void OnDisable() override;

protected:
  virtual void SetMessage() {}  // in the player's language
  void GoOn();                  // to the next step, although this one was not done
  void InviteAgain();           // back to the last step that did
  float Opacity() const;
  void Appear();  // fades in, as dark as the lesson's shield was
  Ref<TutorialMessage> message;

private:
  Ref<Tutorial> controller;
  double paintedSince = 0;  // on the real clock; 0: not yet
  bool IsPainted();
  void ShowAfter(float delay);
  void ShowOnceDrawn();
};

class Tutorial : public Component {
public:
  TutorialType type{};
  float delayTimeStart = 1;
  FIELDS(type, delayTimeStart, bgShield, AS(steps, "step"))

  void OnFrame() override;
  void Begin(TutorialController& by);
  void Next();      // the player did what the current step asks; before it asks nothing counts
  void NextStep();  // in any case
  void InviteAgain();
  void StepAside(bool isAside);
  void Complete();
  bool IsCovered() const;
  bool PointsInto(const Object& group) const;
  void End();  // what shows of it fades
  // Fingers reach nothing between two steps. The screen stays as dark as they are, but for a pause that lets it be
  // seen: then it becomes bright, and dark again with the next step.
  void RaiseShield(bool isDark);
  float DropShield();  // how dark it was: 0 to 1
  void FadeShield() { isDarkening = false; }
  void LetFingersThrough() { bgShield->catchesTaps = false; }  // to the next step, which can't be seen yet
  bool IsCurrent(const TutorialStep& step) const { return !isOver && steps.at(curStepIndex).Get() == &step; }
  TutorialController& Controller() { return *controller; }

private:
  Ref<TutorialController> controller;
  Ref<Area> bgShield;
  float darkness = 0;        // in the file
  bool holdsFingers = true;  // ... too: not where a fight goes on below it
  float dark = 0;            // the share of its darkness that shows
  bool isDarkening = false, isOver = false;
  double asked = 0;  // on the real clock: when its step last did
  std::vector<Ref<TutorialStep>> steps;
  std::size_t curStepIndex = 0;
  void ShowCurrentStep();
};

// A text that fades in.
class TutorialMessage : public Component {
public:
  float speed = 3;  // opacity per second
  FIELDS(speed, canvasGroup, panel, textMessage, hint)

  Ref<Group> canvasGroup;
  Ref<Image> panel;
  Ref<Text> textMessage;
  Ref<Object> hint;          // below the text: how to go on
  void ShowHint(bool isOn);  // where the layout has none yet
  float HintGrowth() const;  // so much higher it stands with the hint
  void SetMessage(const std::string& text) { textMessage->text = text; }

  void OnCreate() override { height = panel->size.y; }
  void OnEnable() override { canvasGroup->alpha = 0; }
  void OnFrame() override;

private:
  bool isHintShown = false;
  float height = 0;  // without it
};
