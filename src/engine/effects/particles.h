// Sparks, smoke, confetti: many small pictures that fly for a moment. Each effect is a model of its own:
//   Object::Instantiate("effects/explosion").SetWorld(place);      plays at each showing
// It takes its chance from `looks` alone, and without a picture nothing is computed but its end.
#pragma once
#include "engine/draw/pen.h"
#include "engine/draw/visual.h"
#include "engine/effects/emitter.h"

class Particles : public Visual {
public:
  bool plays = true;              // at each showing, from the beginning
  bool loops = false;             // until it is stopped, with a burst each time `seconds` are over
  float seconds = 0;              // how long an emitter's rate lasts
  bool realTime = false;          // goes on while the game is paused
  bool follows = false;           // what flies moves with the object; else it is left behind
  std::vector<Emitter> emitters;  // drawn in this order
  FIELDS_OF(Visual, plays, loops, seconds, realTime, follows, emitters)
  Particles() { catchesTaps = false; }

  void Play();
  void Stop();   // nothing new comes; what flies ends its way
  void Clear();  // gone at once, without news

  Signal<> done;         // the last particle has gone
  float Length() const;  // seconds from Play to `done`; throws for one that loops

  void OnEnable() override;
  void Draw(Pen& pen, const Place& place) override;
  Vec2 Size() const override { return {}; }
  std::vector<std::string> SpriteNames() const override;
  bool MayComeLate() const override { return true; }

private:
  struct Flying {
    std::vector<const Sprite*> sprites;
    std::vector<Particle> particles;
  };
  struct Source {  // in the units in which particles fly
    Vec2 at, scale{1, 1};
    float angle = 0;
  };
  double Now() const;
  float Longest() const;
  void EndAt(double time);
  Source SourceAt(Vec2 world, const Place& place) const;
  void EmitNew(const Place& place);
  void EmitSteadily(double from, double to, const Place& place);
  void EmitBurst(double time, const Source& source);
  void Emit(std::size_t emitter, double time, float shareOfBurst, const Source& source);

  std::vector<Flying> flying;  // as many as emitters
  Random dice{1};
  double playsFrom = 0, playsUntil = -1, emittedUntil = 0;  // on the clock of Now()
  Vec2 lastWorld;                                           // where the object was in the last picture
  std::uint32_t ending = 0;                                 // which of the ends that were planned counts
};
