// The game teaches its first steps in small lessons, one at a time. Screens ask for a lesson when its moment comes, and
// say when the player has done what it asks:
//   TutorialController::Begin(TutorialType::GEMSTONE);
//   TutorialController::Next();      // does nothing when no lesson runs
// A lesson is the file content/tutorials/gemstone.json.
#pragma once
#include <set>

#include "core/ids.h"
#include "core/singleton.h"

class Tutorial;
struct RewardData;

class TutorialController : public Singleton<TutorialController> {
public:
  static bool Begin(TutorialType type);  // false when it isn't due, or when another one runs
  // ... with what it needs, if he lacks that. It is given once: who has spent it elsewhere is taught when he has as
  // much again.
  static bool Begin(TutorialType type, const std::vector<RewardData>& needed);
  static bool IsDue(TutorialType type);  // it will be given once its moment comes
  static void Next();
  static void GiveUp();  // the lesson can't go on; it is offered again when the game has been started anew
  static void StepAside(bool isAside);          // the lesson shows again where it was
  static bool IsTeaching();                     // not while it waits for him to leave a screen
  static bool PointsInto(const Object& group);  // the lesson asks for something in it, now or later
  static void Forget();                         // for another save, which has lessons of its own
  static bool IsActivating() { return CurTutorialType() != TutorialType(); }
  static TutorialType CurTutorialType();

  static bool IsCompleted(TutorialType type);
  static bool IsCompletedAllTutorials();  // not used yet

  // Steps may hold the battle while they are read. The battle listens here.
  Signal<bool> unitsPaused;

  void SetComplete(TutorialType type);  // said by the lesson after its last step

  void OnCreate() override;

private:
  Ref<Tutorial> tutorialInstance;
  TutorialType curTutorialType{};
  std::set<TutorialType> givenUp;
  bool BeginAllowed(TutorialType type);
  bool IsWanted(TutorialType type) const;
  void End();
};
