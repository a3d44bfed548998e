// The world boss's leaderboards.
#include <limits>

#include "core/static_value.h"
#include "data/modes/world_boss_data.h"
#include "made_up_deeds.h"
#include "ranking.h"

namespace {
void RequireAlly(const SimpleAllyData& ally) {
  RequireWithin("an ally's id", ally.id, 0, 1'000'000);
  RequireWithin("an ally's level", ally.level, 0, StaticValue::MAX_LEVEL_UPGRADE_TEAM);
  RequireWithin("an ally's quality", ally.quality, 0, int(Quality::IMMORTAL_VI));
}

std::string ShowBossLeaders(ServerCall& call) {
  const Ranking ranking(call, Contest::WORLD_BOSS);
  CatchUpWithWorldBoss(ranking);
  return ranking.Leaders();
}

std::string ShowBossScore(ServerCall& call) {
  const auto own = Ranking(call, Contest::WORLD_BOSS).Find(call.player);
  return own ? own->profile : "";
}

void KeepBossScore(ServerCall& call) {
  constexpr std::int64_t kMostScore = 1'000'000'000'000'000;
  auto player = call.Body<PlayerWorldBossData>();
  RequireFace(player.nickName, player.level, player.avatarId, player.frameId);
  RequireWithin("vipPoints", player.vipPoints, 0, std::numeric_limits<int>::max());
  RequireWithin("score", player.score, 0, kMostScore);
  if (player.teamData) {
    RequireWithin("a team's heroes", std::int64_t(player.teamData->heroes.size()), 0, 4);
    RequireAlly(player.teamData->turret);
    for (const SimpleAllyData& hero : player.teamData->heroes) RequireAlly(hero);
  }
  player.id = call.player;
  const Ranking ranking(call, Contest::WORLD_BOSS);
  ranking.RequireOpen();
  const auto own = ranking.Find(call.player);
  if (own && own->score > player.score) return;  // an older one that comes late
  ranking.Keep(call.player, player.score, ToText(player));
}

const ServerRoutes kWorldBossRoutes({
    {"GET", "/v2/leaderboard/worldboss/{}/{}", ShowBossLeaders, CallerMust::NOTHING},
    {"GET", "/v2/worldboss/{}/{}", ShowBossScore},
    {"POST", "/v2/worldboss/{}/{}", KeepBossScore},
});
}  // namespace
