// The back key leads home from all of them: behind them is only a battle that has ended.
#include "battle_turnbased/modes/results_pvp.h"

#include "battle_turnbased/modes/results_tb.h"
#include "core/ui/ui_manager.h"
#include "data/modes/arena_of_run.h"
#include "data/modes/dynamic_value.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "views/cells/cell_avatar.h"
#include "views/cells/cell_reward.h"

namespace {
std::string PointText(PointChange point, const char* colorOfGain) {
  if (point.Change() < 0) return Format("{0:n0} <color=red>({1:n0})</color>", point.after, point.Change());
  return Format("{0:n0} <color={2}>(+{1:n0})</color>", point.after, point.Change(), colorOfGain);
}

// ---- the arena
class LWinArena : public BaseUI {
public:
  void Open(const ArenaMatch& match, const std::vector<RewardData>& rewards) {
    const ArenaOfRun& arena = ThisRun<ArenaOfRun>();
    ShowPlayer(arena.localPlayerArenaData.value_or(PlayerArenaData()), *myAvatar, *txMyName);
    ShowPlayer(arena.opponentArenaData, *opponentAvatar, *txOpponentName);
    txMyPoint->text = Format("{0:n0}", match.mine.before);
    txOpponentPoint->text = Format("{0:n0}", match.opponent.before);
    Start(TellOneByOne(rewards, match));
  }
  void Back() override { GoHomeFromTB(HomeNavigation::OPEN_ARENA); }

  FIELDS_OF(BaseUI, wayOn, btHome, txMyName, txMyPoint, txPointWon, myAvatar, txOpponentName, txOpponentPoint,
            opponentAvatar)
  void OnCreate() override {
    btHome->clicked.Connect(*this, [this] { Back(); });
  }
  void OnEnable() override { PlayResultTB("sfx_win"); }

private:
  Ref<Object> wayOn;    // with the button, and his points once more
  bool isRead = false;  // he has touched the screen since the points were counted
  Ref<Button> btHome;
  Ref<Text> txMyName, txMyPoint, txPointWon, txOpponentName, txOpponentPoint;
  Ref<CellAvatar> myAvatar, opponentAvatar;

  void ShowPoints(const ArenaMatch& match, float part) {
    const auto text = [part](PointChange point) {
      return PointText({point.before, point.before + int(float(point.Change()) * part)}, "cyan");
    };
    txMyPoint->text = text(match.mine);
    txOpponentPoint->text = text(match.opponent);
  }

  // He is told that he has won, then for how many points. The rewards cover both, and his way on lies over them with
  // what he may not have read yet.
  Routine TellOneByOne(std::vector<RewardData> rewards, ArenaMatch match) {
    constexpr float kBefore = .3f, kCounting = .5f, kReading = 1.5f;
    while (!IsInSight()) co_await NextFrame();
    co_await Seconds(kBefore);
    Animate(object, kCounting, [this, match](float part) { ShowPoints(match, part); });
    co_await Seconds(kCounting);
    const auto isExplained = [] { return UIManager::Instance()->AreTooltipsThere(); };  // he has tapped the points
    FingerReleased().Connect(*this, [this, isExplained](const Finger&) { isRead = !isExplained(); });
    for (float left = kReading; (left > 0 && !isRead) || isExplained(); left -= Time::frame) co_await NextFrame();
    txPointWon->text = txMyPoint->text;
    ShowRewards(rewards, {.buttons = wayOn});
  }

  static void ShowPlayer(const PlayerArenaData& player, CellAvatar& avatar, Text& name) {
    avatar.SetInfo({.playerId = player.id, .avatarId = player.avatarId, .frameId = player.frameId});
    name.text = player.nickName;
  }
};
COMPONENT(LWinArena)

class LLoseArena : public DefeatScreenTB {
public:
  void Open(PointChange mine) { txMyPoint->text = PointText(mine, "green"); }
  void Back() override { GoHomeFromTB(HomeNavigation::OPEN_ARENA); }

  FIELDS_OF(DefeatScreenTB, txMyPoint, btConfirm)
  void OnCreate() override {
    DefeatScreenTB::OnCreate();
    btConfirm->clicked.Connect(*this, [this] { Back(); });
  }

private:
  Ref<Text> txMyPoint;
  Ref<Button> btConfirm;
};
COMPONENT(LLoseArena)

// ---- a spar
void LeaveSpar() { UIManager::Instance()->FadeToLoadScene("Home"); }  // to where the profile was opened

// What both its screens show: cells/arena/spar_result.
class SparResult : public Component {
public:
  FIELDS(txMyName, txOpponentName, btHome, btReplay)
  void OnCreate() override {
    btHome->clicked.Connect(*this, [] { LeaveSpar(); });
    btReplay->clicked.Connect(*this, [] { UIManager::Instance()->FadeToLoadScene("GameTB"); });
  }
  void OnEnable() override {
    txMyName->text = User().profile.userName;
    txOpponentName->text = DynamicValue::Instance().userNameOpponent;
  }

private:
  Ref<Text> txMyName, txOpponentName;
  Ref<Button> btHome, btReplay;
};
COMPONENT(SparResult)

class LWinSpar : public BaseUI {
  void Back() override { LeaveSpar(); }
};
COMPONENT(LWinSpar)

class LLoseSpar : public DefeatScreenTB {
  void OnEnable() override { ShowReason(); }  // without a sound, as its victory
  void Back() override { LeaveSpar(); }
};
COMPONENT(LLoseSpar)
}  // namespace

void ShowArenaResult(const ArenaMatch& match, const std::vector<RewardData>& rewards) {
  OpenResultTB([match, rewards] {
    if (match.isWin)
      OpenUI<LWinArena>(UIKey::ARENA_WIN, [=](LWinArena& screen) { screen.Open(match, rewards); });
    else
      OpenUI<LLoseArena>(UIKey::ARENA_LOSE, [=](LLoseArena& screen) { screen.Open(match.mine); });
  });
}

void ShowSparResult(bool isWin) {
  OpenResultTB([isWin] { OpenUI(isWin ? UIKey::SPAR_WIN : UIKey::SPAR_LOSE); });
}
