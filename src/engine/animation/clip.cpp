/*
 * Reads sets of clips from content files, checks them and works out where a part stands at a given
 * time. Part names become numbers when read, so that playing compares no text. ClipSet loads a set
 * at its first use and keeps it, and a Clip then asks the curves of one part for its Motion.
 */
#include "engine/animation/clip.h"

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>

#include "engine/base/content_files.h"

// ---- names
namespace {
std::vector<std::string>& PartNames() {
  // Made at the first call, so that constants such as kRoot can use it while the program starts.
  // The empty name holds place 0, the id of a default PartName.
  static auto& names = *new std::vector<std::string>{""};
  return names;
}
}  // namespace

PartName::PartName(std::string_view name) {
  std::vector<std::string>& names = PartNames();
  // An unknown name gets the next free id. Ids depend on the order of first use in this run, which
  // is why files hold the text.
  id = int(std::find(names.begin(), names.end(), name) - names.begin());
  if (id == int(names.size())) names.emplace_back(name);
}
const std::string& PartName::Text() const { return PartNames()[std::size_t(id)]; }

// ---- motion
Motion Motion::Mixed(const Motion& other, float share) const {
  const auto mix = [share](auto from, auto to) { return from + (to - from) * share; };
  // Shown can't be mixed, so it is the other's from the start. The rest moves by share: from 0 to
  // 16 at .25 gives 4.
  return {mix(at, other.at), mix(angle, other.angle), mix(scale, other.scale), mix(alpha, other.alpha), other.shown};
}

Motion PartCurves::At(float time) const {
  const auto value = [time](const Curve& curve, float rest) { return curve.Empty() ? rest : curve.At(time); };
  Motion motion{{value(x, 0), value(y, 0)}, value(angle, 0), {1, 1}, std::clamp(value(alpha, 1), 0.f, 1.f)};
  motion.scale = motion.scale * value(scale, 1);
  motion.scale = motion.scale * Vec2{value(wide, 1), value(high, 1)};
  // The lower limit keeps the division below from reaching 0. A stretch of .25 makes the part 1.25
  // high and .8 wide.
  const float stretched = std::max(.05f, 1 + value(stretch, 0));
  motion.scale = motion.scale * Vec2{1 / stretched, stretched};
  if (!shown.Empty()) motion.shown = shown.StepAt(time) > 0;
  return motion;
}

Motion Clip::MotionOf(PartName part, double time) const {
  const PartCurves* curves = parts.Find(part);
  return curves ? curves->At(float(time)) : Motion{};
}

// ---- files
void TypeRules<PartName>::Read(const Json& from, PartName& to) {
  std::string text;
  TypeRules<std::string>::Read(from, text);
  to = PartName(text);
}
void TypeRules<PartName>::Write(Json& to, const PartName& from) { TypeRules<std::string>::Write(to, from.Text()); }

void TypeRules<MarkTimes>::Read(const Json& from, MarkTimes& to) {
  to.marks.clear();
  for (std::size_t i = 0, count = JsonCount(from); i < count; ++i) {
    const std::string& name = JsonKey(from, i);
    JsonStep step(name);
    const Json& times = JsonItem(from, i);
    std::vector<float> list(1);
    if (times.is_array())
      TypeRules<std::vector<float>>::Read(times, list);
    else
      TypeRules<float>::Read(times, list[0]);
    // The index follows the order in the file, not the time, as sorting comes afterwards.
    for (std::size_t k = 0; k < list.size(); ++k) to.marks.push_back({list[k], name, int(k)});
  }
  std::stable_sort(to.marks.begin(), to.marks.end(), [](const auto& a, const auto& b) { return a.time < b.time; });
}

void TypeRules<MarkTimes>::Write(Json& to, const MarkTimes& from) {
  Dictionary<std::vector<float>> times;
  for (const MarkTimes::Mark& mark : from.marks) times[mark.name].push_back(mark.time);
  TypeRules<decltype(times)>::Write(to, times);
}

void CheckClips(const Dictionary<Clip>& clips, const std::string& where) {
  for (const auto& [name, clip] : clips) {
    const std::string prefix = where + ": " + name + " ";
    // Without this limit a looped clip of length 0 would never let Clips::Advance out of its loop.
    if (clip.length < .01f) throw std::runtime_error(prefix + "needs a length");
    if (!clip.next.empty() && !clips.Has(clip.next)) throw std::runtime_error(prefix + "goes on with no clip of here");
    for (const MarkTimes::Mark& mark : clip.marks.marks)
      if (mark.time < 0 || mark.time > clip.length)
        throw std::runtime_error(prefix + "has its mark " + mark.name + " outside of its length");
  }
}

const Dictionary<Clip>& ClipSet(const std::string& name) {
  static auto& sets = *new std::map<std::string, Dictionary<Clip>>;
  const auto known = sets.find(name);
  if (known != sets.end()) return known->second;
  auto clips = LoadContent<Dictionary<Clip>>("clips/" + name);
  CheckClips(clips, ContentName("clips/" + name));
  // Players keep pointers to these clips; a map's entries stay where they are when others are
  // added.
  return sets.emplace(name, std::move(clips)).first->second;
}
