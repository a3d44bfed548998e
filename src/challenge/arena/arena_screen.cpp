#include "challenge/arena/arena_screen.h"

#include <algorithm>

#include "challenge/arena/arena_rules.h"
#include "core/debug_custom.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/static_value.h"
#include "core/ui/while_open.h"
#include "core/widgets/countdown.h"
#include "data/modes/arena_of_run.h"
#include "data/modes/arena_season_data.h"
#include "data/records/user_challenge_data.h"
#include "data/user_data.h"
#include "engine/ui/input.h"
#include "startup/net/arena_exchanges.h"
#include "startup/net/behind_wait.h"
#include "startup/net/db_service.h"
#include "startup/net/server_copy.h"
#include "startup/outside/player_account.h"
#include "views/back_chain.h"
#include "views/profile_screen.h"
#include "views/rank_medal.h"
#include "views/shop_doors.h"

COMPONENT(ElementRankArena)
COMPONENT(LArena)

namespace {
constexpr int kLeadersShown = 50;

PlayerArenaData AsHeIsNow(const PlayerArenaData& known) {  // what the server counts stays
  PlayerArenaData own = ArenaRules::GetLocalPlayerArenaData();
  own.point = known.point;
  own.records = known.records;
  own.dailyPlayed = known.dailyPlayed;
  return own;
}

std::string WhoHasPlaces() { return Localize("Only the best {0} of your league have a place here.", kLeadersShown); }
}  // namespace

// ---- a row of the leaderboard
void ElementRankArena::OnCreate() {
  buttonComponent->clicked.Connect(*this, [this] {
    DebugCustom::LogFormat("name={0}, id={1}", data.arenaData.nickName, data.arenaData.id);
    if (data.arenaData.id == Service<PlayerAccount>().GetID()) return object.FindAbove<LArena>()->TellOfOwnPlace();
    ShowProfile(data.arenaData);
  });
}

void ElementRankArena::SetData(const ElementRankArenaData& row) {
  data = row;
  const PlayerArenaData& player = data.arenaData;
  ShowRank(*icTop, *txRank, data.rankIndex + 1);
  cellAvatar->SetInfo({.playerId = player.id, .avatarId = player.avatarId, .frameId = player.frameId});
  txNickName->text = player.nickName;
  txLevel->text = Localize("Lv.{0}", player.level);
  txPoint->text = Format("{0:n0}", player.point);
  txPower->text = Format("{0:n0}", data.power);
  objVip->LoadVipOf(player.id, player.vipPoints);
  const ArenaRankData* rank = GameData::staticData.arenaSeason->GetRankByPoint(player.point);
  icRank->object.SetShown(rank);
  if (rank) icRank->sprite = rank->icon;
  txRankName->text = rank ? rank->GetRankName() : "";
  if (rank) txRankName->color = rank->colorText;
  object.Show();
}

// ---- the screen
void LArena::OnCreate() {
  for (const Ref<Button>& button : switchLeagueButtons) button->object.Hide();
  btBattle->clicked.Connect(*this, [this] { popupFindOpponent->object.Show(); });
  btRecord->clicked.Connect(*this, [this] { popupRecord->object.Show(); });
  btHelp->clicked.Connect(*this, [this] { popupHelp->object.Show(); });
  btShop->clicked.Connect(*this, [] { OpenShop(ShopTab::ARENA); });
  btRewards->clicked.Connect(*this, [this] {
    if (const auto& own = ThisRun<ArenaOfRun>().localPlayerArenaData) popupRewards->Open(own->point);
  });
}

void LArena::OnEnable() {
  Listen(EventID::BeginBattleTB, *this, [this] { Close(); });
  AppReturned().Connect(*this, [this] { LoadSeasonTime(); });
  Listen(EventID::NewDay, *this, [this] { LoadSeasonTime(); });
  Listen(EventID::ReceiveVipPoint, *this, [this] { FollowVip(); });
  LoadSeasonTime();
  ThisRun<ArenaOfRun>().revengeBattleTime = 0;
  Start(EverySecond([this] {  // the login may come at any moment
    if (groupNoteLinkAccount->Shown() && ServerCopy::IsSaveOfAccount()) GetLeaderboard();
  }));
}

void LArena::Back() {
  if (!CloseFirstShown({popupBuyTicket, popupFindOpponent, popupRecord, popupRewards, popupHelp})) Close();
}

