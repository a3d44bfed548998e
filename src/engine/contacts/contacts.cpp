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

// Tells a body from others, and from itself after it was hidden.
using Showing = std::uint64_t;
Showing ShowingOf(const Body& body) { return Showing(body.serial) << 32 | EngineAccess::Enabling(body); }

struct Located {  // a body where it is in this step
  Body* body;
  Showing showing;
  Shape shape;
  bool StillOn() const { return ShowingOf(*body) == showing; }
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
    Shape& shape = located.emplace_back(&body, ShowingOf(body), ShapeOf(body)).shape;
    if (body.fast) shape.path = PathOf::Take(body, shape.centre);
    bounds.push_back(shape.Around());
  }
};

struct Side {  // one of two bodies that touch
  Ref<Body> body;
  Showing showing;
  explicit Side(const Located& at) : body(*at.body), showing(at.showing) {}
  bool StillOn() const { return body && ShowingOf(*body) == showing; }
};

// Small: every step goes through all of them.
struct Contact {
  Side one, other;  // in the order of their layers
  Nearness nearness;
  std::uint32_t lastStep;     // in which it was found
  bool isOtherFirst;          // to be told
  bool isSecondTold = false;  // that it began, so it wants to hear that it ends

  const Side& First() const { return isOtherFirst ? other : one; }
  const Side& Second() const { return isOtherFirst ? one : other; }
  auto Key() const { return std::pair(one.showing, other.showing); }
  auto TellingOrder() const { return std::tuple(First().showing, nearness.along, nearness.distance, Second().showing); }
};
struct LayerPair {
  std::vector<Contact> lasting;  // by key
  std::vector<Contact> begun;    // in this step
  bool isAnyOver = false;
};
LayerPair layerPairs[kLayers][kLayers];  // [lower layer][higher layer]
std::uint32_t step = 0;                  // counts them

struct Beginning {  // two that begin to touch; it becomes a contact when somebody hears of it
  const Located *one, *other;
  Nearness nearness;
  bool isOtherFirst;
  LayerPair* pair;

  const Located& First() const { return isOtherFirst ? *other : *one; }
  const Located& Second() const { return isOtherFirst ? *one : *other; }
  auto Order() const { return std::tuple(nearness.along, nearness.distance, Second().showing); }  // for the first
};
struct Changes {
  std::vector<Contact*> ended;
  std::vector<Beginning> begun;
};

// ---- finding
// A fast one is told first, else the older one.
bool IsOtherFirst(const Located& one, const Located& other) {
  return one.body->fast == other.body->fast ? other.showing < one.showing : other.body->fast;
}

// What began in the last step lasts now, and what ended then is forgotten.
void TakeOver(LayerPair& pair) {
  std::vector<Contact>& lasting = pair.lasting;
  if (pair.isAnyOver) std::erase_if(lasting, [](const Contact& contact) { return contact.lastStep != step - 1; });
  if (pair.begun.empty()) return;
  std::ranges::sort(pair.begun, {}, &Contact::Key);
  const auto known = std::ssize(lasting);
  lasting.insert(lasting.end(), pair.begun.begin(), pair.begun.end());
  std::ranges::inplace_merge(lasting, lasting.begin() + known, {}, &Contact::Key);
  pair.begun.clear();
}

// Finds lasting contacts by key, at once when they are asked for in their order.
class Search {
public:
  explicit Search(std::vector<Contact>& lasting) : lasting(lasting), next(lasting.begin()) {}
  Contact* Find(const Located& one, const Located& other) {
    const std::pair key(one.showing, other.showing);
    if (next == lasting.end() || next->Key() != key) next = std::ranges::lower_bound(lasting, key, {}, &Contact::Key);
    return next != lasting.end() && next->Key() == key ? &*next++ : nullptr;
  }

private:
  std::vector<Contact>& lasting;
  std::vector<Contact>::iterator next;
};

