// The main panel of a screen: it springs up when the screen opens and shrinks away when it closes, while the whole
// screen fades. Both go on while the game is paused. One that is higher than the screen is drawn smaller, and one over
// a lane, which takes only a part of a wide screen, as large as elsewhere. One that sells for money stands a little
// higher or lower where its price would come up under the finger that was tapping before.
#pragma once
#include <optional>

#include "engine/draw/frames.h"

class BaseUI;

class AnimationPopupUI : public Component {
public:
  std::optional<Ease> openEase = Ease::OUT_BACK;  // null: it stands there at once, and leaves at once
  std::optional<Ease> closeEase = Ease::IN_BACK;  // null: it leaves at once
  FIELDS(openEase, closeEase)

  void PlayAnimationClose(Action done);  // fingers reach nothing on the screen any more
  bool IsClosing() const { return isClosing; }

  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override { FitScreen(); }
  void OnDisable() override;

private:
  Ref<BaseUI> screen;
  Ref<Group> canvasGroup;
  Ref<Object> inputStop;  // lies over the closing screen
  bool isClosing = false;
  int animations = 0;  // counts them: a later one ends an earlier
  float size = 1;      // of the open panel
  float moved = 0;     // there, so that all of it is seen
  float aside = 0;     // from the finger
  void FitScreen();
  float RoomToMove() const;  // up and down from the middle
  float WayFromFinger() const;
  void PlayAnimationOpen();
  struct Motion {
    float seconds;
    Ease ease;
  };
  void ScaleAndFade(float to, Motion scaling, Motion fading, Action done = nullptr);
};