void LArena::LoadSeasonTime() {
  UserChallengeData& record = User().challenges;
  if (record.arenaCurrentLeague < 0) {  // a season has begun, perhaps while the screen is open: these show the last one
    for (const Ref<BaseUI>& popup : {popupFindOpponent, popupRecord}) popup->object.Hide();
    CreateScrollerData({});
  }
  record.CheckArenaLeague();
  txLadder->text = UserChallengeData::GetLadderName(record.arenaCurrentLeague);
  Countdown::Show(*txSeasonTime,
                  [] { return Localize("Season ends in: {0}", GetFormattedTimerLong(DBArena::GetSeasonTimeLeft())); });
  const bool isPreparing = DBArena::IsPrepareNewSeason();
  objPlayable->SetShown(!isPreparing);
  groupWaiting->SetShown(isPreparing);
  if (!isPreparing) return GetLeaderboard();
  Countdown::Until(
      *txWaitingNewSeason, DBArena::GetSeasonOpening(),
      [](TimeSpan left) { return Localize("Season starts in: {0}", GetFormattedTimerShort(left)); },
      [this] { Close(); });
  DBService::Instance()->SendReports(WhileOpen(*this, [this] { GetLocalPlayerData(); }));
}

// ---- the league
void LArena::GetLeaderboard() {
  noteNoData->Hide();
  noteLoading->Show();
  localPlayerInfo->object.Hide();
  txWithoutPlace->text = "";
  groupNoteLinkAccount->Hide();
  btBattle->object.Hide();
  const auto show = [this](bool, const DBArena::Leaderboard& leaderboard) {
    noteLoading->Hide();
    if (leaderboard) CreateScrollerData(*leaderboard);
    noteNoData->SetShown(scrollerData.empty());
    ArenaRules::PayForQuitting(WhileOpen(*this, [this] { GetLocalPlayerData(); }));
  };
  // A battle that ended without a connection counts first.
  DBService::Instance()->SendReports(WhileOpen(*this, [this, show] {
    DBService::Instance()->dbArena.GetLeaderboard(kLeadersShown, DBArena::GetCurrentSeasonString(),
                                                  GetCurrentLeagueStringArena(), WhileOpen(*this, show));
  }));
}

void LArena::GetLeaderboardByLeague(int index) {
  noteNoData->Hide();
  const auto show = [this, index](bool, const DBArena::Leaderboard& leaderboard) {
    if (leaderboard) CreateScrollerData(*leaderboard);
    txLadder->text = UserChallengeData::GetLadderName(index);
    noteNoData->SetShown(scrollerData.empty());
  };
  DBService::Instance()->dbArena.GetLeaderboard(kLeadersShown, DBArena::GetCurrentSeasonString(),
                                                UserChallengeData::GetLeagueString(index), WhileOpen(*this, show),
                                                true);
}

void LArena::CreateScrollerData(const Dictionary<PlayerArenaData>& leaderboard) {
  std::vector<PlayerArenaData> players;
  for (const auto& [key, player] : leaderboard)
    if (!player.id.empty()) players.push_back(player);
  std::ranges::stable_sort(players, std::ranges::greater(), &PlayerArenaData::point);
  if (std::ssize(players) > kLeadersShown) players.resize(kLeadersShown);
  scrollerData.clear();
  for (const PlayerArenaData& player : players) scrollerData.emplace_back(player, int(scrollerData.size()));
  scroller->Show<ElementRankArena>(*this, scrollerData.size(), [this](ElementRankArena& row, int index) {
    row.SetData(scrollerData.at(std::size_t(index)));
  });
}

int LArena::GetPlayerRankIndex(const std::string& userId) const {
  for (const ElementRankArenaData& row : scrollerData)
    if (row.arenaData.id == userId) return row.rankIndex;
  return -1;
}

// ---- the player himself
void LArena::GetLocalPlayerData() {
  btRewards->object.Hide();
  if (const auto& known = ThisRun<ArenaOfRun>().localPlayerArenaData) localPlayerInfo->SetData({*known, -1});
  if (!ServerCopy::IsSaveOfAccount()) {
    localPlayerInfo->object.Hide();  // the note takes its place
    groupNoteLinkAccount->Show();
    return btBattle->object.Hide();
  }
  const auto askForProfile = [this] {
    DBService::Instance()->dbArena.GetPlayerData(
        Service<PlayerAccount>().GetID(), DBArena::GetCurrentSeasonString(), GetCurrentLeagueStringArena(),
        BehindWait(
            WhileOpen(*this, [this](ServerResult result, const auto& onServer) { TakeProfile(result, onServer); })));
  };
  DBService::Instance()->dbUser.CheckBlock(WhileOpen(*this, [this] { Close(); }), WhileOpen(*this, askForProfile));
}

