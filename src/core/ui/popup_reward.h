// What the player has received: one cell after the other, then a tap anywhere closes it. What comes while it is open
// joins what is there. Heroes who have joined the player are greeted above the cells.
#pragma once
#include "core/ui/base_ui.h"

class PopupReward : public BaseUI {
public:
  using LoadCell = std::function<void(Object& cell, int index)>;
  struct Options {
    std::string title = {};  // what they are for; what comes for something else while it is open takes it away
    bool isPlaySfxRewards = true;
    float delayHide = 0;  // seconds until it goes by itself; 0: it waits for a tap
    float held = .6f;     // seconds: who taps on doesn't close what he hasn't seen yet
    std::vector<std::function<void(Object& greeting)>> newHeroes = {};
    // Of the screen below, on a canvas above this one: they come in place of the hint. Who then taps beside them leaves
    // that screen, too.
    Ref<Object> buttons = {};
  };
  void Open(int count, LoadCell load, Options options);

  // What tells of itself when it is tapped asks this first. Above "Tap to continue" it tells once: true means that this
  // tap went on.
  static bool GoesOn(Object& tapped);

  void Back() override;
  void Close() override;

  FIELDS_OF(BaseUI, btnBackground, title, newHeroes, groupCell, hint)
  void OnCreate() override;

private:
  Ref<Button> btnBackground;
  Ref<Object> title;
  Ref<Cells> newHeroes, groupCell;
  Ref<Object> hint;                                      // "Tap to continue"
  std::vector<std::function<void(Object& cell)>> loads;  // one for each cell
  int greeted = 0;                                       // heroes
  std::string purpose;                                   // the title; "" for rewards of several kinds
  Ref<Object> buttons;
  Ref<Object> told;      // what was tapped last
  double heldUntil = 0;  // real time

  Routine Reveal(std::size_t first);
  Object& CellAt(int index);  // in its slot
  void Greet(const Options& options);
  void SetCanClose(bool on);
};
