/*
 * Loads rigs and puppets, checks them and joins them into looks that can be posed. A puppet's
 * check loads its rig first, so a look is built only from names and carriers that were found to
 * fit. All results are kept in maps that are never emptied, which is why callers may hold on to
 * references and pointers.
 */
#include "engine/animation/rig.h"

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>

#include "engine/base/content_files.h"
#include "engine/paint/large_sprites.h"

void TypeRules<PartLooks>::Read(const Json& from, PartLooks& to) {
  // Reading replaces what was there. A plain string sets just the sprite and leaves the other
  // fields at their defaults.
  to.clear();
  for (std::size_t i = 0, count = JsonCount(from); i < count; ++i) {
    JsonStep step(JsonKey(from, i));
    const Json& value = JsonItem(from, i);
    PartLook& look = to[PartName(JsonKey(from, i))];
    if (value.is_string())
      look.sprite = value.get<std::string>();
    else
      TypeRules<PartLook>::Read(value, look);
  }
}
void TypeRules<PartLooks>::Write(Json& to, const PartLooks& from) {
  TypeRules<OrderedMap<PartName, PartLook>>::Write(to, from);
}

// ---- files
namespace {
template <class T>
const T& LoadOnce(const std::string& path, void (*check)(const T& loaded, const std::string& source)) {
  // There is one map for each type. Adding to a std::map moves no other entry, so references given
  // out earlier stay good.
  static auto& all = *new std::map<std::string, T>;
  const auto known = all.find(path);
  if (known != all.end()) return known->second;
  T loaded = LoadContent<T>(path);
  // Checked before it is kept: a file that fails is not stored and is read again at the next call.
  check(loaded, ContentName(path));
  return all.emplace(path, std::move(loaded)).first->second;
}

// A part that borrows a look answers to that name alone: one named "left" with the look "arm"
// accepts "arm", not "left".
bool HasLook(const Rig& rig, PartName look) {
  return std::any_of(rig.parts.begin(), rig.parts.end(),
                     [look](const RigPart& part) { return look == (part.look == PartName() ? part.name : part.look); });
}

int IndexOf(const Rig& rig, PartName name) {  // -1: none
  for (std::size_t i = 0; i < rig.parts.size(); ++i)
    if (rig.parts[i].name == name) return int(i);
  return -1;
}

void CheckRig(const Rig& rig, const std::string& source) {
  // Pose keeps its carriers in an array of this fixed size.
  if (rig.parts.size() > kMostRigParts) throw std::runtime_error(source + ": has too many parts");
  for (const RigPart& part : rig.parts) {
    PartName on = part.on;
    for (std::size_t steps = 0; on != kRoot; ++steps) {
      const int index = IndexOf(rig, on);
      // The step count ends a circle: two parts that are on each other would go round for ever,
      // but throw at step 3. CarriersFirst needs this too, or it would never finish.
      if (index < 0 || steps > rig.parts.size())
        throw std::runtime_error(source + ": " + part.name.Text() + " is on no part: " + on.Text());
      on = rig.parts[std::size_t(index)].on;
    }
  }
  for (const std::string& set : rig.clips) ClipSet(set);
}

void CheckPuppet(const PuppetFile& puppet, const std::string& source) {
  const Rig& rig = FindRig(puppet.rig);
  const auto check = [&](const PartLooks& looks) {
    for (const auto& [name, look] : looks)
      if (!HasLook(rig, name))
        throw std::runtime_error(source + ": the rig " + puppet.rig + " has no part " + name.Text());
  };
  check(puppet.parts);
  for (const auto& [skin, looks] : puppet.skins) check(looks);
  // Goes through the same lookup as playing does, so it tests the name after the exchange.
  for (const auto& [general, clip] : puppet.plays)
    if (!puppet.FindClip(general)) throw std::runtime_error(source + ": its rig has no clip " + clip);
}
}  // namespace

const Rig& FindRig(const std::string& name) { return LoadOnce<Rig>("rigs/" + name, CheckRig); }
const PuppetFile& FindPuppet(const std::string& name) { return LoadOnce<PuppetFile>("puppets/" + name, CheckPuppet); }

