// A floor of the dungeon: a road of fifteen stages, with a flag on the one whose enemies wait.
#include "challenge/dungeon/dungeon_rules.h"
#include "challenge/dungeon/dungeon_stage_popups.h"
#include "challenge/dungeon/dungeon_support.h"
#include "core/debug_custom.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "core/widgets/countdown.h"
#include "data/records/user_challenge_data.h"
#include "data/user_data.h"
#include "engine/animation/clips.h"
#include "views/back_chain.h"

namespace {
enum class DungeonState { PASSED, BATTLING, LOCKED };

class ElementDungeonStage : public Component {
public:
  Signal<const DungeonStageData&> chosen;
  Signal<> passed;  // its flag has gone

  void Load(int index, DungeonState first, bool isPlayAnimation);  // which leads on to the next state

  FIELDS(AS(buttonComponent, "btStage"), groupInfo, txStageNumber, icRewards, icLocked, flag)
  void OnCreate() override;

private:
  static constexpr std::string_view animAppear = "co-xuat hien", animIdle = "co-idle", animDisappear = "co-bien mat";

  Ref<Button> buttonComponent;
  Ref<Object> groupInfo, icRewards, icLocked;
  Ref<Text> txStageNumber;
  Ref<Clips> flag;
  DungeonState state = DungeonState::LOCKED;
  const DungeonStageData* stageData = nullptr;
  RoutineId waiting;

  void SetState(DungeonState next);
  void Advance();
  Routine AdvanceLater();
  void PlayFlag(std::string_view clip);
  void OnAnimationComplete(const std::string& clip);
};
COMPONENT(ElementDungeonStage)

class LDungeon : public BaseUI {
public:
  void Back() override;
  void OpenPopupBuyTicket() { popupBuyToken->object.Show(); }

  FIELDS_OF(BaseUI, popupHelp, popupStageBotInfo, popupHeroStatus, popupSupport, popupHeal, popupRevive, popupBlessing,
            popupBuyToken, popupCards, road, floor, txFloor, txTime, doorway, btGate, noteConquered, btHelp, btHeroes,
            btSupport, AS(elements, "stage"), curBlessings)
  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;

private:
  Ref<BaseUI> popupHelp;
  Ref<PopupDungeonStageBotInfo> popupStageBotInfo;
  Ref<PopupDungeonHeroes> popupHeroStatus, popupHeal, popupRevive;
  Ref<PopupDungeonSupport> popupSupport;
  Ref<PopupDungeonSupportBlessing> popupBlessing;
  Ref<PopupBuyDungeonToken> popupBuyToken;
  Ref<PopupDungeonCards> popupCards;
  Ref<Object> road, noteConquered;
  Ref<Image> floor;
  Ref<Text> txFloor, txTime;
  Ref<Button> doorway, btGate, btHelp, btHeroes, btSupport;
  std::vector<Ref<ElementDungeonStage>> elements;
  std::vector<Ref<Object>> curBlessings;
  int dateIndex = 0;  // of the run that shows

  std::vector<Ref<BaseUI>> Popups() const;  // as the back key closes them
  void LoadRun();
  void LoadStages();
  void LoadBlessings();
  void CheckGate();
  static void TellOfDoorway();
  void OpenStage(const DungeonStageData& stage);
  void LeadToRevival();
  void ClickBtGate();
};
COMPONENT(LDungeon)

class BuysDungeonStones : public Component {  // on a button in any of its popups
public:
  void OnCreate() override {
    object.Get<Button>().clicked.Connect(*this, [this] { object.FindAbove<LDungeon>()->OpenPopupBuyTicket(); });
  }
};
COMPONENT(BuysDungeonStones)
}  // namespace

// ---- a stage
void ElementDungeonStage::OnCreate() {
  buttonComponent->clicked.Connect(*this, [this] {
    DebugCustom::LogFormat("index={0}, state={1}", stageData->stageIndex, int(state));
    if (state == DungeonState::BATTLING) return chosen(*stageData);
    const bool isLocked = state == DungeonState::LOCKED;
    UIManager::Instance()->ShowTooltips(
        isLocked ? Localize("Win stage {0} first", stageData->stageIndex) : Localize("Completed"), TextAlign::CENTER);
  });
  flag->ended.Connect(*this, [this](const std::string& clip) { OnAnimationComplete(clip); });
}

