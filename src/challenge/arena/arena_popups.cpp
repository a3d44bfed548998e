#include "challenge/arena/arena_popups.h"

#include <algorithm>

#include "challenge/arena/arena_rules.h"
#include "challenge/arena/arena_screen.h"
#include "core/audio_tag.h"
#include "core/debug_custom.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/shown_numbers.h"
#include "core/static_value.h"
#include "data/modes/arena_of_run.h"
#include "data/modes/arena_season_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_challenge_data.h"
#include "data/user_data.h"
#include "engine/base/random.h"
#include "engine/ui/widget_sound.h"
#include "startup/net/arena_exchanges.h"
#include "startup/net/behind_wait.h"
#include "startup/net/db_service.h"
#include "startup/outside/fb_controller.h"
#include "startup/outside/player_account.h"
#include "views/cells/cell_reward.h"
#include "views/profile_screen.h"
#include "views/quantity_purchase.h"

COMPONENT(PopupFindOpponent)
COMPONENT(PopupArenaRecord)
COMPONENT(PopupArenaRewards)

namespace {
constexpr std::size_t kRivalsShown = 5;

class ElementFindOpponent : public ElementArenaRival {
public:
  FIELDS_OF(ElementArenaRival, txPower)

  void Load(const PlayerArenaData& opponent) {
    data = opponent;
    avatar->SetInfo({.playerId = data.id, .avatarId = data.avatarId, .frameId = data.frameId});
    txNickName->text = data.nickName;
    txPower->text = Format("{0:n0}", data.GetTotalCombatPower());
    txPoint->text = Format("{0:n0}", data.point);
    ReloadTickets();
  }

private:
  Ref<Text> txPower;
  PlayerArenaData data;

  void Challenge() override { ArenaRules::Challenge(data, data.nickName); }
  void ShowTeam() override { ShowProfile(data); }
};
COMPONENT(ElementFindOpponent)

class ElementArenaRecord : public ElementArenaRival {
public:
  FIELDS_OF(ElementArenaRival, txTime)

  void Load(const ArenaRecordData& record) {
    data = record;
    avatar->SetInfo({.playerId = data.id, .avatarId = data.avatarId, .frameId = data.frameId});
    txNickName->text = data.nickName;
    txTime->text = TimeAgo(MasterInfo::GetCurrentDateTime() - DateTime::FromUnixMilliseconds(data.time));
    txPoint->text = Format(data.isOpponentWin ? "-{0}" : "+{0}", data.pointChanged);
    txPoint->color = Color::Named(data.isOpponentWin ? "ember" : "moss");
    btChallenge->object.SetShown(data.isOpponentWin && !data.isRevenge);
    ReloadTickets();
  }

private:
  Ref<Text> txTime;
  ArenaRecordData data;

  void TellOfDailyLimit() const override {
    ElementArenaRival::TellOfDailyLimit();
    PlayWidgetSound(AudioTag::SFX_ERROR);
  }
  void ShowTeam() override { AskForProfile(data.id, *this); }
  void Challenge() override {  // against the team that he has now
    const auto avenge = [self = Ref(*this), record = data](bool, const std::optional<PlayerArenaData>& opponent) {
      if (!opponent || opponent->id.empty())
        return UIManager::Instance()->ShowToastMessageError(MessageErrorType::DEFAULT);
      if (self) ArenaRules::Challenge(*opponent, record.nickName, record.time);
    };
    DBService::Instance()->dbArena.GetPlayerData(data.id, DBArena::GetCurrentSeasonString(),
                                                 GetCurrentLeagueStringArena(), BehindWait(avenge));
  }
};
COMPONENT(ElementArenaRecord)

class PopupArenaTicket : public PopupQuantityPurchase {
  Offer GetOffer() const override {
    return {ItemType::TICKET_ARENA, StaticValue::PRICE_GEM_ARENA_TICKET, "arena_ticket"};
  }
  void OnBought() override { PostEvent(EventID::BuyTicketArenaDone); }
};
COMPONENT(PopupArenaTicket)
}  // namespace

// ---- a row of either list
void ElementArenaRival::OnCreate() {
  object.Get<Button>().clicked.Connect(*this, [this] { ShowTeam(); });
  btChallenge->clicked.Connect(*this, [this] { ClickBtChallenge(); });
  Listen({EventID::BuyTicketArenaDone, EventID::NewDay}, *this, [this] { ReloadTickets(); });
}

void ElementArenaRival::ReloadTickets() {
  txTicket->text = ArenaRules::NextEntry() == ArenaRules::Entry::FREE ? Localize("Free") : "x1";
}

void ElementArenaRival::TellOfDailyLimit() const {
  UIManager::Instance()->ShowToastMessage(
      Localize("You can only play {0} arena battles per day.", StaticValue::DAILY_LIMIT_ARENA_BATTLES), false);
}

void ElementArenaRival::ClickBtChallenge() {
  switch (ArenaRules::NextEntry()) {
    case ArenaRules::Entry::NO_MORE_TODAY: return TellOfDailyLimit();
    case ArenaRules::Entry::TICKET_MISSING: return object.FindAbove<LArena>()->OpenPopupBuyTicket();
    case ArenaRules::Entry::FREE:
    case ArenaRules::Entry::TICKET: return Challenge();
  }
}

