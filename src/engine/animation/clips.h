// Plays named clips: they move the parts of the puppet on this object or, without one, the objects below it of the same
// names, and their marks call code. All runs the same without a picture; fights hang on it.
//
//   "Clips": { "sets": ["screen"], "play": "toast" }                      in a model
//   clips->marked.Connect(*this, [this](const ClipMark& mark) { if (mark.name == "attack") Hit(); });
//   clips->Play("attack", {.speed = 1.5f});
//
// In each frame all players play on first; then they tell what began, which marks were passed and what ended. So a
// listener may start another clip. One that is replaced before its end tells no end.
#pragma once
#include <array>

#include "engine/animation/clip.h"
#include "engine/animation/moved_objects.h"
#include "engine/objects/signal.h"

struct PlayOptions {
  int track = 0;             // 0 or 1: they play side by side, their motions add up
  std::optional<bool> loop;  // as the clip says
  float speed = 1;
  float mix = .08f;  // eases over from what played before, in seconds; looks only
};

class Clips final : public Component {
public:
  Signal<const std::string&> started, ended;  // the clip's name; a looping clip ends once a lap
  Signal<const ClipMark&> marked;

  void Play(const std::string& clip, PlayOptions options = {});  // from its beginning; throws for an unknown one
  void Clear();                                                  // at once back to how all was built
  void Hold(bool isHeld);  // what plays now stands still, or goes on at its own speed

  const std::string& Current(int track = 0) const;  // "" when there is none; stays after a clip's end, as its pose does
  bool IsOver(int track = 0) const;                 // nothing plays there, or it has reached its end
  bool Has(const std::string& clip) const { return FindClip(clip); }
  float Length(const std::string& clip) const;                           // seconds at speed 1
  float MarkTime(const std::string& clip, std::string_view mark) const;  // ... until its first one; else its length

  Motion MotionOf(PartName part) const;

  FIELDS(sets, clips, play, start, realTime, hidesAtEnd)
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;  // hidden players play nothing and start afresh

private:
  friend void StepClips();
  struct Track {
    const Clip* clip = nullptr;
    std::string name;
    double at = 0, played = 0;  // seconds into this lap, seconds since it began
    float speed = 1;
    bool loops = false, isOver = false, isTold = false, isHeld = false;
    bool isFreshLap = true;  // a mark at 0 is still to come
    std::uint64_t sinceFrame = 0;
    const Clip* before = nullptr;  // what it eases over from
    double beforeAt = 0;
    float mix = 0;
  };
  struct News {
    enum Kind { STARTED, MARKED, ENDED, HIDE } kind;
    Ref<Clips> player;
    std::uint32_t showing;
    ClipMark mark;
  };
  using NewsList = std::vector<News>;

  std::vector<std::string> sets;  // of content/clips/
  Dictionary<Clip> clips;         // of this model alone; they come before those of the sets
  std::string play;               // at every showing
  float start = 0;                // seconds into it, so that neighbours don't move in step
  bool realTime = false;          // goes on while the game is paused
  bool hidesAtEnd = false;        // hides its object when a clip on track 0 has ended

  std::array<Track, 2> tracks;
  MovedObjects moved;
  bool movesObjects = false;  // not the parts of a puppet

  const Clip* FindClip(const std::string& name) const;
  Track Begun(const Track& before, const std::string& name, const Clip& clip, const PlayOptions& options) const;
  void Advance(NewsList& news);
  void Advance(Track& track, double seconds, NewsList& news);
  void FinishLap(Track& track, NewsList& news);
  void PlayTo(Track& track, double to, NewsList& news);
  void TellMarks(const Track& track, double to, NewsList& news);
  void GoOn(Track& track, NewsList& news);
  void Add(NewsList& news, News::Kind kind, ClipMark mark);
  void MoveObjects();
  static void Tell(const News& news);
};

void StepClips();
