// What puppets are made of. A rig in content/rigs/ has the places of all parts; a puppet in content/puppets/ says how
// each of them looks:
//
//   { "name": "Dalton", "rig": "person", "plays": { "attack": "shoot" },
//     "parts": { "head": "part/whole?g=👨🏼", "hat": "hat/felt?color=peat&band=gold", "weapon": "weapon/rifle" } }
#pragma once
#include "engine/animation/clip.h"
#include "engine/paint/sprites.h"

struct RigPart {
  PartName name, on = kRoot;  // it moves with that part, and `at` is from there
  Vec2 at, pivot;             // canvas units; it turns about the pivot, which is from `at`
  float angle = 0, scale = 1;
  PartName look;       // whose look of the puppet's it has, when not its own name's
  std::string sprite;  // for puppets that say nothing else
  bool mirrored = false;
  bool isLow = false;       // not in the bust
  bool isOnGround = false;  // a shadow: stays below a leap
  bool aims = false;        // points where the puppet aims
  FIELDS(name, on, at, pivot, angle, scale, look, sprite, AS(mirrored, "mirror"), AS(isLow, "low"),
         AS(isOnGround, "ground"), aims)
};

inline constexpr std::size_t kMostRigParts = 24;
struct Rig {
  std::vector<std::string> clips;  // sets of content/clips/, the first that has a clip counts
  Dictionary<std::string> plays;   // what it plays for a general clip: its "attack" may be a "strike"
  std::vector<RigPart> parts;      // from back to front
  FIELDS(clips, plays, parts)
};

struct PartLook {      // in files the name of a sprite, or { "sprite": ..., "at": ... }
  std::string sprite;  // "" leaves the part out
  Vec2 at;             // from the rig's place
  Vec2 aside;          // only drawn there, so that a face shows: shots leave from where it would be
  std::optional<float> angle;
  float scale = 1;
  FIELDS(sprite, at, aside, angle, scale)
};
struct PartLooks : OrderedMap<PartName, PartLook> {};
template <>
struct TypeRules<PartLooks> {
  static void Read(const Json& from, PartLooks& to);
  static void Write(Json& to, const PartLooks& from);
};

struct PuppetFile {
  std::string name;  // for people: whose looks these are
  std::string rig = "person";
  float size = 1;
  Dictionary<std::string> plays;  // where it differs from its rig
  PartLooks parts;
  Dictionary<PartLooks> skins;  // by name: parts that look different then
  FIELDS(name, rig, size, plays, parts, skins)

  const Clip* FindClip(const std::string& clip) const;  // null when its rig has none of that name
};

// Both read their files once and live for the whole run.
const Rig& FindRig(const std::string& name);
const PuppetFile& FindPuppet(const std::string& name);  // "hero/1"

// A puppet in one of its skins, ready to be posed.
struct PuppetLook {
  struct Part {
    PartName name;
    int on = -1;  // index of the part it moves with, -1: the root
    Vec2 at, aside, pivot;
    float angle = 0, scale = 1;
    const Sprite* sprite = nullptr;  // null: only carries others
    bool mirrored = false, isLow = false, isOnGround = false, aims = false;
  };
  std::vector<Part> parts;  // from back to front
  std::vector<int> order;   // carriers first
  float size = 1;
};
// Who is drawn large is sharp: his pictures have more pixels. Bosses always are.
const PuppetLook& FindPuppetLook(const std::string& puppet, const std::string& skin, bool isSharp = false);
