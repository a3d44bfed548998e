// Every screen and popup. The screen manager opens it by its key (ui_manager.h); it closes itself.
//   class LWin : public BaseUI { ... };      content/ui/ui_win.json: { "LWin": {}, "children": [ ... ] }
// A child with an AnimationPopupUI is its main panel, which moves when the screen opens and closes.
#pragma once
#include "core/ui/dot.h"
#include "engine/engine.h"  // every screen needs its widgets

class AnimationPopupUI;

class BaseUI : public Component {
public:
  virtual void Close();  // a screen that is closing or hidden is left alone
  virtual void Back();   // the device's back key; closes what may be left, else says how to go on
  virtual bool IsBackable() const { return object.Shown(); }
  virtual void CheckNotify() {}                      // refreshes its red dots
  virtual Dot Waiting() const { return Dot::NONE; }  // on its pages, for the tab that opens it; also while it is hidden

  // A screen made of parts that are screens themselves gives each of them itself as its controller.
  void Initialize(BaseUI& owner);
  virtual void Initialize() {}

  bool IsClosing() const;
  bool Stays() const { return object.Shown() && !IsClosing(); }
  bool IsInSight() const;  // a screen is there before its pictures are painted
  void FinishClosing();    // at once

  bool isPlaySfxClose = false;
  bool isPlayAnimationClose = true;
  FIELDS(isPlaySfxClose, isPlayAnimationClose)

  // How the screen manager opened it.
  bool isOverlay = false, isBackable = true, isPoolingWhenClose = false;
  bool isLoadFromResources = false;  // by its key; else it is a part of something else, and only hides

protected:
  // What follows it, such as "models/maps/lane_1" of the battle: painted while he looks at this one, he won't wait for
  // it.
  Routine PaintNext(std::string model);

  Ref<BaseUI> controller;

private:
  friend class AnimationPopupUI;
  Ref<AnimationPopupUI> mainView;
};