// Bodies of few against those of many: the cost grows with the crowd, not with its square.
void FindContacts(const Locations& ones, const Locations& others, LayerPair& pair, Changes& changes) {
  TakeOver(pair);
  Search search(pair.lasting);
  std::size_t found = 0;
  const auto meet = [&](const Located& one, const Located& other) {
    if (!Overlap(one.shape, other.shape)) return;
    if (Contact* contact = search.Find(one, other)) {
      ++found;
      contact->lastStep = step;
      contact->nearness = NearestOnPath(one.shape, other.shape);
    } else {
      changes.begun.push_back({&one, &other, NearestOnPath(one.shape, other.shape), IsOtherFirst(one, other), &pair});
    }
  };
  const bool isSwapped = ones.Count() > others.Count();
  const Locations &few = isSwapped ? others : ones, &many = isSwapped ? ones : others;
  const Bounds* const bounds = many.bounds.data();
  const std::size_t count = many.Count();
  for (std::size_t i = 0; i < few.Count(); ++i) {
    const Bounds around = few.bounds[i];
    for (std::size_t k = &few == &many ? i + 1 : 0; k < count; ++k)
      if (around.Meets(bounds[k]))
        isSwapped ? meet(many.located[k], few.located[i]) : meet(few.located[i], many.located[k]);
  }
  pair.isAnyOver = found < pair.lasting.size();
  if (!pair.isAnyOver) return;
  for (Contact& contact : pair.lasting)
    if (contact.lastStep != step) changes.ended.push_back(&contact);
}

// ---- telling
template <class Hears>
void TellComponents(const Side& to, const Side& about, const char* hook, void (Component::*tell)(Body&),
                    const Hears& hears) {
  if (!hears()) return;
  const auto& components = EngineAccess::Components(to.body->object);
  for (std::size_t i = 0; i < components.size() && hears(); ++i)
    if (Component* component = components[i].get())
      GuardHook(hook, *component, [&] { (component->*tell)(*about.body); });
}

void TellEnd(const Side& to, const Side& about) {
  TellComponents(to, about, "OnExit", &Component::OnExit, [&] { return to.StillOn() && about.body; });
}

void TellEnded(std::vector<Contact*>& ended) {
  std::ranges::sort(ended, {}, &Contact::TellingOrder);
  for (const Contact* contact : ended) {
    TellEnd(contact->First(), contact->Second());
    if (contact->isSecondTold) TellEnd(contact->Second(), contact->First());
  }
}

void TellBeginning(const Beginning& begins) {
  Contact contact{Side(*begins.one), Side(*begins.other), begins.nearness, step, begins.isOtherFirst};
  const Side &first = contact.First(), &second = contact.Second();
  const auto bothOn = [&] { return first.StillOn() && second.StillOn(); };
  if (!bothOn()) return;
  TellComponents(first, second, "OnEnter", &Component::OnEnter, bothOn);
  contact.isSecondTold = bothOn();
  TellComponents(second, first, "OnEnter", &Component::OnEnter, bothOn);
  begins.pair->begun.push_back(contact);
}

// A bullet in a crowd touches hundreds and is gone with the first that it hits, so the others are never put in order.
void TellBegun(std::vector<Beginning>& begun) {
  const auto first = [](const Beginning& begins) { return begins.First().showing; };
  if (!std::ranges::is_sorted(begun, {}, first)) std::ranges::sort(begun, {}, first);
  for (auto from = begun.begin(), next = from; from != begun.end(); from = next) {
    const Located& body = from->First();
    next = std::find_if(from, begun.end(), [&](const Beginning& begins) { return &begins.First() != &body; });
    std::ranges::make_heap(from, next, std::greater(), &Beginning::Order);
    for (auto to = next; to != from && body.StillOn(); --to) {
      std::ranges::pop_heap(from, to, std::greater(), &Beginning::Order);
      TellBeginning(*std::prev(to));
    }
  }
}
}  // namespace

void LetMeet(Layer one, Layer other) {
  meets[one.index] |= 1u << other.index;
  meets[other.index] |= 1u << one.index;
}

void StepContacts() {
  ++step;
  static Locations byLayer[kLayers];
  for (Locations& locations : byLayer) locations.Clear();
  std::uint32_t present = 0;
  for (const Body* body : bodiesOn.All()) present |= 1u << body->object.layer.index;
  for (Body* body : bodiesOn.All()) {  // a fast one leaves a path also where it meets nobody
    const int layer = body->object.layer.index;
    if (meets[layer] & (body->fast ? ~0u : present)) byLayer[layer].Add(*body);
  }

  static Changes changes;
  changes.ended.clear();
  changes.begun.clear();
  for (int one = 0; one < kLayers; ++one)
    for (int other = one; other < kLayers && meets[one] >> other; ++other)
      if (meets[one] >> other & 1) FindContacts(byLayer[one], byLayer[other], layerPairs[one][other], changes);
  TellEnded(changes.ended);
  TellBegun(changes.begun);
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
