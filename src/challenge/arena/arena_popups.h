// The popups of the arena's screen.
#pragma once
#include "core/ui/base_ui.h"
#include "data/modes/player_arena_data.h"
#include "engine/ui/bar.h"
#include "engine/ui/cells.h"
#include "views/cells/cell_avatar.h"

// Somebody whom the player may fight, and what that costs.
class ElementArenaRival : public Component {
public:
  FIELDS(avatar, txNickName, txPoint, txTicket, btChallenge)
  void OnCreate() override;

protected:
  Ref<CellAvatar> avatar;
  Ref<Text> txNickName, txPoint, txTicket;
  Ref<Button> btChallenge;

  void ReloadTickets();
  virtual void Challenge() = 0;  // once today's limit and the tickets allow it
  virtual void TellOfDailyLimit() const;
  virtual void ShowTeam() = 0;  // as he fights now, before the player has decided

private:
  void ClickBtChallenge();
};

// Five of those near him in points.
class PopupFindOpponent : public BaseUI {
public:
  FIELDS_OF(BaseUI, btRefresh, txRefresh, btBuyTickets, txTickets, objLoading, objNobody, elements)
  void OnCreate() override;
  void OnEnable() override;

private:
  static constexpr double TIME_REFRESH = 5;                                  // seconds
  static inline double lastTimeRefresh = -10, lastTimeRequestOpponents = 0;  // real seconds; they outlast the screen

  Ref<Button> btRefresh, btBuyTickets;
  Ref<Text> txRefresh, txTickets;
  Ref<Object> objLoading, objNobody;
  Ref<Cells> elements;
  std::vector<PlayerArenaData> opponentsCache;  // ends with the screen: after a battle the server is asked anew
  bool hasSearched = false;

  void ReloadTickets();
  void FindOpponents();
  void ShowSelection();
  Routine RoutineRefresh(double remainingTime);
};

// His last five battles, also those that others began.
class PopupArenaRecord : public BaseUI {
public:
  FIELDS_OF(BaseUI, objLoading, txNoRecord, elements)
  void OnEnable() override { GetRecords(); }

private:
  Ref<Object> objLoading;
  Ref<Text> txNoRecord;
  Ref<Cells> elements;

  void GetRecords();
  void CreateElements(const std::vector<ArenaRecordData>& dataRecord);
};

class PopupArenaRewards : public BaseUI {
public:
  void Open(int point);
  FIELDS_OF(BaseUI, icRank, txRankName, dailyRewardCells, seasonRewardCells, objProgress, imgRankProgress, icCurRank,
            icNextRank, txCurPoint, txMinPoint, txMaxPoint)

private:
  Ref<Image> icRank, icCurRank, icNextRank;
  Ref<Text> txRankName, txCurPoint, txMinPoint, txMaxPoint;
  Ref<Cells> dailyRewardCells, seasonRewardCells;
  Ref<Object> objProgress;
  Ref<Bar> imgRankProgress;
};
