#include "made_up_players.h"

#include <algorithm>
#include <cmath>

#include "core/static_value.h"
#include "core/unit_rules.h"
#include "data/goods/gear_data.h"
#include "data/profile/account_level.h"
#include "data/records/bot_team.h"
#include "data/talents/talent_data.h"
#include "data/units/static_unit_data.h"
#include "engine/base/content_files.h"
#include "ranking.h"

namespace {
const std::string kMadeUpIdStart = "wanderer-";

std::vector<MadeUpPlayer> MakePlayers() {
  auto names = LoadContent<std::vector<std::string>>("tables/player_names");
  Random random = ChanceOfText("players");
  random.Shuffle(names);
  std::vector<MadeUpPlayer> players;
  for (int league = Ranking::kLowestLeague; league <= Ranking::kHighestLeague; ++league) {
    for (int place = 0; place < MadeUpPlayer::kInLeague; ++place) {
      const std::size_t index = players.size();
      MadeUpPlayer& player = players.emplace_back();
      player.id = kMadeUpIdStart + std::to_string(index);
      player.name = names[index % names.size()];
      if (index >= names.size() || random.Roll(0.3f))  // the second of a name gets a higher number than the first
        player.name = player.name.substr(0, 13) +
                      std::to_string(index < names.size() ? random.Whole(2, 49) : random.Whole(50, 99));
      player.league = league;
      player.standing = 1 - float(place) / (MadeUpPlayer::kInLeague - 1);
      player.level = int(std::lerp(player.League().level.at(0), player.League().level.at(1), player.standing));
      player.avatarId = random.Whole(1, 20);
      player.vipPoints = random.Roll(0.3f) ? random.Index(300 * (league - Ranking::kLowestLeague + 1)) : 0;
      player.diligence = random.Roll(0.15f) ? 0.2f : random.Range(0.7f, 1);
    }
  }
  return players;
}

// Six different heroes, with the grade and the gear that a player has at that level.
std::vector<TurnBasedHeroData> TeamOfLevel(Random random, int level) {
  constexpr int kLevelsOfGear = 15, kLevelsOfGearGrade = 50, kBestGearGrade = 6;
  const StaticUnitData& units = *GameData::staticData.units;
  std::vector<HeroID> heroes;
  for (const HeroData& hero : units.heroes)
    if (!hero.isLocked) heroes.push_back(hero.id);
  random.Shuffle(heroes);

  TurnBasedHeroData hero{.level = level, .signatureItemLevel = CreateSignatureItem(level)};
  while (units.GetQualityData(hero.quality).maxLevelUpgrade < level) hero.quality = Quality(int(hero.quality) + 1);
  const auto set = GearSetID(10 * std::min(1 + level / kLevelsOfGearGrade, kBestGearGrade));
  for (const GearID gear : GameData::staticData.gears->GetSetData(set)->GetListGearInSet())
    if (int(hero.gears.size()) < level / kLevelsOfGear) hero.gears.emplace_back(gear);
  std::vector<TurnBasedHeroData> team;
  for (hero.index = 0; hero.index < TeamDataTB::kPlaces; ++hero.index) {
    hero.id = heroes.at(std::size_t(hero.index));
    team.push_back(hero);
  }
  return team;
}

IdMap<int> TalentsOfLevel(int level) {  // all that help heroes, evenly; the last levels bring most
  const float share = std::pow(float(level) / StaticValue::MAX_LEVEL_UPGRADE_TEAM, 2.f);
  IdMap<int> talents;
  for (const TalentData& talent : *GameData::staticData.talents)
    if (const int reached = int(share * float(talent.GetMaxLevel()));
        reached > 0 && talent.statsModifierTypeTB != StatsModifierType::NONE)
      talents[talent.id] = reached;
  return talents;
}

// The mean of many teams, so that one more strong hero changes little.
float PowerOfLevel(int level) {
  constexpr int kTeams = 50;
  const StatsModifiers talents = TalentUtils::GetModifierForAlly(TalentUtils::ConvertTalentData(TalentsOfLevel(level)));
  float power = 0;
  for (int number = 0; number < kTeams; ++number) {
    TeamDataTB team = GetTeamDataTB(TeamOfLevel(ChanceOfText("yardstick", number), level));
    team.otherModifiers = talents;
    power += team.GetBattlePower() / kTeams;
  }
  return power;
}

// By the heroes' own tables, so that teams follow when those are tuned.
int LevelOfPower(float power) {
  static std::vector<float> known(StaticValue::MAX_LEVEL_UPGRADE_TEAM + 1);
  int low = 1, high = StaticValue::MAX_LEVEL_UPGRADE_TEAM;
  while (low < high) {
    const int level = (low + high) / 2;
    float& reached = known[std::size_t(level)];
    if (reached == 0) reached = PowerOfLevel(level);
    if (reached < power)
      low = level + 1;
    else
      high = level;
  }
  return low;
}
}  // namespace

