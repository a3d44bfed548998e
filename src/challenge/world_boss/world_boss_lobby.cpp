// Before the battle against the world boss: this week's best of the player's league, and what he still may do today.
// The last week's reward is paid here, once.
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "core/widgets/countdown.h"
#include "data/campaign/campaign_utils.h"
#include "data/modes/world_boss_season.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_challenge_data.h"
#include "data/user_data.h"
#include "engine/ui/long_list.h"
#include "home/prepare/begin_battle.h"
#include "purchases/store_button.h"
#include "startup/net/behind_wait.h"
#include "startup/net/db_service.h"
#include "startup/net/server_copy.h"
#include "startup/outside/player_account.h"
#include "views/cells/cell_avatar.h"
#include "views/cells/cell_reward.h"
#include "views/cells/cell_unit.h"
#include "views/cells/obj_vip.h"
#include "views/rank_medal.h"

namespace {
constexpr int kPlayersShown = 50;

UserChallengeData& Challenges() { return User().challenges; }
DBWorldBoss& Server() { return DBService::Instance()->dbWorldBoss; }

std::vector<PlayerWorldBossData> Ranked(const DBWorldBoss::Leaderboard& leaderboard) {
  std::vector<PlayerWorldBossData> players;
  for (const auto& [id, player] : leaderboard) players.push_back(player);
  std::ranges::stable_sort(players, std::ranges::greater(), &PlayerWorldBossData::score);
  return players;
}

// From 1 on; 0 when he is not among them.
int RankOf(const std::string& playerId, const std::vector<PlayerWorldBossData>& players) {
  const auto found = std::ranges::find(players, playerId, &PlayerWorldBossData::id);
  return found == players.end() ? 0 : int(found - players.begin()) + 1;
}

// The answer pays also when the lobby has closed meanwhile, and only once.
void PayLastSeason() {
  if (Challenges().isCheckedLastSeason) return;
  const int league = Challenges().lastBossLeague;
  const std::string season = DBWorldBoss::GetPreviousSeasonString();
  const auto pay = [league, season](bool isSuccess, const DBWorldBoss::Leaderboard& leaderboard) {
    if (!isSuccess || Challenges().isCheckedLastSeason) return;    // asked again at the next opening
    if (season != DBWorldBoss::GetPreviousSeasonString()) return;  // another week's are due by now
    const int rank = RankOf(Service<PlayerAccount>().GetID(), Ranked(leaderboard));
    const std::vector<RewardData> rewards = GameData::staticData.worldBossSeason->GetTopReward(rank, league);
    Challenges().CheckRewardLastSeason();
    ShowRewards(ItemUtils::Receive(rewards, "world_boss_season"), {.title = Localize("Season rewards")});
    User().Save(true);
  };
  Server().GetLeaderboard(kPlayersShown, season, Challenges().GetLastLeagueStringBoss(), BehindWait(pay));
}

bool IsOutdated(const PlayerWorldBossData& onServer, const PlayerWorldBossData& own) {
  const auto told = [](const PlayerWorldBossData& player) {
    return std::tuple(player.avatarId, player.frameId, player.nickName, player.level, player.vipPoints);
  };
  return onServer.score < own.score || told(onServer) != told(own);
}

// ---- a player of the league
class ElementWorldBossRank : public Component {
public:
  FIELDS(txRank, medal, groupEmptyData, txEmpty, prizes, groupData, avatar, vip, txUserName, txLevel, txScore, turret,
         heroes)

  void Load(const PlayerWorldBossData& player, int rank) {
    ShowRank(*medal, *txRank, rank);
    groupData->Show();
    groupEmptyData->Hide();
    avatar->SetInfo({.playerId = player.id.value_or(""), .avatarId = player.avatarId, .frameId = player.frameId});
    vip->LoadVipOf(player.id.value_or(""), player.vipPoints);
    txUserName->text = player.nickName;
    txLevel->text = Localize("Lv.{0}", player.level);
    txScore->text = Format("{0:n0}", player.score);
    LoadTeam(player.teamData.value_or(WorldBossTeamData()));
  }

  // A place that nobody has taken shows what it would pay. Rank 0: the player's own, before his first score.
  void LoadEmpty(int rank) {
    ShowRank(*medal, *txRank, rank);
    groupData->Hide();
    groupEmptyData->Show();
    txEmpty->text = rank > 0 ? Localize("This place is free") : Localize("You have no score yet");
    prizes->Show<CellReward>(GameData::staticData.worldBossSeason->GetTopReward(rank, Challenges().currentBossLeague));
  }

private:
  Ref<Object> groupData, groupEmptyData;
  Ref<Text> txRank, txEmpty, txUserName, txLevel, txScore;
  Ref<Image> medal;
  Ref<CellAvatar> avatar;
  Ref<ObjVip> vip;
  Ref<CellTurret> turret;
  Ref<Cells> heroes, prizes;

