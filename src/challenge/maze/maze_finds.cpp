// What there is to find in the maze: items, places that help, the chest and relics.
#include "challenge/maze/maze.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_hero.h"
#include "data/units/hero_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "views/cells/cell_reward.h"

namespace {
constexpr char kSfxMazeBlessing[] = "sfx_light";

void TellInMaze(const std::string& localized) { UIManager::Instance()->ShowToastMessage(localized, false); }

// Serves both the healing tile and the temple; the place decides the percentage, and the message
// repeats the same value that was applied.
void HealAlliesBy(MazeBlockType place) {
  const float percent = GameData::staticData.maze->GetValue(place);
  MazeRules::HealAllies(percent);
  PlayWidgetSound("sfx_potion");
  TellInMaze(
      Localize("All living heroes have been healed for {0} of their HP", ToStringRate(percent, ColorText::GREEN)));
}

void BlessInTemple(MazeTempleBlessing blessing) {
  PlayWidgetSound(kSfxMazeBlessing);
  if (blessing == MazeTempleBlessing::Heal) return HealAlliesBy(MazeBlockType::Temple);
  if (blessing == MazeTempleBlessing::Energy) {
    // The temple has several values in the settings: the one at index 1 is the energy, while
    // healing takes the default one.
    const int energy = int(GameData::staticData.maze->GetValue(MazeBlockType::Temple, 1));
    MazeRules::GiveEnergy(energy);
    return TellInMaze(Localize("All alive heroes have been restored for {0} Energy", energy));
  }
  // Whatever is neither Heal nor Energy ends here. The rules pick the hero themselves and also
  // tell whether he was dead, which decides the wording; without a hero nothing is said.
  const auto [hero, wasDead] = MazeRules::TempleRevive();
  if (!hero) return;
  const std::string name = Localize(hero->GetHeroData()->heroName);
  TellInMaze(wasDead ? Localize("Your hero <color=yellow>{0}</color> was be revived", name)
                     : Localize("Your hero <color=yellow>{0}</color> was be fully healed", name));
}

std::string TellWhenNextChestComes() {
  if (!User().maze.IsConquered()) return Localize("The chest is empty. The next one stands three floors on.");
  return Localize("The chest is empty. A new maze opens in {0}.",
                  GetFormattedTimerLong(UserModeMazeData::GetDayEnd() - MasterInfo::GetCurrentDateTime()));
}

class CellMazeStorageItem : public Component {
public:
  Action actionUse;  // none: the slot is empty
  Ref<Image> icItem;
  FIELDS(icItem)
  void OnCreate() override {
    // Connected once, but actionUse is looked up at each tap, so a reload can swap the action
    // without connecting again.
    object.Get<Button>().clicked.Connect(*this, [this] {
      if (actionUse) actionUse();
    });
  }
};
COMPONENT(CellMazeStorageItem)
}  // namespace

// ---- items
void LMaze::ReloadStorageItems() {
  const std::vector<MazeBlockType>& items = User().maze.items;
  // Goes through all slots and not just the items, so that a slot which has become empty loses its
  // icon and action. With two items, slots 0 and 1 are filled and the rest are cleared.
  for (int slot = 0; slot < ModeMazeData::ITEM_STORAGE_CAPACITY; ++slot) {
    auto& cell = storageItems->At<CellMazeStorageItem>(slot);
    const bool isFilled = slot < int(items.size());
    cell.object.Get<Button>().SetInteractable(isFilled);
    cell.icItem->object.SetShown(isFilled);
    cell.actionUse = nullptr;
    if (!isFilled) continue;
    // The slot number is copied into the action and holds only until the storage changes. Whatever
    // adds or removes an item must therefore reload the slots, as Spend and the store action do.
    const HeldItem item{.type = items[std::size_t(slot)], .index = slot, .isStored = true};
    cell.icItem->sprite = GameData::staticData.maze->GetBlockDetail(item.type)->icon;
    cell.actionUse = [this, item] { ShowPopupItemInfo(item); };
  }
}

