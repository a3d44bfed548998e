#include "challenge/arena/arena_rules.h"

#include <algorithm>
#include <memory>

#include "core/debug_custom.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/static_value.h"
#include "data/modes/arena_of_run.h"
#include "data/modes/arena_season_data.h"
#include "data/modes/dynamic_value.h"
#include "data/records/item_utils.h"
#include "data/records/user_ability_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "home/prepare/prepare_battle_tb.h"
#include "startup/net/arena_exchanges.h"
#include "startup/net/behind_wait.h"
#include "startup/net/db_service.h"
#include "startup/net/server_copy.h"
#include "startup/outside/player_account.h"
#include "views/cells/cell_reward.h"

namespace {
DBArena& ArenaServer() { return DBService::Instance()->dbArena; }
std::optional<PlayerArenaData>& OwnProfile() { return ThisRun<ArenaOfRun>().localPlayerArenaData; }
DateTime ArenaToday() { return MasterInfo::GetCurrentDateTime().StartOfDay(); }

// The server counts the battle first. Until it has, nothing changes here.
void StartArenaBattle(const std::string& season, const SavedTeamTB& team, const Action& begin,
                      const std::shared_ptr<bool>& isAsked) {
  if (!OwnProfile()) return UIManager::Instance()->ShowToastMessageError(MessageErrorType::NETWORK_CONNECTION_FAILED);
  if (season != DBArena::GetCurrentSeasonString())
    return UIManager::Instance()->ShowToastMessage("A new season has begun. Please choose another opponent.");
  if (std::exchange(*isAsked, true)) return;
  ThisRun<ArenaOfRun>().lastArenaMatchWeekRange = season;
  PlayerArenaData counted = *OwnProfile();
  const int played = counted.GetDailyPlayed() + 1;
  counted.dailyPlayed.clear();
  counted.dailyPlayed[ArenaToday()] = played;

  const auto start = [=, screen = std::weak_ptr(isAsked)](bool isSuccess) {
    const std::shared_ptr<bool> isStillAsked = screen.lock();
    if (!isStillAsked) return;  // he has left the prepare screen
    if (!isSuccess || !OwnProfile()) {
      *isStillAsked = false;
      return UIManager::Instance()->ShowToastMessageError(MessageErrorType::NETWORK_CONNECTION_FAILED);
    }
    OwnProfile()->dailyPlayed = counted.dailyPlayed;
    User().challenges.PlayArena();
    SaveTeamArena(team);
    if (played > StaticValue::DAILY_FREE_ARENA_BATTLE) ItemUtils::Consume(ItemType::TICKET_ARENA, 1, "play_arena");
    User().Save(true);
    begin();
  };
  ArenaServer().SaveLocalPlayerData(counted, season, GetCurrentLeagueStringArena(), BehindWait(start));
}
}  // namespace

// ---- his profile
PlayerArenaData ArenaRules::GetLocalPlayerArenaData() {
  UserData& user = User();
  return {.id = Service<PlayerAccount>().GetID(),
          .avatarId = user.profile.avatarId,
          .frameId = user.profile.frameId,
          .nickName = user.profile.userName,
          .level = user.profile.GetAccountLevel(),
          .vipPoints = user.profile.vipPoints,
          .ownedOutfits = user.heroes.GetOwnedOutfits(),
          .heroes = user.challenges.GetLastPlayedArenaTeamData(),
          .talents = user.abilities.upgradedTalents};
}

bool ArenaRules::IsNeedUpdateProfileData(const PlayerArenaData& onServer) {
  const auto shown = [](const PlayerArenaData& player) {
    return std::tuple(player.avatarId, player.frameId, player.nickName, player.level, player.vipPoints);
  };
  return shown(onServer) != shown(GetLocalPlayerArenaData());
}

int ArenaRules::CalculateNewSeasonPoint(int lastSeasonPoint) {
  const ArenaRankData* rank = GameData::staticData.arenaSeason->GetRankByPoint(lastSeasonPoint);
  const int point = rank ? rank->returnPoint : StaticValue::DEFAULT_ARENA_POINT;
  DebugCustom::LogFormat("New season point={0}", point);
  return point;
}

void ArenaRules::PayForQuitting(Action then) {
  if (!User().challenges.isPlayingArena || !ServerCopy::IsSaveOfAccount()) return then();
  ChargeQuitPenalty(then);
}

