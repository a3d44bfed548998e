#include <algorithm>
#include <tuple>

#include "engine/contacts/body.h"
#include "engine/contacts/shape.h"
#include "engine/objects/engine_access.h"
#include "engine/objects/model.h"
#include "engine/objects/switched_on.h"

COMPONENT(Body)

class PathOf {  // where a fast body came from
public:
  static Vec2 Take(Body& body, Vec2 centre) {
    const std::uint32_t enabling = EngineAccess::Enabling(body);
    const Vec2 path = body.lastEnabling == enabling ? body.lastPlace - centre : Vec2{};
    body.lastPlace = centre;
    body.lastEnabling = enabling;
    return path;
  }
};

namespace {
constexpr int kLayers = 32;
std::uint32_t meets[kLayers];  // for each layer a bit for each that it meets

struct Located {  // a body where it is in this step
  Body* body;
  Shape shape;
};
struct Locations {             // of one layer, in creation order
  std::vector<Bounds> bounds;  // apart from the rest: most pairs are told apart by them alone
  std::vector<Located> located;

  std::size_t Count() const { return located.size(); }
  void Clear() {
    bounds.clear();
    located.clear();
  }
  void Add(Body& body) {
    Shape shape = ShapeOf(body);
    if (body.fast) shape.path = PathOf::Take(body, shape.centre);
    bounds.push_back(shape.Around());
    located.push_back({&body, shape});
  }
};

struct Side {  // one of two bodies that touch
  Ref<Body> body;
  std::uint32_t serial, enabling;
  bool told = false;  // that the contact began, so it wants to hear that it ends

  explicit Side(Body& body) : body(body), serial(body.serial), enabling(EngineAccess::Enabling(body)) {}
  bool StillOn() const { return body && EngineAccess::Enabling(*body) == enabling; }
};

struct Contact {
  Side older, younger;
  Nearness nearness;
  bool youngerIsFast = false;

  auto Key() const { return std::tie(older.serial, younger.serial, older.enabling, younger.enabling); }
  bool operator<(const Contact& other) const { return Key() < other.Key(); }
  auto TellingOrder() const {
    const Side &first = youngerIsFast ? younger : older, &second = youngerIsFast ? older : younger;
    return std::tuple(first.serial, nearness.along, nearness.distance, second.serial);
  }
};
struct LayerPair {
  std::vector<Contact> now, before;  // sorted
};
LayerPair layerPairs[kLayers][kLayers];  // [lower layer][higher layer]

// ---- finding
Contact MakeContact(const Located& one, const Located& other) {
  const bool oneIsOlder = one.body->serial < other.body->serial;
  const Located &older = oneIsOlder ? one : other, &younger = oneIsOlder ? other : one;
  return {.older = Side(*older.body),
          .younger = Side(*younger.body),
          .nearness = NearestOnPath(one.shape, other.shape),
          .youngerIsFast = younger.body->fast && !older.body->fast};
}

// Bodies of few against those of many: the cost grows with the crowd, not with its square.
void FindContacts(const Locations& few, const Locations& many, std::vector<Contact>& found) {
  found.clear();
  for (std::size_t i = 0; i < few.Count(); ++i)
    for (std::size_t k = &few == &many ? i + 1 : 0; k < many.Count(); ++k)
      if (few.bounds[i].Meets(many.bounds[k]) && Overlap(few.located[i].shape, many.located[k].shape))
        found.push_back(MakeContact(few.located[i], many.located[k]));
  if (!std::is_sorted(found.begin(), found.end())) std::sort(found.begin(), found.end());
}

struct Changes {
  std::vector<Contact*> ended, begun;
};

// What is only in the old list has ended, what is only in the new one has begun.
void Compare(LayerPair& pair, Changes& changes) {
  auto old = pair.before.begin(), fresh = pair.now.begin();
  while (old != pair.before.end() || fresh != pair.now.end()) {
    if (fresh == pair.now.end() || (old != pair.before.end() && *old < *fresh)) {
      changes.ended.push_back(&*old++);
    } else if (old == pair.before.end() || *fresh < *old) {
      changes.begun.push_back(&*fresh++);
    } else {
      fresh->older.told = old->older.told;
      fresh->younger.told = old->younger.told;
      ++old, ++fresh;
    }
  }
}

// ---- telling
void TellSide(Side& to, const Side& about, bool begins) {
  const auto hears = [&] { return to.StillOn() && (begins ? about.StillOn() : bool(about.body)); };
  if (!hears() || (!begins && !to.told)) return;
  to.told = begins;
  const auto& components = EngineAccess::Components(to.body->object);
  for (std::size_t i = 0; i < components.size() && hears(); ++i) {
    Component* component = components[i].get();
    if (!component) continue;
    if (begins)
      GuardHook("OnEnter", *component, [&] { component->OnEnter(*about.body); });
    else
      GuardHook("OnExit", *component, [&] { component->OnExit(*about.body); });
  }
}

void Tell(std::vector<Contact*>& pairs, bool begins) {
  std::sort(pairs.begin(), pairs.end(),
            [](const Contact* a, const Contact* b) { return a->TellingOrder() < b->TellingOrder(); });
  for (Contact* contact : pairs) {
    Side& first = contact->youngerIsFast ? contact->younger : contact->older;
    Side& second = contact->youngerIsFast ? contact->older : contact->younger;
    TellSide(first, second, begins);
    TellSide(second, first, begins);
  }
}
}  // namespace