  void LoadTeam(const WorldBossTeamData& team) {
    turret->object.SetShown(team.turret.id > 0);
    if (team.turret.id > 0)
      turret->Load(TurretID(team.turret.id), Quality(team.turret.quality), team.turret.level, true);
    turret->txLevel->text = ToText(team.turret.level);  // these cells are too small for "Lv."
    heroes->Show<CellHero>(team.heroes, [](CellHero& cell, const SimpleAllyData& hero) {
      cell.Load(HeroID(hero.id), Quality(hero.quality), hero.level, true);
      cell.txLevel->text = ToText(hero.level);
    });
  }
};
COMPONENT(ElementWorldBossRank)

// ---- the lobby
class LWorldBoss : public BaseUI {
public:
  FIELDS_OF(BaseUI, txLadder, txSeasonTime, txEntryToday, txTickets, btBattle, txStageUnlock, noteNoData, noteNoAnswer,
            noteLoading, groupNoteLinkAccount, localPlayerInfo, players)

  void OnCreate() override {
    btBattle->clicked.Connect(*this, [this] { ClickBtBattle(); });
    txStageUnlock->text = CampaignUtils::GetMessageUnlockStage(CampaignUtils::STAGE_UNLOCK_MODE_WORLD_BOSS);
  }

  void OnEnable() override {
    Start(EverySecond([this] { Refresh(); }));  // tickets may come at any moment from the store, and so may the login
    Countdown::Show(*txSeasonTime, [] {
      return Localize("Season ends in: {0}", GetFormattedTimerLong(MasterInfo::GetWeekTimeLeft()));
    });
    EveryDay(*this, [this] { LoadLeaderboard(); });
  }

private:
  Ref<Text> txLadder, txSeasonTime, txEntryToday, txTickets, txStageUnlock;
  Ref<Button> btBattle;
  Ref<Object> noteNoData, noteNoAnswer, noteLoading, groupNoteLinkAccount;
  Ref<ElementWorldBossRank> localPlayerInfo;
  Ref<LongList> players;
  std::string season;  // of the leaderboard, whose last answer stays while no other one comes
  std::optional<std::vector<PlayerWorldBossData>> leaderboard;

  static int EntriesLeft() {
    const int limit = VipUtils::GetDailyLimitWorldBoss();
    return std::clamp(limit - Challenges().countPlayedWorldBoss, 0, limit);
  }
  static int Tickets() { return ItemUtils::GetQuantityHave(ItemType::TICKET_WORLD_BOSS); }

  void Refresh() {
    const bool isUnlocked = HasReached(CampaignUtils::STAGE_UNLOCK_MODE_WORLD_BOSS);
    btBattle->object.SetShown(isUnlocked);
    txStageUnlock->object.SetShown(!isUnlocked);
    txLadder->text = UserChallengeData::GetLadderName(Challenges().currentBossLeague);
    txEntryToday->text = Localize("Free entries: {0}/{1}", EntriesLeft(), VipUtils::GetDailyLimitWorldBoss());
    txTickets->text = Format("{0:n0}", Tickets());
    if (groupNoteLinkAccount->Shown() && ServerCopy::IsSaveOfAccount()) LoadLeaderboard();
  }

  void ClickBtBattle() {
    if (!Challenges().IsWorldBossFree() && Tickets() == 0)
      return UIManager::Instance()->ShowToastMessage("Please buy more tickets or comeback tomorrow!");
    Close();
    PrepareBattle(GameMode::WORLD_BOSS);
  }

  // ---- the league
  static std::string League() { return Challenges().GetCurrentLeagueStringBoss(); }

  void LoadLeaderboard() {
    if (const std::string now = DBWorldBoss::GetCurrentSeasonString(); std::exchange(season, now) != now) {
      players->SetCount(0);  // first: its rows look into the leaderboard
      leaderboard.reset();
    }
    noteNoData->Hide();
    noteNoAnswer->Hide();
    localPlayerInfo->object.Hide();
    groupNoteLinkAccount->Hide();
    noteLoading->Show();
    const auto show = [this](bool isSuccess, const DBWorldBoss::Leaderboard& answer) {
      if (isSuccess) leaderboard = Ranked(answer);
      ShowLeaderboard();
      CheckOwnRecord();
    };
    // A score that was made without a connection counts first.
    DBService::Instance()->SendReports(WhileOpen(*this, [this, show] {
      Server().GetLeaderboard(kPlayersShown, DBWorldBoss::GetCurrentSeasonString(), League(), WhileOpen(*this, show));
    }));
  }

