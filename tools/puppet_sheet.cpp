// Shows puppets, to look at them while editing their files.
#include <algorithm>
#include <iostream>
#include <regex>

#include "engine/animation/clips.h"
#include "engine/animation/puppet.h"
#include "engine/base/content_files.h"
#include "engine/base/program_help.h"
#include "engine/draw/frames.h"
#include "engine/draw/screen.h"
#include "engine/objects/clock.h"
#include "engine/objects/frame.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace {
constexpr char kHelp[] =
    R"(puppet_sheet OUT.png hero enemy/22            side by side with their names: folders and puppets
puppet_sheet OUT.png --clips hero/7 attack    a film strip of each clip; without clips all of the first puppet
)";

constexpr float kWidth = 720;
constexpr int kPixelsInUnit = 2, kMoments = 9;
const Color kGround = Color::Named("fern");

// The puppets are named without their top folder, as hero/7. Empty clips stand for all those of
// the first puppet.
struct Options {
  std::string file;
  bool showsClips = false;
  std::vector<std::string> puppets, clips;
};

// Words are judged in their order: the first that is no flag is the picture, one with content of
// its own is a puppet, and another is a clip after --clips but a folder before it. So --clips must
// come before the names of clips.
Options ReadOptions(const std::vector<std::string>& words) {
  Options options;
  for (const std::string& word : words) {
    if (word == "--clips")
      options.showsClips = true;
    else if (options.file.empty())
      options.file = word;
    else if (HasContent("puppets/" + word))
      options.puppets.push_back(word);
    else if (options.showsClips)
      options.clips.push_back(word);
    else
      for (const std::string& path : ContentIn("puppets/" + word)) options.puppets.push_back(path.substr(8));
  }
  if (options.file.empty())
    throw std::runtime_error("usage: puppet_sheet OUT.png [--clips] [FOLDER | PUPPET | CLIP]...");
  // substr(8) cuts off the folder: puppets/hero/7 becomes hero/7.
  if (options.puppets.empty())
    for (const std::string& path : ContentIn("puppets")) options.puppets.push_back(path.substr(8));
  const auto key = [](const std::string& name) {  // "enemy/5" comes before "enemy/20"
    // Without a slash npos + 1 is 0, and the whole name is read as the number.
    const std::size_t slash = name.rfind('/') + 1;
    return std::pair(name.substr(0, slash), std::atoi(name.c_str() + slash));
  };
  // Film strips keep the order given, because the first puppet decides which clips are shown when
  // none are named.
  if (!options.showsClips)
    std::sort(options.puppets.begin(), options.puppets.end(), [&](auto& a, auto& b) { return key(a) < key(b); });
  return options;
}

void AddTile(Object& sheet, Vec2 middle, Vec2 size, const std::string& words) {
  Object& tile = Object::Create("tile", &sheet);
  tile.position = middle;
  Area& area = tile.Add<Area>();
  area.size = size;
  area.tint = kGround;
  Object& label = Object::Create("label", &sheet);
  // y points up, so this is 14 above the tile's lower edge: 45 below the middle of a tile 118
  // high.
  label.position = middle + Vec2{0, 14 - size.y / 2};
  Text& text = label.Add<Text>();
  text.text = std::regex_replace(words, std::regex(" "), "\u00a0");  // on one line
  text.size = 15;
  text.most = size.x - 4;
}

// The scale is left to the caller, who works it out from the puppet's Size.
Puppet& AddPuppet(Object& sheet, Vec2 feet, const std::string& name) {
  Object& object = Object::Create(name, &sheet);
  object.position = feet;
  Puppet& puppet = object.Add<Puppet>();
  puppet.puppet = name;
  return puppet;
}