const Clip* PuppetFile::FindClip(const std::string& clip) const {
  const Rig& ownRig = FindRig(rig);
  // The puppet's own exchange wins over the rig's, and only one is made: if "attack" becomes
  // "shoot", the rig is not asked what it plays for "shoot". The sets are then tried in order.
  const std::string* special = plays.Find(clip);
  if (!special) special = ownRig.plays.Find(clip);
  for (const std::string& set : ownRig.clips)
    if (const Clip* found = ClipSet(set).Find(special ? *special : clip)) return found;
  return nullptr;
}

// ---- looks
namespace {
const Sprite& SpriteFor(const std::string& name, bool isSharp) {
  if (!isSharp) return FindSprite(name);
  Dictionary<std::string> arguments;
  arguments["sharp"] = "2";
  return FindSprite(SpriteName(name, arguments));
}

PuppetLook::Part MakePart(const RigPart& part, const Rig& rig, const PuppetFile& puppet, const PartLooks* skin,
                          bool isSharp) {
  const PartName name = part.look == PartName() ? part.name : part.look;
  // The skin comes first, then the puppet, then the rig's standard sprite. A look is taken whole,
  // not mixed: a skin that gives a part only a new place leaves its sprite empty, and the part is
  // not drawn.
  const PartLook* look = skin ? skin->Find(name) : nullptr;
  if (!look) look = puppet.parts.Find(name);
  // Outside the condition because look, and the sprite name taken from it, may refer to it until
  // the return.
  const PartLook standard{part.sprite};
  if (!look) look = &standard;
  const std::string& sprite = look->sprite;
  return {.name = part.name,
          .on = IndexOf(rig, part.on),
          .at = part.at + look->at,
          .aside = look->aside,
          .pivot = part.pivot,
          .angle = look->angle.value_or(part.angle),
          .scale = part.scale * look->scale,
          .sprite = sprite.empty() ? nullptr : &SpriteFor(sprite, isSharp),
          .mirrored = part.mirrored,
          .isLow = part.isLow,
          .isOnGround = part.isOnGround,
          .aims = part.aims};
}

// Takes in each round the parts whose carrier is already in. With a hand at 0 on an arm at 1, the
// first round takes the arm and the second the hand, which gives {1, 0}. It ends only if every
// part leads to the root.
std::vector<int> CarriersFirst(const std::vector<PuppetLook::Part>& parts) {
  std::vector<int> order;
  std::vector<bool> isIn(parts.size());
  while (order.size() < parts.size())
    for (std::size_t i = 0; i < parts.size(); ++i)
      if (!isIn[i] && (parts[i].on < 0 || isIn[std::size_t(parts[i].on)])) {
        isIn[i] = true;
        order.push_back(int(i));
      }
  return order;
}
}  // namespace

const PuppetLook& FindPuppetLook(const std::string& name, const std::string& skin, bool isSharp) {
  constexpr float kLarge = 1.5f;
  static auto& looks = *new std::map<std::tuple<std::string, std::string, bool>, PuppetLook>;
  const PuppetFile& puppet = FindPuppet(name);
  // Settled before the search, so a puppet of size 2 has one entry whether or not the caller asks
  // for sharp. At exactly 1.5 the caller decides.
  isSharp |= puppet.size > kLarge;
  const auto known = looks.find({name, skin, isSharp});
  if (known != looks.end()) return known->second;
  const PartLooks* changed = skin.empty() ? nullptr : puppet.skins.Find(skin);
  if (!skin.empty() && !changed) throw std::runtime_error("puppet " + name + " has no skin " + skin);
  const Rig& rig = FindRig(puppet.rig);
  PuppetLook look{.size = puppet.size};
  // Keeps the rig's order, since the carrier indices in each part count in the rig's list.
  for (const RigPart& part : rig.parts) look.parts.push_back(MakePart(part, rig, puppet, changed, isSharp));
  for (const PuppetLook::Part& part : look.parts)
    if (isSharp && part.sprite) AskForSprite(part.sprite->name);  // it is painted while a boss walks in
  look.order = CarriersFirst(look.parts);
  return looks.emplace(std::tuple(name, skin, isSharp), std::move(look)).first->second;
}