void ElementDungeonStage::Load(int index, DungeonState first, bool isPlayAnimation) {
  Stop(waiting);
  stageData = GameData::staticData.dungeon->GetDungeonStageData(index);
  object.SetShown(stageData);
  if (!stageData) return;
  SetState(first);
  flag->object.Hide();
  if (!isPlayAnimation) {
    if (state == DungeonState::BATTLING && !stageData->isRewardStage) PlayFlag(animIdle);
  } else if (state == DungeonState::LOCKED) {
    buttonComponent->SetInteractable(false);  // it opens in a moment
    waiting = Start(AdvanceLater());
  } else if (state == DungeonState::BATTLING) {
    Advance();
  }
}

void ElementDungeonStage::SetState(DungeonState next) {
  state = next;
  const bool isBattling = state == DungeonState::BATTLING, isLocked = state == DungeonState::LOCKED;
  buttonComponent->SetInteractable(true);
  object.Get<Image>().sprite = Format("dungeon/stage?color={0}", isBattling ? "gold" : isLocked ? "slate" : "moss");
  txStageNumber->text = isBattling ? "" : Format("{0}", stageData->stageIndex + 1);
  groupInfo->SetShown(!isLocked);
  icLocked->SetShown(isLocked);
  icRewards->SetShown(isBattling && stageData->isRewardStage);
}

// Stages with cards have no flag.
void ElementDungeonStage::Advance() {
  const bool isComing = state == DungeonState::LOCKED;
  if (stageData->isRewardStage) return SetState(isComing ? DungeonState::BATTLING : DungeonState::PASSED);
  buttonComponent->SetInteractable(false);
  if (isComing)
    icLocked->Hide();
  else
    txStageNumber->text = Format("{0}", stageData->stageIndex + 1);
  PlayFlag(isComing ? animAppear : animDisappear);
}

Routine ElementDungeonStage::AdvanceLater() {
  co_await Seconds(1);
  Advance();
}

void ElementDungeonStage::PlayFlag(std::string_view clip) {
  flag->object.Show();
  flag->Play(std::string(clip), {.loop = clip == animIdle});
}

void ElementDungeonStage::OnAnimationComplete(const std::string& clip) {
  if (clip == animAppear) {
    PlayFlag(animIdle);
    SetState(DungeonState::BATTLING);
    UIManager::Instance()->ActiveShield(false);
  } else if (clip == animDisappear) {
    flag->object.Hide();
    SetState(DungeonState::PASSED);
    passed();
  }
}

// ---- the floor
void LDungeon::OnCreate() {
  for (const Ref<ElementDungeonStage>& element : elements) {
    element->chosen.Connect(*this, [this](const DungeonStageData& stage) { OpenStage(stage); });
    element->passed.Connect(*this, [this] { CheckGate(); });
  }
  doorway->clicked.Connect(*this, [] { TellOfDoorway(); });
  btGate->clicked.Connect(*this, [this] { ClickBtGate(); });
  btHelp->clicked.Connect(*this, [this] { popupHelp->object.Show(); });
  btHeroes->clicked.Connect(*this, [this] { popupHeroStatus->Open(DungeonRules::AllHeroes()); });
  btSupport->clicked.Connect(*this, [this] { popupSupport->object.Show(); });
  popupStageBotInfo->lacksHeroes.Connect(*this, [this] { LeadToRevival(); });
  popupSupport->LeadTo(*popupHeal, *popupRevive, *popupBlessing);
  popupBlessing->blessed.Connect(*this, [this] { LoadBlessings(); });
  popupBuyToken->bought.Connect(*this, [this] { popupBlessing->ReloadStones(); });
  popupCards->confirmed.Connect(*this, [this] { LoadStages(); });
  Listen(EventID::BeginBattleTB, *this, [this] { Close(); });
  Countdown::Show(*txTime, [] {
    return Localize("Refreshed after {0}",
                    GetFormattedTimerLong(UserChallengeData::GetDungeonDayEnd() - MasterInfo::GetCurrentDateTime()));
  });
}

void LDungeon::OnEnable() {
  road->Show();  // before its stages move
  LoadRun();
}

