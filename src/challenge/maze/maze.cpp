#include "challenge/maze/maze.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "core/widgets/countdown.h"
#include "data/modes/dynamic_value.h"
#include "data/rules/maze_death.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "home/prepare/prepare_battle_tb.h"
#include "views/back_chain.h"
#include "views/shop_doors.h"

COMPONENT(LMaze)

namespace {
struct MazeFxLook {
  const char *effect, *sound;
  float below = 0;  // of the tile's middle: effects that stand on the ground
};

MazeFxLook LookOfMazeFx(MazeBlockFx fx) {
  switch (fx) {
    case MazeBlockFx::FxOpen: return {"effects/leaves", "sfx_card_flip"};
    case MazeBlockFx::FxDie: return {"effects/puff", "sfx_enemy_die_1"};
    case MazeBlockFx::FxExplode: return {"effects/explosion", "sfx_explosive_default"};
    case MazeBlockFx::FxHeal: return {"effects/heal", "sfx_potion", 45};
    case MazeBlockFx::FxBuffDamage: return {"effects/fire_burst", "sfx_rage", 30};
    case MazeBlockFx::FxBoomerangImpact: return {"effects/hit", "sfx_hero_throw"};
    case MazeBlockFx::FxFreeze: return {"effects/ice", "sfx_freeze"};
    case MazeBlockFx::FxShot: return {"effects/shock", "sfx_beam"};
  }
  return {"effects/hit", ""};
}

std::string MazeTask(const UserModeMazeData& maze) {
  const MazeFloorData& floor = *maze.GetFloorData();
  if (maze.IsConquered()) return Localize("You have conquered the maze!");
  if (maze.IsCompleteFloor()) return Localize("The gate is open!");
  if (floor.type == MazeFloorType::Rewarded) return Localize("Open the chest!");
  return Localize("Monsters defeated: {0}/{1}", maze.CountDefeatedMonsters(), floor.monsters);
}

std::string TellWhatHelpsTheFallen(TimeSpan left) {
  if (MazeRules::CountPotions() > 0) return Localize("All your heroes have fallen. A potion revives them.");
  return Localize("All your heroes have fallen. A new maze opens in {0}.", GetFormattedTimerLong(left));
}

bool IsGuarded(int index) { return std::ranges::count(User().maze.GetForbiddenBlockAroundMonster(true), index) > 0; }

void TellWhatBarsTheWay(int index) {
  const bool isGuarded = IsGuarded(index);
  UIManager::Instance()->ShowToastMessage(isGuarded ? "Defeat the monster beside it first."
                                                    : "First open the hedges beside your path.");
}
}  // namespace

void LMaze::OnCreate() {
  Listen(EventID::BeginBattleTB, *this, [this] { Close(); });
  Listen(EventID::BeginBattle, *this, [this] { Close(); });
  btHeroes->clicked.Connect(*this, [this] { popupHeroList->object.Show(); });
  btRelics->clicked.Connect(*this, [] { OpenRelicAcquired(User().maze.relics); });
  btShop->clicked.Connect(*this, [] { OpenShop(ShopTab::MAZE); });
  btGuide->clicked.Connect(*this, [this] { popupGuide->object.Show(); });
  btResurrect->clicked.Connect(*this, [this] { ClickBtResurrect(); });
  chestFloor->clicked.Connect(*this, [this] { ClickChest(); });
}

void LMaze::OnEnable() {
  LoadProgression();
  Start(EverySecond([this] { CheckNotify(); }));  // the shop and the pass change things behind its back
}

std::vector<Ref<BaseUI>> LMaze::Popups() const {
  return {popupHeroList, popupMonsterInfo, popupItemInfo, popupTemple, popupBagRewards, popupResurrect, popupGuide};
}

void LMaze::Back() {
  if (CloseFirstShown(Popups())) return;
  if (!usingItem) return Close();
  usingItem.reset();  // he doesn't use it after all
  ReloadBlocks();
}