void LMaze::ShowPopupItemInfo(HeldItem item) {
  // The item goes into the storage before its tile is completed, and the slots are redrawn last,
  // when the new item is there to show.
  const Action store = [this, item] {
    User().maze.StoreItem(item.type);
    Complete(item.index);
    ReloadStorageItems();
  };
  // A stored item gets no store action, and the popup hides its button for that.
  popupItemInfo->Open(item.type, [this, item] { UseItem(item); }, item.isStored ? nullptr : store);
}

void LMaze::UseItem(HeldItem item) {
  usingItem.reset();  // the storage shifts when one of its items goes
  // The staff needs no target, so it is spent at once. Other items wait in usingItem until a tile
  // is tapped, and cost nothing before that.
  if (item.type == MazeBlockType::EyeStaff) {
    User().maze.RevealAllMonsters();
    PlayWidgetSound("sfx_witch");
    return Spend(item);
  }
  usingItem = item;
  // Marks revealed monsters as targets and dims the rest. Dimmed tiles can still be tapped, so
  // UseItemOnBlock checks the target again.
  for (const auto& [index, tile] : User().maze.blocks)
    Tile(index).Get<MazeBlock>().HighlightForItem(tile.IsRevealedMonster());
  txTask->text = Localize("Choose a monster");
  ShowIfAllHaveFallen();
}

void LMaze::UseItemOnBlock(int target) {
  // Needs usingItem to be set. It is emptied before anything else, so a wrong target ends the
  // choice as well: the item isn't spent, and ReloadBlocks takes the highlights away.
  const HeldItem item = *std::exchange(usingItem, std::nullopt);
  if (!User().maze.blocks.at(target).IsRevealedMonster()) {
    UIManager::Instance()->ShowToastMessage("Invalid target");
    return ReloadBlocks();
  }
  if (item.type == MazeBlockType::Boomerang) {
    const Object& place = item.isStored ? storageItems->At<CellMazeStorageItem>(item.index).object : Tile(item.index);
    Spend(item);  // first: the board shows its hits as it flies
    Start(ThrowBoomerang(place.World(), target));
    return;
  }
  const bool isBomb = item.type == MazeBlockType::Bomb;
  // The rule comes first and Spend last, since Spend redraws the board and should find the
  // monster's new state.
  isBomb ? MazeRules::ThrowBomb(target) : User().maze.Freeze(target);
  Show({{target, isBomb ? MazeBlockFx::FxExplode : MazeBlockFx::FxFreeze}});
  Spend(item);
}

// A stored item is removed by its slot, one on the board by completing its tile. Both views are
// redrawn because either may have changed.
void LMaze::Spend(HeldItem item) {
  item.isStored ? User().maze.RemoveStorageItem(item.index) : User().maze.CompleteBlock(item.index);
  ReloadStorageItems();
  ReloadBlocks();
}

Routine LMaze::ThrowBoomerang(Vec2 from, int target) {
  // The rules settle all hits at once, and the flight only replays them: each tile's bar drops
  // when the boomerang arrives. A ReloadBlocks before the loop ends would give away the hits still
  // to come.
  const std::vector<MazeRules::BoomerangHit> hits = MazeRules::ThrowBoomerang(target);
  // The shield covers the whole flight; each way out of this routine must lift it again.
  UIManager::Instance()->ActiveShield(true);
  objBoomerang->SetWorld(from);
  objBoomerang->Show();
  for (const MazeRules::BoomerangHit& hit : hits) {
    co_await Fly(*objBoomerang, Tile(hit.index).World(), .05f);
    Tile(hit.index).Get<MazeBlock>().ShowHp(hit.hpLeft);
    Show({{hit.index, MazeBlockFx::FxBoomerangImpact}});
  }
  objBoomerang->Hide();
  ReloadBlocks();
  UIManager::Instance()->ActiveShield(false);
}

