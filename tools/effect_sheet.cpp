// Shows effects, to look at them while editing their files.
#include <algorithm>
#include <iostream>

#include "engine/base/content_files.h"
#include "engine/base/program_help.h"
#include "engine/draw/frames.h"
#include "engine/draw/screen.h"
#include "engine/effects/particles.h"
#include "engine/effects/trail.h"
#include "engine/objects/clock.h"
#include "engine/objects/frame.h"
#include "engine/objects/model.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace {
constexpr char kHelp[] = R"(effect_sheet OUT.png [--zoom 0.5] [EFFECT]...
Paints effects as film strips into one PNG. Without names: all of content/effects/.
)";

// In units of kPixelsInUnit pixels: the PNG gets 1440 pixels wide and 164 high for each effect.
constexpr float kWidth = 720, kNames = 64, kRow = 82;
constexpr int kMoments = 8, kPixelsInUnit = 2;
// The time that a strip covers if the effect loops, and if it has no particles.
constexpr float kLoopSeconds = 1.6f, kStillSeconds = .5f;
const Color kGround = Color::Named("sand-10");

struct Options {
  std::string file;
  float zoom = .5f;
  std::vector<std::string> effects;
};

Options ReadOptions(const std::vector<std::string>& words) {
  Options options;
  for (std::size_t i = 0; i < words.size(); ++i) {
    if (words[i] == "--zoom" && i + 1 < words.size())
      options.zoom = std::stof(words[++i]);
    else if (options.file.empty())
      options.file = words[i];
    else
      options.effects.push_back(words[i]);
  }
  if (options.file.empty()) throw std::runtime_error("usage: effect_sheet OUT.png [--zoom 0.5] [EFFECT]...");
  // Cuts off the 8 characters of "effects/", which LayOut and main put in front again.
  if (options.effects.empty())
    for (const std::string& path : ContentIn("effects")) options.effects.push_back(path.substr(8));
  return options;
}

float SecondsOf(const Object& effect) {
  const auto* particles = effect.Find<Particles>();
  if (!particles) return kStillSeconds;
  return particles->loops ? kLoopSeconds : particles->Length();
}

struct Moment {  // one picture of a strip: the effect starts so that it is `age` seconds old at the end
  std::string effect;
  Ref<Object> cell;
  float age;
  // Empty until the countdown in main has come down to `age`.
  Ref<Object> shown;
};

void AddName(Object& sheet, float middle, const std::string& words) {
  Object& label = Object::Create("label", &sheet);
  // The column of names goes from -360 to -296, so its middle is -328.
  label.position = {(kNames - kWidth) / 2, middle};
  Text& text = label.Add<Text>();
  text.text = words;
  text.size = 11;
  text.most = kNames - 4;
}

Object& AddCell(Object& sheet, Vec2 middle, Vec2 size) {
  Object& cell = Object::Create("cell", &sheet);
  cell.position = middle;
  cell.Add<Window>().size = size;
  Area& ground = cell.Add<Area>();
  ground.size = size;
  ground.tint = kGround;
  return cell;
}

// The strips lie evenly around 0: with three effects their middles are 82, 0 and -82. The moments
// that it returns have no effect in their cells yet; main puts them there.
std::vector<Moment> LayOut(Object& sheet, const std::vector<std::string>& effects) {
  constexpr float kCell = (kWidth - kNames) / kMoments;
  std::vector<Moment> moments;
  float middle = kRow * float(effects.size() - 1) / 2;
  for (const std::string& effect : effects) {
    const float seconds = SecondsOf(ModelTemplate("effects/" + effect));
    AddName(sheet, middle, effect);
    for (int i = 0; i < kMoments; ++i) {
      // A cell takes (720 - 64) / 8 = 82 units, so the middles go from -255 to 319 and the last
      // cell ends at 360, the edge of the sheet.
      const Vec2 place{kNames + (float(i) + .5f) * kCell - kWidth / 2, middle};
      Object& cell = AddCell(sheet, place, {kCell - 2, kRow - 2});
      // The .3 keeps clear of both ends, where there may be little to see: a loop of 1.6 s is
      // shown from 0.06 s to 1.46 s.
      moments.push_back({effect, cell, seconds * (float(i) + .3f) / kMoments});
    }
    middle -= kRow;
  }
  return moments;
}

// Trails need something that moves: a round through the cell.
void Move(const Moment& moment, float left) {
  // `age - left` is how old the effect is by now, so it starts at {25, 0} and its place depends on
  // nothing but its age.
  if (moment.shown && moment.shown->Find<Trail>())
    moment.shown->position = Vec2{25, 0}.Turned(400 * (moment.age - left) / kStillSeconds);
}
}  // namespace

int main(int count, char** arguments) try {
  if (AsksForHelp(count, arguments, kHelp)) return 0;
  const Options options = ReadOptions({arguments + 1, arguments + count});
  Object& sheet = Object::Create("sheet");
  sheet.Add<Canvas>();
  std::vector<Moment> moments = LayOut(sheet, options.effects);
  Screen screen({.inWindow = false,
                 .width = int(kWidth) * kPixelsInUnit,
                 .height = int(kRow) * int(options.effects.size()) * kPixelsInUnit,
                 .land = 0});
  float left = 0;
  for (const Moment& moment : moments) left = std::max(left, moment.age);
  // `left` is the time until the picture is taken. The oldest moment starts at once and the
  // younger ones later, so all reach their ages together and one picture is enough for the whole
  // sheet.
  for (; left > 0; left -= 1 / float(Time::rate)) {
    for (Moment& moment : moments) {
      if (!moment.shown && moment.age >= left) {
        moment.shown = Object::Instantiate("effects/" + moment.effect, moment.cell.Get());
        moment.shown->scale = {options.zoom, options.zoom};
      }
      // Also in the pass that creates the effect, so that a trail is in its place before its first
      // frame runs.
      Move(moment, left);
    }
    RunFrame();
    screen.Draw();
  }
  screen.SavePicture(options.file);
} catch (const std::exception& error) {
  std::cerr << error.what() << "\n";
  return 1;
}