// ---- rewards
void ArenaRules::CheckSeasonRewards() {
  if (!ServerCopy::IsSaveOfAccount()) return;
  if (User().challenges.isCheckedArenaRewardSeason) return CheckDailyRewards({});
  const std::string season = DBArena::GetPreviousSeasonString();
  DebugCustom::Log("CheckSeasonRewards-LastWeek=" + season);
  const int league = User().challenges.arenaLastLeague;
  const auto pay = [=, save = UserData::countReplaced](ServerResult result, std::optional<int> point) {
    UserChallengeData& record = User().challenges;
    if (!result.IsAnswered() || record.isCheckedArenaRewardSeason || save != UserData::countReplaced) return;
    if (season != DBArena::GetPreviousSeasonString()) return;  // another one's are due by now
    std::vector<RewardData> rewards = GameData::staticData.arenaSeason->GetSeasonRewards(point.value_or(0), league);
    record.CheckArenaSeasonRewards();
    CheckDailyRewards(std::move(rewards));
  };
  ArenaServer().GetPoint(Service<PlayerAccount>().GetID(), season, UserChallengeData::GetLeagueString(league),
                         BehindWait(pay));
}

// The day on which a season's reward is paid has none of its own.
void ArenaRules::CheckDailyRewards(std::vector<RewardData> seasonRewards) {
  UserChallengeData& record = User().challenges;
  const std::string title = seasonRewards.empty() ? Localize("Daily rewards") : Localize("Season rewards");
  std::vector<RewardData> rewards = std::move(seasonRewards);
  if (!record.isCheckedArenaRewardDaily) {
    if (ArenaToday() != record.timeCheckedArenaRewardSeason.StartOfDay()) {
      DebugCustom::Log("Check daily rewards");
      if (OwnProfile())
        std::ranges::copy(
            GameData::staticData.arenaSeason->GetDailyRewards(OwnProfile()->point, record.arenaCurrentLeague),
            std::back_inserter(rewards));
    }
    record.CheckArenaDailyRewards();
  }
  if (rewards.empty()) return;
  ShowRewards(ItemUtils::Receive(rewards, "arena_daily_rewards"), {.title = title});
  User().Save(true);
}

// ---- battles
std::vector<ArenaRecordData> ArenaRules::KeepNewest(const Dictionary<ArenaRecordData>& records) {
  std::vector<ArenaRecordData> newest;
  for (const auto& [key, record] : records) newest.push_back(record);
  std::ranges::stable_sort(newest, std::ranges::greater(), &ArenaRecordData::time);
  for (; newest.size() > RECORDS_SHOWN; newest.pop_back())
    ArenaServer().DeleteRecord(DBArena::GetCurrentSeasonString(), GetCurrentLeagueStringArena(), newest.back().time);
  return newest;
}

ArenaRules::Entry ArenaRules::NextEntry() {
  const int played = OwnProfile() ? OwnProfile()->GetDailyPlayed() : 0;
  if (played >= StaticValue::DAILY_LIMIT_ARENA_BATTLES) return Entry::NO_MORE_TODAY;
  if (played < StaticValue::DAILY_FREE_ARENA_BATTLE) return Entry::FREE;
  return ItemUtils::GetQuantityHave(ItemType::TICKET_ARENA) > 0 ? Entry::TICKET : Entry::TICKET_MISSING;
}

void ArenaRules::Challenge(const PlayerArenaData& opponent, const std::string& name, std::int64_t revengeBattleTime) {
  DynamicValue& battle = DynamicValue::Instance();
  ThisRun<ArenaOfRun>().opponentArenaData = opponent;
  battle.userNameOpponent = name;
  ThisRun<ArenaOfRun>().revengeBattleTime = revengeBattleTime;
  OpenPrepareBattleTB(
      GameMode::ARENA, opponent.GetTeam(),
      [season = DBArena::GetCurrentSeasonString(), isAsked = std::make_shared<bool>()](
          const SavedTeamTB& team, const Action& begin) { StartArenaBattle(season, team, begin, isAsked); },
      [] { return RewardData(ItemType::TICKET_ARENA, NextEntry() == Entry::FREE ? 0 : 1); });
}