// ---- places
void LMaze::ShowPopupUtility(const MazeBlockData& data) {
  // Copied, because the popups' callbacks run after this call, when the reference to data may no
  // longer hold.
  const int index = data.index;
  if (data.type == MazeBlockType::Heal) {
    HealAlliesBy(MazeBlockType::Heal);
    Show({{index, MazeBlockFx::FxHeal}});
    Complete(index);
  } else if (data.type == MazeBlockType::Temple) {
    // The tile is completed in the callback, after the blessing. Closing the popup without a
    // choice leaves the temple usable.
    popupTemple->Open([this, index](MazeTempleBlessing blessing) {
      BlessInTemple(blessing);
      Complete(index);
    });
  } else if (data.type == MazeBlockType::BagRewards) {
    popupBagRewards->Open(false, MazeFloorData::GetBagPoolRewards(), [this, index](bool isX3) {
      // ClaimBag gets the tile's index, so there is no Complete here as for the other places. An
      // empty result shows no rewards, but the board is redrawn all the same.
      if (const std::vector<RewardData> found = MazeRules::ClaimBag(index, isX3); !found.empty()) ShowRewards(found);
      ReloadBlocks();
    });
  }
}

void LMaze::ClickBtResurrect() {
  popupResurrect->Open([this] {
    if (!MazeRules::UsePotion()) return;
    UIManager::Instance()->ShowToastMessage("All your heroes have been revived");
    PlayWidgetSound(kSfxMazeBlessing);
    CheckNotify();
  });
}

// ---- the chest
void LMaze::CheckFloorChest() {
  // The chest and the storage are never shown together: a rewarded floor shows the chest, other
  // floors the storage.
  const bool hasChest = User().maze.GetFloorData()->type == MazeFloorType::Rewarded;
  groupStorageItems->SetShown(!hasChest);
  chestFloor->object.SetShown(hasChest);
  if (hasChest) chestFloor->object.Part("chest").Get<Clips>().Play(User().maze.isRewarded ? "empty" : "ready");
}

void LMaze::ClickChest() {
  if (User().maze.isRewarded) return UIManager::Instance()->ShowTooltips(TellWhenNextChestComes(), TextAlign::CENTER);
  popupBagRewards->Open(true, User().maze.GetFloorData()->GetChestPoolRewards(),
                        [this](bool isX3) { Start(OpenChest(MazeRules::ClaimChest(isX3))); });
}

// The rewards are taken by value because the routine pauses, and a reference to the caller's
// temporary would be dead by then.
Routine LMaze::OpenChest(std::vector<RewardData> rewards) {
  constexpr float kOpening = 1.1f;
  UIManager::Instance()->ActiveShield(true);
  chestFloor->object.Part("chest").Get<Clips>().Play("burst");
  co_await Seconds(kOpening);
  UIManager::Instance()->ActiveShield(false);
  if (!rewards.empty()) ShowRewards(rewards);
  CheckFloorChest();
  ReloadBlocks();
}

// ---- relics
void LMaze::PickRelic(int index) {
  // Must come before the offer is read, as relics is dereferenced without a check. The offer is
  // then copied, so the chosen number still fits it when the answer comes.
  User().maze.GenerateRelics(index);
  const std::vector<RelicModelData> offer = *User().maze.blocks.at(index).relics;
  // The choice may outlive both screen and run. A negative number means nothing was chosen, and
  // another dateIndex means the tile belongs to a run that is over. The pick is recorded before
  // the screen is checked, so it counts even if the screen is gone; only the flight is dropped.
  OpenRelicChoose(offer, [screen = Ref(*this), index, offer, run = dateIndex](int chosen) {
    if (chosen < 0) return;
    if (run != User().maze.dateIndex) return TellInMaze(Localize("A new run has begun!"));
    User().maze.PickRelic(index, offer.at(std::size_t(chosen)));
    if (screen) screen->Start(screen->CarryRelic(index, offer[std::size_t(chosen)]));
  });
}

Routine LMaze::CarryRelic(int index, RelicModelData relic) {
  // The pick is already recorded, so the tile is redrawn without waiting for the flight.
  ReloadBlocks();
  UIManager::Instance()->ActiveShield(true);
  objPickedRelic->Load(relic);
  objPickedRelic->object.SetWorld(Tile(index).World());
  co_await Fly(objPickedRelic->object, btRelics->object.World(), .07f);
  objPickedRelic->object.Hide();
  UIManager::Instance()->ActiveShield(false);
}