void LDungeon::OnFrame() {
  if (dateIndex == User().challenges.dungeonDateIndex) return;
  for (const Ref<BaseUI>& popup : Popups()) popup->Close();  // of a run that has ended
  LoadRun();
}

void LDungeon::LoadRun() {
  dateIndex = User().challenges.dungeonDateIndex;
  LoadStages();
  LoadBlessings();
}

std::vector<Ref<BaseUI>> LDungeon::Popups() const {
  return {popupBuyToken, popupStageBotInfo, popupHeroStatus, popupHeal,
          popupRevive,   popupBlessing,     popupSupport,    popupHelp};
}

void LDungeon::Back() {
  if (popupCards->object.Shown()) return;
  if (!CloseFirstShown(Popups())) Close();
}

void LDungeon::LoadStages() {
  constexpr const char* kFloors[] = {"dungeon/floor?wall=dusk&glow=amber", "dungeon/floor?wall=deep&glow=tarn",
                                     "dungeon/floor?wall=wine&glow=ember"};
  const UserChallengeData& run = User().challenges;
  const int current = run.dungeonStageIndex, floorIndex = current / DungeonData::STAGES_PER_FLOOR;
  floor->sprite = kFloors[std::clamp(floorIndex, 0, int(std::size(kFloors)) - 1)];
  txFloor->text = Localize("Floor {0}", floorIndex + 1);

  const bool hasMoved = std::exchange(UserChallengeData::isWinDungeonRecently, false);
  const bool isPassed = run.isPassedCurDungeonStage, isFresh = !hasMoved && current == 0 && run.dungeonBotTeams.empty();
  if (isFresh) UIManager::Instance()->ActiveShield(true);  // until the first flag stands
  for (int index = floorIndex * DungeonData::STAGES_PER_FLOOR; const Ref<ElementDungeonStage>& element : elements) {
    if (index == current && (isFresh || (hasMoved && !isPassed)))
      element->Load(index, DungeonState::LOCKED, true);
    else if (hasMoved && index == (isPassed ? current : current - 1))
      element->Load(index, DungeonState::BATTLING, true);
    else if (index > current)
      element->Load(index, DungeonState::LOCKED, false);
    else
      element->Load(index, index == current && !isPassed ? DungeonState::BATTLING : DungeonState::PASSED, false);
    ++index;
  }
  CheckGate();
}

void LDungeon::LoadBlessings() {
  constexpr StatsModifierType kStats[] = {StatsModifierType::ATTACK_PERCENT_TB, StatsModifierType::MAX_HP_PERCENT_TB,
                                          StatsModifierType::CRIT_RATE_TB, StatsModifierType::SPEED_TB};
  for (std::size_t index = 0; index < std::size(kStats); ++index)
    curBlessings.at(index)->SetShown(User().challenges.GetPurchasedBlessing(kStats[index]) > 0);
}

void LDungeon::CheckGate() {
  const UserChallengeData& run = User().challenges;
  btGate->object.SetShown(run.isPassedCurDungeonStage && !run.HasConqueredDungeon());
  noteConquered->SetShown(run.HasConqueredDungeon());
}

void LDungeon::TellOfDoorway() {  // while no gate shows in it
  const UserChallengeData& run = User().challenges;
  const int lastStage = (run.dungeonStageIndex / DungeonData::STAGES_PER_FLOOR + 1) * DungeonData::STAGES_PER_FLOOR;
  UIManager::Instance()->ShowTooltips(run.isPassedCurDungeonStage ? Localize("You have conquered the dungeon!")
                                                                  : Localize("Win stage {0} first", lastStage),
                                      TextAlign::CENTER);
}

void LDungeon::OpenStage(const DungeonStageData& stage) {
  stage.isRewardStage ? popupCards->Open(stage) : popupStageBotInfo->Open(stage.stageIndex);
}

void LDungeon::LeadToRevival() {
  popupStageBotInfo->Close();
  popupRevive->Open(DungeonRules::DeadHeroes());
  UIManager::Instance()->Refuse("All your heroes have fallen.");
}

void LDungeon::ClickBtGate() {
  User().challenges.GoToNextDungeonFloor();
  UserChallengeData::isWinDungeonRecently = true;
  UIManager::Instance()->Fade(FadeColor::Black, 7, 1, WhileOpen(*this, [this] { LoadStages(); }));
}