// Returns the sheet's height, as the next one.
float LayOut(Object& sheet, const std::vector<std::string>& puppets) {
  constexpr int kColumns = 6;
  constexpr Vec2 kCell{120, 122}, kGap{4, 4};
  // Rounds up: 13 puppets need (13 + 5) / 6 = 3 rows.
  const int rows = (int(puppets.size()) + kColumns - 1) / kColumns;
  const float height = float(rows) * kCell.y;
  for (std::size_t i = 0; i < puppets.size(); ++i) {
    const Vec2 cell{float(int(i) % kColumns), float(int(i) / kColumns)};
    // Places count from the middle of the sheet, y up: the six columns lie at x = -300 to 300, and
    // the first row 61 below the upper edge.
    const Vec2 middle{(cell.x + .5f) * kCell.x - kWidth / 2, height / 2 - (cell.y + .5f) * kCell.y};
    AddTile(sheet, middle, kCell - kGap, FindPuppet(puppets[i]).name);
    Object& unit = AddPuppet(sheet, middle + Vec2{0, -32}, puppets[i]).object;
    const Vec2 size = unit.Get<Puppet>().Size();
    // Not above .62, not wider than the cell and not taller than 84: a puppet of 100 x 200 gets
    // .42.
    const float fitting = std::min({.62f, kCell.x / size.x, 84 / size.y});
    unit.scale = {fitting, fitting};
  }
  return height;
}

std::vector<std::string> ClipsOf(const std::string& puppet) {
  std::vector<std::string> names;
  // Sets may share names; each name is listed once, where it first came up.
  for (const std::string& set : FindRig(FindPuppet(puppet).rig).clips)
    for (const auto& [name, clip] : ClipSet(set))
      if (std::find(names.begin(), names.end(), name) == names.end()) names.push_back(name);
  return names;
}

float LayOutClips(Object& sheet, const Options& options) {
  constexpr float kRow = 130;
  const std::vector<std::string> clips = options.clips.empty() ? ClipsOf(options.puppets.front()) : options.clips;
  // One row for each clip of each puppet: 2 puppets with 3 clips make 6 rows, 780 units.
  const float height = kRow * float(clips.size() * options.puppets.size());
  float middle = height / 2 - kRow / 2;
  for (const std::string& name : options.puppets)
    for (const std::string& clip : clips) {
      AddTile(sheet, {0, middle}, {kWidth - 4, kRow - 4}, clip);
      for (int i = 0; i < kMoments; ++i) {
        const Vec2 feet{(float(i) + .5f) * kWidth / kMoments - kWidth / 2, middle - 32};
        Puppet& puppet = AddPuppet(sheet, feet, name);
        puppet.object.scale = puppet.object.scale * std::min(.6f, 84 / puppet.Size().y);
        Clips& player = puppet.object.Add<Clips>();
        // Nine moments have eight steps between them, so the first shows the clip's start and the
        // last its end: a clip of 2 seconds is shown every .25.
        const float moment = player.Length(clip) * float(i) / float(kMoments - 1);
        // A frame lasts 1 / Time::rate seconds, so at this speed it moves the clip on by just that
        // moment: at a rate of 60, .25 needs a speed of 15.
        player.Play(clip, {.speed = moment * float(Time::rate)});  // one frame brings it there
      }
      middle -= kRow;
    }
  return height;
}
}  // namespace

int main(int count, char** arguments) try {
  if (AsksForHelp(count, arguments, kHelp)) return 0;
  const Options options = ReadOptions({arguments + 1, arguments + count});
  Object& sheet = Object::Create("sheet");
  sheet.Add<Canvas>();
  const float height = options.showsClips ? LayOutClips(sheet, options) : LayOut(sheet, options.puppets);
  // Exactly one: a further frame would move the clips on by the same step again.
  RunFrame();
  // Made after the layout, whose height it needs: 7 puppets take 2 rows, which are 244 units or
  // 488 pixels.
  Screen screen(
      {.inWindow = false, .width = int(kWidth) * kPixelsInUnit, .height = int(height) * kPixelsInUnit, .land = 0});
  screen.SavePicture(options.file);
} catch (const std::exception& error) {
  std::cerr << error.what() << "\n";
  return 1;
}