  void ShowLeaderboard() {
    noteLoading->Hide();
    noteNoAnswer->SetShown(!leaderboard);
    noteNoData->SetShown(leaderboard && leaderboard->empty());
    constexpr std::size_t kRowsInView = 7;  // on the tallest phones; those that nobody has taken show their prizes
    players->Show<ElementWorldBossRank>(*this, leaderboard ? std::max(leaderboard->size(), kRowsInView) : 0,
                                        [this](ElementWorldBossRank& row, int index) {
                                          if (std::size_t(index) >= leaderboard->size())
                                            return row.LoadEmpty(index + 1);
                                          row.Load(leaderboard->at(std::size_t(index)), index + 1);
                                        });
  }

  // His record may be newer than the list.
  void PutIntoPlace(const PlayerWorldBossData& own) {
    const auto listed = std::ranges::find(*leaderboard, own.id, &PlayerWorldBossData::id);
    if (listed != leaderboard->end() && !IsOutdated(*listed, own)) return;
    if (listed != leaderboard->end()) leaderboard->erase(listed);
    const auto isBelow = [&own](const PlayerWorldBossData& other) { return other.score < own.score; };
    leaderboard->insert(std::ranges::find_if(*leaderboard, isBelow), own);
    if (std::ssize(*leaderboard) > kPlayersShown) leaderboard->pop_back();
    ShowLeaderboard();
  }

  // ---- the player himself, whom the ranks know by the id that the login brings
  void CheckOwnRecord() {
    if (!ServerCopy::IsSaveOfAccount()) return groupNoteLinkAccount->Show();
    PayLastSeason();
    DBService::Instance()->dbUser.CheckBlock(WhileOpen(*this, [this] { Close(); }),
                                             WhileOpen(*this, [this] { LoadOwnRecord(); }));
  }

  void LoadOwnRecord() {
    const std::string season = DBWorldBoss::GetCurrentSeasonString();
    Server().GetPlayerData(
        season, League(),
        [self = Ref(*this), season](bool isSuccess, const std::optional<PlayerWorldBossData>& onServer) {
          if (season != DBWorldBoss::GetCurrentSeasonString()) return;  // or last week's score would be this week's
          if (onServer)
            Challenges().SaveLocalWorldBossHighScore(onServer->score, onServer->teamData.value_or(WorldBossTeamData()));
          const PlayerWorldBossData own = Challenges().ConvertToPlayerWorldBossData(Service<PlayerAccount>().GetID());
          if (isSuccess && own.score > 0 && (!onServer || IsOutdated(*onServer, own))) Server().SavePlayerData();
          if (self) self->ShowOwnRecord(own);
        });
  }

  void ShowOwnRecord(const PlayerWorldBossData& own) {
    localPlayerInfo->object.Show();
    if (own.score <= 0) return localPlayerInfo->LoadEmpty(0);
    if (leaderboard) PutIntoPlace(own);
    localPlayerInfo->Load(own, leaderboard ? RankOf(own.id.value_or(""), *leaderboard) : 0);
  }
};
COMPONENT(LWorldBoss)

// ---- its popups
class PopupBuyTicketWorldBoss : public BaseUI {
public:
  FIELDS_OF(BaseUI, btBuyX2, btBuyX6)

  void OnCreate() override {
    for (const Ref<StoreButton>& button : {btBuyX2, btBuyX6}) button->bought.Connect(*this, [this] { Close(); });
  }

private:
  Ref<StoreButton> btBuyX2, btBuyX6;
};
COMPONENT(PopupBuyTicketWorldBoss)

class WorldBossTier : public Component {
public:
  FIELDS(txRank, rewards)
  void Load(int firstRank, int lastRank) {
    txRank->text = firstRank == lastRank ? Format("{0:n0}", firstRank) : Format("{0:n0} - {1:n0}", firstRank, lastRank);
    const int league = Challenges().currentBossLeague;
    rewards->Show<CellReward>(GameData::staticData.worldBossSeason->GetTopReward(firstRank, league));
  }

private:
  Ref<Text> txRank;
  Ref<Cells> rewards;
};
COMPONENT(WorldBossTier)

class PopupWorldBossRewards : public BaseUI {
public:
  FIELDS_OF(BaseUI, tiers)
  void OnEnable() override {
    int first = 1;
    tiers->Show<WorldBossTier>(GameData::staticData.worldBossSeason->tiers,
                               [&first](WorldBossTier& row, const WorldBossSeasonData::Tier& tier) {
                                 row.Load(first, tier.lastRank);
                                 first = tier.lastRank + 1;
                               });
  }

private:
  Ref<Cells> tiers;
};
COMPONENT(PopupWorldBossRewards)
}  // namespace
