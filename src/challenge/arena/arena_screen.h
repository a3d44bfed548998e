// The arena's lobby: the best of the player's league, and his own place among them. Each opening settles, in this
// order, a battle that he left, his profile on the server, today's count of battles and his rewards.
#pragma once
#include "challenge/arena/arena_popups.h"
#include "engine/ui/long_list.h"
#include "startup/net/db_arena.h"
#include "views/cells/obj_vip.h"

struct ElementRankArenaData {
  ElementRankArenaData() = default;
  ElementRankArenaData(const PlayerArenaData& player, int rankIndex)
      : arenaData(player), rankIndex(rankIndex), power(player.GetTotalCombatPower()) {}

  PlayerArenaData arenaData;
  int rankIndex = -1;  // from 0; -1: not on the leaderboard
  int power = 0;
};

class ElementRankArena : public Component {
public:
  void SetData(const ElementRankArenaData& row);
  FIELDS(buttonComponent, icTop, txRank, txNickName, txLevel, txPoint, txPower, cellAvatar, icRank, txRankName, objVip)
  void OnCreate() override;

private:
  Ref<Button> buttonComponent;
  Ref<Image> icTop, icRank;
  Ref<Text> txRank, txNickName, txLevel, txPoint, txPower, txRankName;
  Ref<CellAvatar> cellAvatar;
  Ref<ObjVip> objVip;
  ElementRankArenaData data;
};

class LArena : public BaseUI {
public:
  void OpenPopupBuyTicket() { popupBuyTicket->object.Show(); }
  void TellOfOwnPlace();
  void CreateScrollerData(const Dictionary<PlayerArenaData>& leaderboard);
  void GetLeaderboardByLeague(int index);  // the best of another league; the player's own row stays; not used yet
  void Back() override;

  FIELDS_OF(BaseUI, popupFindOpponent, popupRecord, popupRewards, popupHelp, popupBuyTicket, txLadder, txSeasonTime,
            groupWaiting, txWaitingNewSeason, btRewards, btHelp, btBattle, btRecord, btShop, switchLeagueButtons,
            noteNoData, noteLoading, objPlayable, groupNoteLinkAccount, localPlayerInfo, txWithoutPlace, scroller)
  void OnCreate() override;
  void OnEnable() override;

private:
  Ref<BaseUI> popupFindOpponent, popupRecord, popupHelp, popupBuyTicket;
  Ref<PopupArenaRewards> popupRewards;
  Ref<Text> txLadder, txSeasonTime, txWaitingNewSeason, txWithoutPlace;
  Ref<Button> btRewards, btHelp, btBattle, btRecord, btShop;
  std::vector<Ref<Button>> switchLeagueButtons;  // hidden: each player sees his own league
  Ref<Object> groupWaiting, noteNoData, noteLoading, objPlayable, groupNoteLinkAccount;
  Ref<ElementRankArena> localPlayerInfo;
  Ref<LongList> scroller;
  std::vector<ElementRankArenaData> scrollerData;

  void LoadSeasonTime();
  void GetLeaderboard();
  int GetPlayerRankIndex(const std::string& userId) const;

  void GetLocalPlayerData();
  void TakeProfile(ServerResult result, const std::optional<PlayerArenaData>& onServer);
  void BeginSeason();
  void SaveNewArenaData(int lastSeasonPoint);
  void FollowVip();
  void SetLocalPlayer(const PlayerArenaData& player);
  static void CheckArenaRecords();
};