void LArena::TakeProfile(ServerResult result, const std::optional<PlayerArenaData>& onServer) {
  if (!result.IsAnswered()) return UIManager::Instance()->ShowToastMessageError(MessageErrorType::DEFAULT);
  if (result && !onServer) {
    BeginSeason();
  } else if (!onServer || onServer->nickName.empty() || onServer->level <= 0) {
    SaveNewArenaData(StaticValue::DEFAULT_ARENA_POINT);
  } else {
    PlayerArenaData own = *onServer;
    if (ArenaRules::IsNeedUpdateProfileData(own)) {
      DebugCustom::Log("Update Arena Profile");
      own = AsHeIsNow(*onServer);
      DBService::Instance()->dbArena.SaveLocalPlayerData(own, DBArena::GetCurrentSeasonString(),
                                                         GetCurrentLeagueStringArena(), {});
    }
    SetLocalPlayer(own);
    CheckArenaRecords();
    btRewards->object.Show();
  }

  const auto& own = ThisRun<ArenaOfRun>().localPlayerArenaData;
  if (!own) return;  // it is being made: his rewards wait for the next visit
  DebugCustom::LogFormat("[Arena] DailyPlayed={0}", own->GetDailyPlayed());
  User().challenges.SetArenaDailyPlayed(own->GetDailyPlayed());
  ArenaRules::CheckSeasonRewards();
}

void LArena::BeginSeason() {
  DebugCustom::Log("No data this season, start check previous season");
  const auto enter = [this](ServerResult result, std::optional<int> point) {
    if (!result.IsAnswered()) return UIManager::Instance()->ShowToastMessageError(MessageErrorType::DEFAULT);
    DebugCustom::LogFormat("lastSeasonPoint={0}", point.value_or(0));
    SaveNewArenaData(point.value_or(0));
  };
  DBService::Instance()->dbArena.GetPoint(Service<PlayerAccount>().GetID(), DBArena::GetPreviousSeasonString(),
                                          User().challenges.GetLastLeagueStringArena(),
                                          BehindWait(WhileOpen(*this, enter)));
}

void LArena::SaveNewArenaData(int lastSeasonPoint) {
  PlayerArenaData own = ArenaRules::GetLocalPlayerArenaData();
  own.point = ArenaRules::CalculateNewSeasonPoint(lastSeasonPoint);
  SetLocalPlayer(own);
  DBService::Instance()->dbArena.SaveLocalPlayerData(
      own, DBArena::GetCurrentSeasonString(), GetCurrentLeagueStringArena(),
      WhileOpen(*this, [this](bool isSuccess) { btRewards->object.SetShown(isSuccess); }));
}

void LArena::TellOfOwnPlace() {
  const auto& own = ThisRun<ArenaOfRun>().localPlayerArenaData;
  if (own && GetPlayerRankIndex(own->id) >= 0) return popupRewards->Open(own->point);
  UIManager::Instance()->ShowToastMessage(scrollerData.empty() ? Localize("No leaderboard to show") : WhoHasPlaces(),
                                          false);
}

void LArena::SetLocalPlayer(const PlayerArenaData& player) {
  ThisRun<ArenaOfRun>().localPlayerArenaData = player;
  if (!scrollerData.empty()) {  // the list may be older: he has entered just now, has quit a battle, or was attacked
    Dictionary<PlayerArenaData> leaderboard;
    for (const ElementRankArenaData& row : scrollerData) leaderboard[row.arenaData.id] = row.arenaData;
    leaderboard[player.id] = player;
    CreateScrollerData(leaderboard);
  }
  const int rank = GetPlayerRankIndex(player.id);
  localPlayerInfo->SetData({player, rank});
  txWithoutPlace->text = rank < 0 && !scrollerData.empty() ? WhoHasPlaces() : "";
  btBattle->object.Show();
}

void LArena::FollowVip() {  // it makes his team stronger; the shop opens above his place
  const std::optional<PlayerArenaData> own = ThisRun<ArenaOfRun>().localPlayerArenaData;
  if (own && btBattle->object.Shown()) SetLocalPlayer(AsHeIsNow(*own));  // with what he has bought, too
}

void LArena::CheckArenaRecords() {
  const Dictionary<ArenaRecordData>& records = ThisRun<ArenaOfRun>().localPlayerArenaData->records;
  DebugCustom::LogFormat("[CheckArenaRecords] count={0}", records.size());
  ArenaRules::KeepNewest(records);
}
