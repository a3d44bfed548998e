// What shows for the first time is painted before: a few milliseconds in each frame, and beside the game. So no frame
// waits for it.
#pragma once
#include <unordered_set>

#include "engine/draw/draw_list.h"
#include "engine/objects/clock.h"

class Paper;

class NewPictures {
public:
  explicit NewPictures(Paper& paper) : paper(paper) {}

  // All that can be seen on the list, with what is still faded out if that is wanted: call it every frame until it says
  // true. What lists hold beyond their windows has time until somebody scrolls there.
  bool PaintInSight(const DrawList& list, bool withFaded, float milliseconds);

  // Windows and effects that come in addition to all else: nobody sees that they show a moment after they are there.
  void PaintAdditions(const DrawList& list);
  void NoteAwaited() { awaited = Time::real; }  // in this frame, by who will show it once it is there
  void NoteAnotherScene() { coming.clear(); }   // its first picture adds to nothing: all of it shows
  bool MayShow(const DrawItem& item) const;
  void NoteShown(const DrawItem& item) const;  // in the frame that is drawn now
  bool IsPainted(const DrawItem& item) const { return item.visual->paintedIn >= firstPass; }
  void NoteForgotten() { firstPass = ++pass, isAllBeyondThere = false; }  // what was painted has left the memory

private:
  Paper& paper;
  int pass = 1;       // one goes through all of a list once, in as many frames as it needs
  int firstPass = 1;  // that counts: what older ones have painted is forgotten
  int frame = 1;      // PaintAdditions begins the next one
  bool isAllBeyondThere = true;
  std::unordered_set<const Object*> coming;  // wholes: a window comes with all that is on it
  double complete = 0;                       // on the real clock: when nothing was coming
  double awaited = 0;                        // ... and when somebody has last waited for what isn't there yet

  using Choice = std::function<bool(const DrawItem&)>;
  bool Paint(std::span<const DrawItem> items, const Choice& isMeant, float milliseconds) const;
  bool PaintOnce(const DrawList& list, const Choice& isMeant, float milliseconds);
  bool IsNewAddition(const DrawItem& item) const;
  void HoldBack(std::span<const DrawItem> items);
};
