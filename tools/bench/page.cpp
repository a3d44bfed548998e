// The game in a phone's browser. tests/page/figures.py plays it there and tells what it has measured.
#include <cstdio>
#include <fstream>
#include <map>
#include <stdexcept>

#include "bench.h"
#include "bench_player.h"
#include "data/records/user_campaign_data.h"
#include "tools/lane_player.h"

namespace {
constexpr int kPlayedStage = 839;

struct PageFigure {
  std::string what, unit;
  Limit limit;
};
const std::map<std::string, PageFigure> kFigures = {
    {"first_visit_brotli", {"the first visit, packed by brotli", "MB", {.atMost = 4}}},
    {"first_visit_gzip", {"the first visit, packed by gzip", "MB", {.atMost = 5}}},
    {"first_picture", {"the first picture, four times slower", "s", {.atMost = 4}}},
    {"late_battle", {"the main thread in a late battle, so slow", "%", {.atMost = 20}}},
    {"late_picture", {"one picture of it", "ms", {}}},
    {"longest_frame", {"the longest frame as a screen opens, so slow", "ms", {.atMost = 50}}},
    {"sound_gaps", {"gaps in a minute of its sound, so slow", "", {.atMost = 0}}},
    {"memory", {"memory of the page and its worker", "MB", {.atMost = 200}}},
};

// Of somebody who has just come to this stage, and whom nothing greets at home. By key, as his store has them.
OrderedMap<std::string, std::string> RecordsOfLatePlayer() {
  const BenchPlayer player;
  UserData& user = User();
  user.profile.userName = "Wrenna";
  user.profile.isClaimedLoginRewardToday = true;
  user.profile.lastDayLogin = DateTime(2099, 1, 1);
  user.profile.CompleteAllTutorials();
  user.campaign.currentStageId = kPlayedStage;
  GrowTo(TeamThatKeptUp(kPlayedStage));
  user.Save(true);
  OrderedMap<std::string, std::string> records;
  for (const std::string& key : PlayerStore().Keys("data_user_")) records[key] = PlayerStore().Text(key);
  return records;
}

const Measurement kPage("page", [](const Words&) {
  const BenchFolder folder("page");
  const std::string save = folder.path / "save.json";
  std::ofstream(save) << ToText(RecordsOfLatePlayer());
  std::FILE* told = popen(("tests/page/figures.py build/page '" + save + "'").c_str(), "r");
  char name[64];
  for (double value = 0; std::fscanf(told, "%63s %lf", name, &value) == 2;) {
    const PageFigure& figure = kFigures.at(name);
    Print(figure.what, value, figure.unit, figure.limit);
  }
  if (pclose(told) != 0) throw std::runtime_error("the page could not be measured");
});
}  // namespace