void LetMeet(Layer one, Layer other) {
  meets[one.index] |= 1u << other.index;
  meets[other.index] |= 1u << one.index;
}

void StepContacts() {
  static Locations byLayer[kLayers];
  for (Locations& locations : byLayer) locations.Clear();
  for (Body* body : bodiesOn.All())
    if (const int layer = body->object.layer.index; meets[layer]) byLayer[layer].Add(*body);

  Changes changes;
  for (int one = 0; one < kLayers; ++one)
    for (int other = one; other < kLayers && meets[one] >> other; ++other) {
      LayerPair& pair = layerPairs[one][other];
      const bool oneIsSmaller = byLayer[one].Count() <= byLayer[other].Count();
      const Locations &few = byLayer[oneIsSmaller ? one : other], &many = byLayer[oneIsSmaller ? other : one];
      if (!(meets[one] >> other & 1) || (few.Count() == 0 && pair.now.empty())) continue;
      std::swap(pair.now, pair.before);
      FindContacts(few, many, pair.now);
      Compare(pair, changes);
    }
  Tell(changes.ended, false);
  Tell(changes.begun, true);
}

// ---- queries
namespace {
std::vector<Body*> Query(const Shape& shape, Layer layer, std::size_t limit) {
  std::vector<Body*> found;
  const Bounds bounds = shape.Around();
  for (Body* body : bodiesOn.All()) {
    if (found.size() == limit) break;
    if (body->object.layer != layer) continue;
    const Shape other = ShapeOf(*body);
    if (bounds.Meets(other.Around()) && Overlap(shape, other)) found.push_back(body);
  }
  return found;
}
}  // namespace

std::vector<Body*> BodiesInCircle(Vec2 centre, float radius, Layer layer, std::size_t limit) {
  return Query({.centre = centre, .radius = radius}, layer, limit);
}

std::vector<Body*> BodiesInBox(Vec2 centre, Vec2 size, float angle, Layer layer, std::size_t limit) {
  return Query({.centre = centre, .half = size * .5f, .axis = Vec2{1, 0}.Turned(angle)}, layer, limit);
}

LineHit FirstOnLine(Vec2 from, Vec2 to, Layer layer) {
  LineHit first;
  float nearest = 2;
  for (Body* body : bodiesOn.All()) {
    if (body->object.layer != layer) continue;
    const float along = LineEnters(from, to - from, ShapeOf(*body)).value_or(nearest);
    if (along >= nearest) continue;
    nearest = along;
    first = {body, from + (to - from) * along};
  }
  return first;
}