void LMaze::CheckNotify() {
  objNotifyBattlePass->SetShown(!User().maze.GetAllBattlePassClaimableRewards(false).empty());
  txResurrect->text = Format("x{0}", MazeRules::CountPotions());
  ShowIfAllHaveFallen();
}

// Where the task stands, unless that needs no fight.
void LMaze::ShowIfAllHaveFallen() {
  const UserModeMazeData& maze = User().maze;
  const bool needsFight = !maze.IsCompleteFloor() && maze.GetFloorData()->type != MazeFloorType::Rewarded;
  const bool isLost = needsFight && !usingItem && !MazeRules::HasLivingHero();
  noteFallen->SetShown(isLost);
  task->SetShown(!isLost);
}

void LMaze::OnFrame() {
  if (dateIndex == User().maze.dateIndex) return;
  for (const Ref<BaseUI>& popup : Popups()) popup->Close();  // of a run that has ended
  LoadProgression();
}

// ---- the board
void LMaze::LoadProgression() {
  MazeRules::PrepareBoard();
  dateIndex = User().maze.dateIndex;
  usingItem.reset();
  Countdown::Until(*txTimeLeft, UserModeMazeData::GetDayEnd(), GetFormattedTimerLong);
  Countdown::Until(*txFallen, UserModeMazeData::GetDayEnd(), TellWhatHelpsTheFallen);
  LoadFloorDots();
  CheckFloorChest();
  ReloadStorageItems();
  ReloadBlocks();
  Start(ShowLastDeath());
}

void LMaze::LoadFloorDots() {
  floorDots->Show<Group>(GameData::staticData.maze->floors, [](Group& dot, const MazeFloorData& floor) {
    const int current = User().maze.floorIndex;
    dot.object.Part("icon").Get<Image>().sprite = Format("maze/floor_{0}", NameOf(floor.type));
    dot.object.Part("highlight").SetShown(floor.floorIndex == current);
    dot.object.Part("passed").SetShown(floor.floorIndex < current);
  });
}

void LMaze::ReloadBlocks() {
  MazeRules::MakeMonsterTeams();  // first: without a team a monster bars nothing
  ShowBoard(User().maze);
  ShowIfAllHaveFallen();
}

void LMaze::ShowBoard(const UserModeMazeData& maze) {
  const MazeWays ways(maze);
  for (int index = 0; index < int(maze.blocks.size()); ++index) {
    MazeBlock& block = blocks->At<MazeBlock>(index);
    block.tapped = [this, index] { ClickBlock(index); };
    block.ReloadState(maze.blocks.at(index), ways);
  }
  txTask->text = MazeTask(maze);
}

// The beaten monster stands for another second, but only on the screen.
Routine LMaze::ShowLastDeath() {
  const MazeDeath death = std::exchange(ThisRun<MazeDeath>(), {});
  if (death.news.empty() || death.before.dateIndex != dateIndex) co_return;
  ShowBoard(death.before);
  UIManager::Instance()->ActiveShield(true, 1);
  co_await Seconds(1);
  Show(death.news);
  ReloadBlocks();
}

void LMaze::Complete(int index) {
  User().maze.CompleteBlock(index);
  ReloadBlocks();
}