Random ChanceOfText(const std::string& text, std::int64_t number) {
  std::uint64_t seed = 14695981039346656037u;
  for (const char sign : text + "/" + std::to_string(number)) seed = (seed ^ std::uint8_t(sign)) * 1099511628211u;
  return Random(seed);
}

const MadeUpTable& MadeUpTable::Get() {
  static const auto table = LoadContent<MadeUpTable>("tables/made_up_players");
  return table;
}

const std::vector<MadeUpPlayer>& MadeUpPlayer::All() {
  static const std::vector<MadeUpPlayer> players = MakePlayers();
  return players;
}

std::span<const MadeUpPlayer> MadeUpPlayer::Of(int league) {
  return std::span(All()).subspan(std::size_t(league - Ranking::kLowestLeague) * kInLeague, kInLeague);
}

const MadeUpPlayer* MadeUpPlayer::Find(const std::string& id) {
  if (!id.starts_with(kMadeUpIdStart)) return nullptr;
  const std::size_t index = std::strtoul(id.c_str() + kMadeUpIdStart.size(), nullptr, 10);
  return index < All().size() && All()[index].id == id ? &All()[index] : nullptr;
}

Random MadeUpPlayer::ChanceOf(const std::string& what, std::int64_t number) const {
  return ChanceOfText(id + what, number);
}

std::optional<DateTime> MadeUpPlayer::VisitOn(DateTime day) const {
  constexpr float kLatestHour = 16;  // so that a guild's orbs are together while the day lasts
  Random random = ChanceOf("visit", day.StartOfDay().UnixMilliseconds());
  if (!random.Roll(diligence)) return std::nullopt;
  return day.StartOfDay() + TimeSpan::OfHours(random.Range(0, kLatestHour));
}

GuildMemberProfile MadeUpPlayer::Profile(DateTime now) const {
  constexpr int kMostDaysAway = 9;
  const DateTime earliest = now.StartOfDay().AddDays(-kMostDaysAway);
  DateTime day = now.StartOfDay();
  while (day > earliest && VisitOn(day).value_or(now.AddDays(1)) > now) day = day.AddDays(-1);
  return {.userName = name,
          .avatarId = avatarId,
          .exp = GameData::staticData.accountLevels->expLevels.at(std::size_t(level - 1)),
          .lastDayLogin = day,
          .vipPoints = vipPoints};
}

const MadeUpLeague& MadeUpPlayer::League() const {
  return MadeUpTable::Get().leagues.at(std::size_t(league - Ranking::kLowestLeague));
}

PlayerArenaData MadeUpPlayer::InArena(int season) const {
  const std::vector<int>& points = MadeUpTable::Get().points;
  const float least = float(League().power.at(0)), most = float(League().power.at(1));
  const int heroLevel = LevelOfPower(least * std::pow(most / least, standing));
  return {.id = id,
          .avatarId = avatarId,
          .nickName = name,
          .level = level,
          .point = int(std::lerp(points.at(0), points.at(1), standing)),
          .vipPoints = vipPoints,
          .heroes = TeamOfLevel(ChanceOf("team", season), heroLevel),
          .talents = TalentsOfLevel(heroLevel)};
}
