// The arena's leaderboard while it scrolls over the home screen.
#include "../../server/made_up_players.h"
#include "bench.h"
#include "bench_player.h"
#include "challenge/arena/arena_screen.h"
#include "core/master_info.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/draw/screen.h"

namespace {
const Measurement kArena("arena", [](const Words&) {
  Screen screen({.software = true});
  const BenchPlayer player;
  Object::Instantiate("config/game_server").Keep();
  MasterInfo::SetServerTime(DateTime(2024, 7, 1));  // a season is open
  User().profile.userName = "Wrenna";
  LoadScene("Home");
  for (int i = 0; i < 300; ++i) RunFrame();

  Dictionary<PlayerArenaData> leaders;
  for (const MadeUpPlayer& leader : MadeUpPlayer::Of(15).first(50)) leaders[leader.id] = leader.InArena(0);
  Ref<Scroll> list;
  OpenUI<LArena>(UIKey::ARENA, [&](LArena& arena) {
    Print("the rows of fifty leaders", Milliseconds([&] { arena.CreateScrollerData(leaders); }), "ms", {.atMost = 16});
    list = arena.object.FindBelow<LongList>().front()->object.Get<Scroll>();
  });
  while (!list) RunFrame();
  const auto frame = [&] {
    list->SetOffset(list->Offset() + 30);
    return Milliseconds([&] {
      RunFrame();
      screen.Draw();
    });
  };
  Print("a frame of the scrolling leaderboard", Median(151, frame), "ms", {.atMost = 10});
});
}  // namespace
