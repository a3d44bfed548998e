/*
 * Draws one tile of the board from a MazeBlockData record and a MazeWays. MazeWays asks the run
 * once for its lists of indexes, so that tiles drawn with the same one needn't ask again.
 * ReloadState sets every part of the tile anew and leaves the monster's badges to ShowMonster.
 * HighlightForItem then paints over that state while a target is chosen, and the next ReloadState
 * wipes it.
 */
#include "challenge/maze/maze_block.h"

#include <algorithm>

#include "data/modes/mode_maze_data.h"

COMPONENT(MazeBlock)

namespace {
constexpr Color kTileFade{160 / 255.f, 160 / 255.f, 160 / 255.f};
constexpr Color kTileUnusable{100 / 255.f, 100 / 255.f, 100 / 255.f};
constexpr const char* kHedges[]{"maze/hedge", "maze/hedge?leaves=12", "maze/hedge?leaves=19&g=🌸",
                                "maze/hedge?leaves=17", "maze/hedge?leaves=13&g=🌼&x=36"};

// The parent is hidden too, so the badge's background goes with its number. Zero and below hide
// it.
void ShowTileBadge(Text& label, int number) {
  label.object.Parent()->SetShown(number > 0);
  label.text = Format("{0}", number);
}
}  // namespace

// Keeps a reference to the run and copies of its lists: it must not outlive the run, and goes
// stale once a tile changes.
MazeWays::MazeWays(const UserModeMazeData& maze)
    : maze(maze),
      readyBlocks(maze.GetReadyBlocks()),
      aroundMonsterBlocks_4(maze.GetForbiddenBlockAroundMonster(false)),
      aroundMonsterBlocks_8(maze.GetForbiddenBlockAroundMonster(true)),
      isCompletedFloor(maze.IsCompleteFloor()) {}

void MazeBlock::OnCreate() {
  object.Get<Button>().clicked.Connect(*this, [this] { tapped(); });
}

void MazeBlock::ReloadState(const MazeBlockData& data, const MazeWays& ways) {
  const auto isIn = [&](const std::vector<int>& list) { return std::ranges::count(list, data.index) > 0; };
  const bool isCovered = data.state == MazeBlockState::Unrevealed;
  const bool isReady = isIn(ways.readyBlocks), isForbiddenMove = isIn(ways.aroundMonsterBlocks_8);

  ground->object.SetShown(!isCovered);
  box->object.SetShown(isCovered);
  // The hedge depends on the index alone, so a reload never changes it: tile 5 gives 25 / 3 = 8,
  // and 8 % 5 picks the fourth.
  box->sprite = kHedges[std::size_t(data.index * data.index / 3) % std::size(kHedges)];
  invite->SetShown(isReady && !isForbiddenMove);
  objDisableMove->object.SetShown(isForbiddenMove);

  const bool hasThing = data.state == MazeBlockState::Revealed && data.type != MazeBlockType::None;
  thing->object.SetShown(hasThing);
  if (hasThing) thing->sprite = Format("maze/{0}", NameOf(data.type));
  thing->object.Get<Clips>().Hold(data.type == MazeBlockType::Gate || (data.monsters && data.monsters->isFreeze));
  fxGateReady->SetShown(data.type == MazeBlockType::Gate && ways.isCompletedFloor);
  relic->SetShown(data.OffersRelic());
  target->Hide();
  ShowMonster(data, ways.maze);

  const bool isReached = !data.IsMonster() || ways.maze.HasPathTo(data.index);
  // A covered tile stays bright if it is ready or in aroundMonsterBlocks_4; a monster without a
  // path is faded even when revealed.
  SetColor(isReached && (!isCovered || isReady || isIn(ways.aroundMonsterBlocks_4)) ? Color{} : kTileFade);
}

void MazeBlock::ShowMonster(const MazeBlockData& data, const UserModeMazeData& maze) {
  const MazeMonsterData* team = data.IsRevealedMonster() && data.monsters ? &*data.monsters : nullptr;
  hp->object.SetShown(team && maze.HasPathTo(data.index));
  if (team) ShowHp(team->GetMeanHp());
  fxFreeze->SetShown(team && team->isFreeze);
  // A frozen team counts as period 0, which hides its countdown. With a period of 3 and
  // blockOpened at 1, the badge shows 2.
  const int period = team && !team->isFreeze ? MazeBlockDetail::GetAbilityPeriod(data.type) : 0;
  ShowTileBadge(*txAbility, period > 0 ? period - team->blockOpened : 0);
  const bool isWerewolf = team && data.type == MazeBlockType::Werewolf;
  // The werewolf is itself revealed here and doesn't count: with three revealed monsters it shows
  // 2.
  ShowTileBadge(*txWereWolfBuffs, isWerewolf ? int(maze.GetRevealedMonsters().size()) - 1 : 0);
}

void MazeBlock::HighlightForItem(bool isOn) {
  SetColor(isOn ? Color{} : kTileUnusable);
  target->SetShown(isOn);
  invite->Hide();
}

void MazeBlock::SetColor(Color color) {
  for (const Ref<Image>& image : {ground, box, objDisableMove, thing}) image->tint = color;
}
