#include "month_player.h"

#include "core/ids/items.h"
#include "data/campaign/campaign_utils.h"
#include "data/missions/mission_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_castle_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_mission_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/records/user_turret_data.h"
#include "engine/base/device_clock.h"

MonthPlayer::MonthPlayer() {
  SetLogListener([this](LogKind kind, const std::string& line) {
    if (kind == LogKind::ERROR) ADD_FAILURE() << line;
    if (line.starts_with("[Items] ")) NoteIncome(line);
  });
}

void MonthPlayer::Begin(Habits own) {
  habits = own;
  firstDay = DateTime(2024, 7, 1);
  SetDeviceClock(firstDay);
  Start();
}

int MonthPlayer::Stage() const { return user.campaign.currentStageId; }
bool MonthPlayer::HasWonCampaign() const { return CampaignUtils::IsCompletedAllMaps(false); }
std::int64_t MonthPlayer::Badges() const { return ItemUtils::GetQuantityHave(ItemType::TOKEN_LEVEL_UP); }
std::int64_t MonthPlayer::BadgesEarned() const {
  std::int64_t sum = 0;
  if (const auto places = income.find("TOKEN_LEVEL_UP"); places != income.end())
    for (const auto& [place, earned] : places->second)
      if (!place.starts_with(kReset)) sum += earned;
  return sum;
}

// ---- a day
void MonthPlayer::LiveDay() {
  ++day;
  SCOPED_TRACE(Format("day {0}", day));
  const int won = tallies["campaign"].won;
  habits.minutes > 0 ? PlayForMinutes() : PlayEverything();
  stop = tallies["campaign"].won > won ? 0 : stop + 1;
  daysWithoutVictory += stop > 0;
  if (stop > longestStop) longestStop = stop, stageOfLongestStop = Stage();
  PrintDay();
}

void MonthPlayer::PlayEverything() {
  sittingEnds = std::numeric_limits<double>::infinity();
  const DateTime midnight = firstDay + TimeSpan::OfHours(24 * (day - 1));
  SleepUntil(midnight + TimeSpan::OfHours(8));
  const bool areAllMissionsOpen = HasReached(CampaignUtils::STAGE_UNLOCK_MODE_BOSS_HUNTING);
  CollectIdleRewards();
  PlayCampaign();
  SleepUntil(midnight + TimeSpan::OfHours(20));
  CollectIdleRewards();
  if (HasReached(CampaignUtils::STAGE_UNLOCK_SHOP)) VisitHome(), VisitShop(), PlayEvents();
  PlayCampaign();
  PlayChallenges();
  if (HasReached(CampaignUtils::STAGE_UNLOCK_GUILD)) VisitGuild();
  ClaimMissionsAndPass();
  const int lastChest = int(user.missions.daily.Table().chestRewards.size()) - 1;
  // The last victory may leave too few battles for that day's mission, and he never replays one.
  const bool hadBattles = !HasWonCampaign();
  daysWithoutLastChest += areAllMissionsOpen && hadBattles && !user.missions.daily.IsClaimedReward(lastChest);
}

// He comes once. The campaign is first; when it holds him up, he hunts for what makes him stronger.
void MonthPlayer::PlayForMinutes() {
  SleepUntil(firstDay + TimeSpan::OfHours(24 * (day - 1) + 20));
  sittingEnds = Time::real + 60 * habits.minutes;
  CollectIdleRewards();
  if (HasReached(CampaignUtils::STAGE_UNLOCK_SHOP)) VisitHome(), VisitShop();
  PlayCampaign();
  HuntBosses();
  ClaimMissionsAndPass();
}

bool MonthPlayer::HasTime(double secondsMore) const { return Time::real + secondsMore < sittingEnds; }

void MonthPlayer::TapWhileThere(const std::string& widget, int most) {
  while (most-- > 0 && TryTap(widget)) Wait(1);
}

// ---- what is printed
// "[Items] lucky_spin +5000 GOLD"; some places have no name.
void MonthPlayer::NoteIncome(const std::string& line) {
  const std::size_t place = line.find(' ') + 1, plus = line.find('+'), item = line.rfind(' ') + 1;
  if (plus != std::string::npos)
    income[line.substr(item)][line.substr(place, plus - place)] += std::atol(line.c_str() + plus);
  else if (const std::size_t minus = line.find('-'); minus != std::string::npos)
    spent[line.substr(item)][line.substr(place, minus - place)] -= std::atol(line.c_str() + minus);
}

void MonthPlayer::PrintMoney() const {
  for (const auto& [what, moved] : {std::pair("earned", &income), std::pair("spent", &spent)})
    for (const char* item : {"GOLD", "GEM", "TOKEN_LEVEL_UP"}) {
      std::vector<std::pair<std::int64_t, std::string>> places;
      for (const auto& [place, sum] : moved->at(item)) places.emplace_back(sum, place);
      std::ranges::sort(places, std::greater());
      std::printf("| %s %s:", item, what);
      for (const auto& [sum, place] : places) std::printf(" %s%ld", place.c_str(), sum);
      std::puts("");
    }
}

void MonthPlayer::PrintFloors() const {
  for (const auto& [floor, tally] : floors)
    std::printf("| %s %d: won %d, lost %d\n", floor.first.c_str(), floor.second, tally.won, tally.lost);
}

void MonthPlayer::PrintKindsOfStages() const {
  for (const auto& [kind, tally] : kinds)
    std::printf("| %-9s won %3d, lost %3d: %.1f defeats a victory\n", kind.c_str(), tally.won, tally.lost,
                tally.lost / std::max(1., double(tally.won)));
}

void MonthPlayer::PrintDay() const {
  std::string team;
  for (const UserHero* hero : user.heroes.GetHighestLevelHeroes(kTeamSize))
    team += Format(" {0}*{1}", int(hero->level), int(hero->quality));
  std::string fights;
  for (const auto& [mode, tally] : tallies) fights += Format(" {0} {1}:{2}", mode, tally.won, tally.lost);
  std::puts(Format("| day {0} at {1}, castle {2}, turret {3}, {4} heroes:{5}; {6} gold, {7} badges; dungeon {8}, maze "
                   "{9}, tower {10}, farm {11:0.00}; world boss {12:n0} by a team of {13:n0} in league {14};{15}",
                   day, CampaignUtils::GetStageNameId(Stage()), int(user.castle.level),
                   int(user.turrets.GetHighestLevelTurret()->level), user.heroes.acquired.size(), team,
                   ItemUtils::GetQuantityHave(ItemType::GOLD), Badges(), user.challenges.dungeonStageIndex,
                   user.maze.floorIndex, user.challenges.towerFloorPassed, shareOfFullFarm,
                   user.challenges.worldBossBestScore, user.heroes.highestTeamPower, user.challenges.currentBossLeague,
                   fights)
                .c_str());
  std::fflush(stdout);
}