// ---- opponents
void PopupFindOpponent::OnCreate() {
  btRefresh->clicked.Connect(*this, [this] { FindOpponents(); });
  btBuyTickets->clicked.Connect(*this, [this] { object.FindAbove<LArena>()->OpenPopupBuyTicket(); });
  Listen(EventID::BuyTicketArenaDone, *this, [this] { ReloadTickets(); });
}

void PopupFindOpponent::OnEnable() {
  ReloadTickets();
  if (ThisRun<ArenaOfRun>().localPlayerArenaData) return FindOpponents();
  DebugCustom::LogError("Local player arena data NULL");
  Close();
}

void PopupFindOpponent::ReloadTickets() {
  txTickets->text = Format("{0:n0}", ItemUtils::GetQuantityHave(ItemType::TICKET_ARENA));
}

void PopupFindOpponent::FindOpponents() {
  constexpr double kAnswerLasts = 60;                      // seconds
  const bool isFirst = !std::exchange(hasSearched, true);  // a new visit has nobody to show yet
  if (const double left = lastTimeRefresh + TIME_REFRESH - Time::real; left > 0 && !isFirst) {
    Start(RoutineRefresh(left));
    return;
  }
  lastTimeRefresh = Time::real;
  Start(RoutineRefresh(TIME_REFRESH));
  elements->HideFrom(0);
  objNobody->Hide();
  if (!opponentsCache.empty() && Time::real - lastTimeRequestOpponents < kAnswerLasts) {
    DebugCustom::Log("FindOpponents load from CACHED");
    return ShowSelection();
  }

  lastTimeRequestOpponents = Time::real;
  objLoading->Show();
  DBService::Instance()->dbArena.FindOpponents(DBArena::GetCurrentSeasonString(), GetCurrentLeagueStringArena(),
                                               [self = Ref(*this)](bool, const std::vector<PlayerArenaData>& found) {
                                                 if (!self) return;
                                                 self->opponentsCache = found;
                                                 self->ShowSelection();
                                               });
}

void PopupFindOpponent::ShowSelection() {
  chance.Shuffle(opponentsCache);
  std::vector<PlayerArenaData> shown;
  for (const PlayerArenaData& player : opponentsCache)
    if (player.id != Service<PlayerAccount>().GetID() && shown.size() < kRivalsShown) shown.push_back(player);
  std::ranges::stable_sort(shown, std::ranges::greater(), &PlayerArenaData::point);
  objLoading->Hide();
  objNobody->SetShown(shown.empty());
  elements->Show<ElementFindOpponent>(shown);
}

Routine PopupFindOpponent::RoutineRefresh(double remainingTime) {
  btRefresh->SetInteractable(false);
  for (double count = remainingTime; count > 0; --count) {
    txRefresh->text = Localize("Refresh ({0})", int(count));
    co_await Seconds(1);
  }
  btRefresh->SetInteractable(true);
  txRefresh->text = Localize("Refresh");
}

// ---- records
void PopupArenaRecord::GetRecords() {
  elements->HideFrom(0);
  txNoRecord->object.Hide();
  objLoading->Show();
  DBService::Instance()->dbArena.GetRecord(
      DBArena::GetCurrentSeasonString(), GetCurrentLeagueStringArena(),
      [self = Ref(*this)](ServerResult result, const Dictionary<ArenaRecordData>& answer) {
        if (!self) return;
        self->txNoRecord->text = result.IsAnswered() || !FbController::IsLinked()  // who has no account can't fight
                                     ? Localize("No battles yet this season.")
                                     : Localize("Unable to connect. Please check your network connection.");
        self->CreateElements(ArenaRules::KeepNewest(answer));
      });
}

void PopupArenaRecord::CreateElements(const std::vector<ArenaRecordData>& dataRecord) {
  objLoading->Hide();
  txNoRecord->object.SetShown(dataRecord.empty());
  elements->Show<ElementArenaRecord>(dataRecord);
}

// ---- rewards
void PopupArenaRewards::Open(int point) {
  const ArenaSeasonData& table = *GameData::staticData.arenaSeason;
  const ArenaRankData* rank = table.GetRankByPoint(point);
  object.SetShown(rank);
  if (!rank) return;
  icRank->sprite = icCurRank->sprite = rank->icon;
  txRankName->text = rank->GetRankName();
  txRankName->color = rank->colorText;

  const int league = User().challenges.arenaCurrentLeague;
  dailyRewardCells->Show<CellReward>(table.GetDailyRewards(point, league));
  seasonRewardCells->Show<CellReward>(table.GetSeasonRewards(point, league));

  const ArenaRankData* next = table.GetNextRank(*rank);
  objProgress->SetShown(next);
  if (!next) return;
  icNextRank->sprite = next->icon;
  txMinPoint->text = Format("{0:n0}", rank->minPoint);
  txMaxPoint->text = Format("{0:n0}", next->minPoint);
  txCurPoint->text = Localize("Current points: {0}", point);
  imgRankProgress->value = std::max(float(point - rank->minPoint) / float(next->minPoint - rank->minPoint), 0.f);
}
