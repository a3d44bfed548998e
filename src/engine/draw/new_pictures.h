// What shows for the first time is painted before: a few milliseconds in each frame, and beside the game. So no frame
// waits for it.
#pragma once
#include <unordered_set>

#include "engine/draw/draw_list.h"

class Paper;

class NewPictures {
public:
  explicit NewPictures(Paper& paper) : paper(paper) {}

  // All that can be seen on the list, with what is still faded out if that is wanted: call it every frame until it says
  // true. What lists hold beyond their windows has time until somebody scrolls there.
  bool PaintInSight(const DrawList& list, bool withFaded, float milliseconds);

  // Windows and effects that come in addition to all else: nobody sees that they show a moment after they are there.
  void PaintAdditions(const DrawList& list);
  bool MayShow(const DrawItem& item) const;
  void NoteShown(const DrawItem& item) const;  // on the picture that is drawn now
  bool IsPainted(const DrawItem& item) const { return item.visual->painted >= anew; }
  void NoteForgotten() { anew = ++look, isAllBeyondThere = false; }  // what was painted has left the memory

private:
  Paper& paper;
  int look = 1;    // each of all pictures on a list has a number, and takes as many frames as it needs
  int anew = 1;    // the first one since the last NoteForgotten
  int number = 1;  // of the picture that is drawn now
  bool isAllBeyondThere = true;
  std::unordered_set<const Object*> coming;  // wholes: a window comes with all that is on it
  double complete = 0;                       // on the real clock: when nothing was coming

  using Choice = std::function<bool(const DrawItem&)>;
  bool Paint(std::span<const DrawItem> items, const Choice& isMeant, float milliseconds) const;
  bool PaintOnce(const DrawList& list, const Choice& isMeant, float milliseconds);
  bool IsNewAddition(const DrawItem& item) const;
  void HoldBack(std::span<const DrawItem> items);
};
