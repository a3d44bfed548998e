// Who and what is on the local server from the beginning. The same season always begins with the same players.
#include <algorithm>
#include <numeric>

#include "data/units/static_unit_data.h"
#include "engine/base/content_files.h"
#include "engine/base/random.h"
#include "server_data.h"

namespace {
constexpr int kMostPoints = 3000;
constexpr int kTeamSize = 6;

std::uint64_t SeedOf(const std::string& text) {  // the same on every machine
  std::uint64_t seed = 14695981039346656037u;
  for (const char sign : text) seed = (seed ^ std::uint8_t(sign)) * 1099511628211u;
  return seed;
}

std::string Name(Random& random) {
  static const auto names = LoadContent<std::vector<std::string>>("tables/player_names");
  const std::string& name = names.at(std::size_t(random.Index(int(names.size()))));
  return random.Roll(0.5f) ? name : name.substr(0, 13) + std::to_string(random.Whole(2, 99));
}

int LeagueNumber(const std::string& league) { return std::atoi(league.substr(league.find('-') + 1).c_str()); }

// Six different heroes. Higher leagues and more points mean higher levels, and higher levels better grades.
std::vector<TurnBasedHeroData> Team(Random& random, int league, int point) {
  std::vector<HeroID> heroes;
  for (const HeroData& hero : GameData::staticData.units->heroes)
    if (!hero.isLocked) heroes.push_back(hero.id);
  random.Shuffle(heroes);
  const int level = 10 + (league - 10) * 35 + point * 60 / kMostPoints;
  std::vector<TurnBasedHeroData> team;
  for (const HeroID hero : heroes) {
    if (team.size() == kTeamSize) break;
    team.push_back(
        {.id = hero, .quality = Quality(level / 30), .level = level + random.Index(10), .index = int(team.size())});
  }
  return team;
}

// Values from the best to the worst, evenly spread.
int Spread(int index, int count, int most) { return most * (count - index) / count; }
}  // namespace

ServerArena MakeArena(const std::string& season, const std::string& league) {
  constexpr int kPlayers = 60;
  Random random(SeedOf(season + league));
  ServerArena arena;
  for (int i = 0; i < kPlayers; ++i) {
    const int point = Spread(i, kPlayers, kMostPoints);
    ServerArenaPlayer player;
    player.id = Format("arena-{0}-{1}", league, i + 1);
    player.nickName = Name(random);
    player.avatarId = 1 + random.Index(20);
    player.level = 10 + (LeagueNumber(league) - 10) * 12 + random.Index(12);
    player.point = point;
    player.heroes = Team(random, LeagueNumber(league), point);
    arena[player.id] = player;
  }
  return arena;
}

ServerBossRanking MakeBossRanking(const std::string& season, const std::string& league) {
  constexpr int kPlayers = 50;
  Random random(SeedOf("boss" + season + league));
  const long best = 200'000L << (2 * (LeagueNumber(league) - 10));
  ServerBossRanking ranking;
  for (int i = 0; i < kPlayers; ++i) {
    PlayerWorldBossData player{.id = Format("boss-{0}-{1}", league, i + 1), .nickName = Name(random)};
    player.avatarId = 1 + random.Index(20);
    player.level = 10 + (LeagueNumber(league) - 10) * 12 + random.Index(12);
    player.score = best * Spread(i, kPlayers, 100) / 100;
    player.teamData.emplace().turret = {.id = 1, .level = player.level};
    for (const TurnBasedHeroData& hero : Team(random, LeagueNumber(league), 0))
      if (player.teamData->heroes.size() < 4)
        player.teamData->heroes.push_back({.id = int(hero.id), .level = hero.level, .quality = int(hero.quality)});
    ranking[*player.id] = player;
  }
  return ranking;
}

std::vector<ServerGuild> MakeGuilds(DateTime now) {
  constexpr const char* kNames[] = {"Oakenwatch",    "Fell_Wardens", "Night_Lanterns", "The_Millstones",
                                    "Red_Kites",     "Marsh_Lights", "Stonebridge",    "Old_Harrow",
                                    "Winter_Barley", "Last_Ferry",   "Hedge_Knights",  "Salt_and_Iron"};
  Random random(SeedOf("guilds"));
  std::vector<ServerGuild> guilds;
  for (const char* name : kNames) {
    const int number = int(guilds.size()) + 1;
    ServerGuild guild;
    guild.id = Format("guild-of-the-fell-{0}", number);
    guild.createdAt = now.AddDays(-200 + number);
    guild.name = name;
    guild.logoId = random.Index(8);
    guild.isAutoAccept = number % 3 != 0;
    guild.description = "All who keep the walls are welcome";
    guild.exp = random.Index(20'000);
    for (int i = random.Whole(5, 30); i > 0; --i)
      guild.members.push_back({.id = Format("{0}-member-{1}", guild.id, i),
                               .profile = {.userName = Name(random),
                                           .avatarId = 1 + random.Index(20),
                                           .exp = random.Index(200'000),
                                           .lastDayLogin = now.StartOfDay().AddDays(-random.Index(4))}});
    guild.leaderId = guild.members[0].id;
    guilds.push_back(guild);
  }
  return guilds;
}

std::vector<GiftcodeData> MakeGiftcodes(DateTime now) {
  const auto code = [&](const char* name, std::vector<RewardData> rewards) {
    GiftcodeData gift;
    gift.code = name;
    gift.limitUses = 100'000;
    gift.expiryDate = now.AddDays(365);
    gift.rewards = std::move(rewards);
    return gift;
  };
  return {code("welcome", {{ItemType::GEM, 300}, {ItemType::GOLD, 20'000}}),
          code("fellmarch", {{ItemType::TICKET_SPIN, 5}, {ItemType::TICKET_ARENA, 5}}),
          code("keepthewalls", {RewardData(RewardHeroFragmentDetail{HeroID::MINA}, 30)})};
}
