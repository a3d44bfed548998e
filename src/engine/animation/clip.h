// Named timelines: how the parts of a puppet or of a model move, with marks that call code. Files in content/clips/
// hold sets of them:
//
//   { "strike": { "length": 0.5, "marks": { "attack": 0.25 },
//                 "parts": { "root": { "x": [[0, 0], [0.25, 16], [0.5, 0]] } } } }
#pragma once
#include <string_view>

#include "engine/animation/curve.h"

class PartName {  // compared as a number
public:
  PartName() = default;
  PartName(std::string_view name);
  PartName(const char* name) : PartName(std::string_view(name)) {}
  const std::string& Text() const;
  bool operator==(const PartName&) const = default;

private:
  int id = 0;  // 0: no name
};
template <>
struct TypeRules<PartName> {
  static void Read(const Json& from, PartName& to);
  static void Write(Json& to, const PartName& from);
};
template <>
struct KeyRules<PartName> {
  static PartName Read(const std::string& text) { return PartName(text); }
  static std::string Write(PartName name) { return name.Text(); }
};
inline const PartName kRoot = "root";  // the whole puppet; of a model the object that plays the clip

struct Motion {  // how far a part is from its rest
  Vec2 at;       // canvas units
  float angle = 0;
  Vec2 scale{1, 1};
  float alpha = 1;
  std::optional<bool> shown;  // none: as it is

  Motion operator+(const Motion& other) const {
    return {at + other.at, angle + other.angle, scale * other.scale, alpha * other.alpha,
            other.shown ? other.shown : shown};
  }
  Motion Mixed(const Motion& other, float share) const;
};

struct PartCurves {
  Curve x, y;     // canvas units from its rest
  Curve angle;    // degrees, counter-clockwise
  Curve scale;    // 1 is its own size
  Curve wide;     // the same, only across: a card that turns
  Curve high;     // ... only up: a lid that opens
  Curve stretch;  // .1 is a tenth higher and as much slimmer, below 0 it is squashed
  Curve alpha;
  Curve shown;  // 1 or 0; only objects know it
  FIELDS(x, y, angle, scale, wide, high, stretch, alpha, shown)

  Motion At(float time) const;
};

struct ClipMark {
  std::string name;
  int index = 0;  // of a mark that comes several times in a clip
  std::string clip;
};

class MarkTimes {  // in files { "attack": 0.2, "hit": [0.3, 0.5, 0.7] }
public:
  struct Mark {
    float time = 0;
    std::string name;
    int index = 0;
  };
  std::vector<Mark> marks;  // by time
};
template <>
struct TypeRules<MarkTimes> {
  static void Read(const Json& from, MarkTimes& to);
  static void Write(Json& to, const MarkTimes& from);
};

struct Clip {
  float length = 1;
  bool loop = false;  // unless the player says otherwise
  std::string next;   // plays when it has ended
  MarkTimes marks;
  OrderedMap<PartName, PartCurves> parts;
  FIELDS(length, loop, next, marks, parts)

  Motion MotionOf(PartName part, double time) const;
};
void CheckClips(const Dictionary<Clip>& clips, const std::string& where);  // throws for what can't be played

const Dictionary<Clip>& ClipSet(const std::string& name);  // content/clips/<name>.json; lives for the whole run