// ---- taps
void LMaze::ClickBlock(int index) {
  const MazeBlockData* tile = User().maze.GetBlockData(index);
  if (!tile) return;
  if (usingItem) return UseItemOnBlock(index);
  if (MazeRules::CanOpen(index)) {
    Show(MazeRules::OpenBlock(index));
    return ReloadBlocks();
  }
  if (tile->OffersRelic()) return PickRelic(index);
  if (tile->state == MazeBlockState::Unrevealed) return TellWhatBarsTheWay(index);
  if (tile->state == MazeBlockState::Completed) {
    if (IsGuarded(index)) TellWhatBarsTheWay(index);  // it looks barred as well
    return;
  }
  if (tile->IsMonster()) return ShowPopupMonsterInfo(*tile);
  if (tile->IsItem()) return ShowPopupItemInfo({.type = tile->type, .index = index, .isStored = false});
  if (tile->IsUtility()) return ShowPopupUtility(*tile);
  if (tile->type != MazeBlockType::Gate) return;
  if (User().maze.IsCompleteFloor()) return AskForNextFloor();
  const bool hasChest = User().maze.GetFloorData()->type == MazeFloorType::Rewarded;
  UIManager::Instance()->ShowToastMessage(hasChest ? "Open the chest!"
                                                   : "Defeat all monsters of this floor to open the gate.");
}

void LMaze::ShowPopupMonsterInfo(const MazeBlockData& data) {
  if (!data.monsters) return;
  const BattleStartTB start = [index = data.index, run = dateIndex](const SavedTeamTB&, const Action& begin) {
    if (run != User().maze.dateIndex) {  // it has ended while he chose his heroes
      UIManager::Instance()->Back();
      return UIManager::Instance()->ShowToastMessage("A new run has begun!");
    }
    DynamicValue::Instance().lastChallengeMazeIndex = index;
    begin();
  };
  popupMonsterInfo->Open(
      *data.monsters, User().maze.HasPathTo(data.index), [this, team = data.monsters->GetLivingTeam(), start] {
        if (!MazeRules::HasLivingHero()) return LeadToPotions();
        OpenPrepareBattleTB(GameMode::MAZE, team, start);
        if (MazeRules::HaveBestFallen() && MazeRules::CountPotions() > 0)
          UIManager::Instance()->ShowToastMessage("Your strongest heroes have fallen. A potion revives them.");
      });
}

void LMaze::LeadToPotions() {
  ClickBtResurrect();
  UIManager::Instance()->Refuse(txFallen->text, false);
}

void LMaze::AskForNextFloor() {
  const Action nextFloor = WhileOpen(*this, [this] {
    if (!User().maze.IsCompleteFloor()) return;
    User().maze.NextFloor();
    LoadProgression();
  });
  UIManager::Instance()->ShowNotice(
      {.content = "Go to the next floor?", .type = PopupNoticeType::YesNo, .yes = [nextFloor] {
         UIManager::Instance()->Fade(FadeColor::Black, 7, 1, nextFloor);
       }});
}

// ---- what shows for a moment
void LMaze::Show(const std::vector<MazeNews>& news) {
  for (const auto& [index, fx] : news) {
    const MazeFxLook look = LookOfMazeFx(fx);
    Object& effect = Object::Instantiate(look.effect, groupFx.Get());
    effect.SetWorld(Tile(index).World() - Vec2{0, look.below});
    Particles& particles = effect.Get<Particles>();
    particles.Clear();  // what it has sent out before it stood here
    particles.Play();
    particles.done.Connect(particles, [&effect] { effect.Destroy(); });
    PlayWidgetSound(look.sound);
    if (fx == MazeBlockFx::FxShot) Start(WatcherAttack(index));
  }
}

Routine LMaze::WatcherAttack(int index) {
  UIManager::Instance()->ActiveShield(true, .5f);
  const Ref<Object> bullet = Object::Create("bulletWatcher", groupFx.Get());
  bullet->Add<Image>().sprite = "maze/gaze";
  bullet->SetWorld(Tile(index).World());
  co_await Fly(*bullet, btHeroes->object.World(), .07f);
  bullet->Destroy();
  Shake(btHeroes->object, .3f, 10);
}

Wait LMaze::Fly(Object& thing, Vec2 to, float secondsPerUnit) {
  constexpr float kUnit = 100;  // of the canvas
  return MoveTo(thing, to, (to - thing.World()).Length() / kUnit * secondsPerUnit, {.ease = Ease::LINEAR});
}
