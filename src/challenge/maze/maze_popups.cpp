/*
 * Fills the maze's popups and passes the player's answer back to whoever opened them. Each Open
 * stores a callback and sets the texts; a button then runs that callback through Answer, which
 * closes the popup first. PopupMazeBlock::Show supplies the name, description and icon that
 * monsters, items, the temple and bags have in common. The callbacks change the run, while the
 * popups mostly read it. The hero list takes no callback and fills itself whenever it is enabled.
 */
#include "challenge/maze/maze_popups.h"

#include <algorithm>

#include "core/debug_custom.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "data/items/item_data.h"
#include "data/records/user_hero.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/rules/maze_rules.h"
#include "data/user_data.h"
#include "views/cells/card_unit.h"
#include "views/cells/cell_reward.h"
#include "views/cells/element_dungeon_bot.h"
#include "views/rewarded_ad.h"

COMPONENT(PopupMazeMonsterInfo)
COMPONENT(PopupMazeItemInfo)
COMPONENT(PopupMazeTemple)
COMPONENT(PopupMazeBagRewards)
COMPONENT(PopupResurrectionPotion)

bool PopupMazeBlock::Show(MazeBlockType type) {
  // A type without details leaves the popup closed, and callers return on false before they touch
  // their own fields.
  const MazeBlockDetail* detail = GameData::staticData.maze->GetBlockDetail(type);
  if (!detail) return false;
  txName->text = detail->GetName();
  txDescription->text = detail->GetDescription();
  icon->sprite = detail->icon;
  object.Show();
  return true;
}

// Closes before acting, so the action may open another popup, or this one again. It is taken by
// value: a new Open can replace the stored callback while this copy still runs.
void PopupMazeBlock::Answer(Action action) {
  Close();
  action();
}

// ---- monsters
void PopupMazeMonsterInfo::OnCreate() {
  btBattle->clicked.Connect(*this, [this] { Answer(actionBattle); });
}

void PopupMazeMonsterInfo::Open(const MazeMonsterData& monsterData, bool isBattle, Action battle) {
  if (!Show(monsterData.type)) return;
  actionBattle = std::move(battle);
  cells->Show<ElementDungeonBot>(monsterData.GetListHeroes());
  // Either the battle button or the note about the missing path shows, never both.
  btBattle->object.SetShown(isBattle);
  noteNoPath->SetShown(!isBattle);
}

// ---- items
void PopupMazeItemInfo::OnCreate() {
  btUse->clicked.Connect(*this, [this] { Answer(actionUse); });
  btStore->clicked.Connect(*this, [this] { ClickBtStore(); });
}

void PopupMazeItemInfo::Open(MazeBlockType itemType, Action use, Action store) {
  if (!Show(itemType)) return;
  actionUse = std::move(use);
  actionStore = std::move(store);
  // An empty store action means the item can't be stored, as when it lies in the storage already.
  btStore->object.SetShown(bool(actionStore));
}

void PopupMazeItemInfo::ClickBtStore() {
  constexpr int kCapacity = ModeMazeData::ITEM_STORAGE_CAPACITY;
  // Counted at the tap. When the storage is full the popup stays open, so the item can still be
  // used.
  if (int(User().maze.items.size()) < kCapacity) return Answer(actionStore);
  UIManager::Instance()->ShowToastMessage(Localize("You can only store up to {0} items", kCapacity), false);
}

// ---- the temple
void PopupMazeTemple::OnCreate() {
  const MazeBlockDetail& temple = *GameData::staticData.maze->GetBlockDetail(MazeBlockType::Temple);
  // A button's place is its blessing: the first gets MazeTempleBlessing(0). The order of the
  // buttons must therefore follow the enum.
  for (std::size_t i = 0; i < buttons.size(); ++i) {
    const auto blessing = MazeTempleBlessing(i);
    buttons[i]->object.Part("txBlessing").Get<Text>().text = temple.GetDescription(blessing);
    buttons[i]->clicked.Connect(*this, [this, blessing] { ChooseBlessing(blessing); });
  }
}

void PopupMazeTemple::Open(std::function<void(MazeTempleBlessing)> chosen) {
  callback = std::move(chosen);
  Show(MazeBlockType::Temple);
}

void PopupMazeTemple::ChooseBlessing(MazeTempleBlessing blessing) {
  DebugCustom::LogFormat("ChooseBlessing={0}", NameOf(blessing));
  // Capturing by reference is fine here, as Answer runs the action before it returns.
  Answer([&] { callback(blessing); });
}

// ---- bags and chests
void PopupMazeBagRewards::OnCreate() {
  txLabelX->text = Localize("X3 Rewards");
  btClaimX1->clicked.Connect(*this, [this] { ClaimDone(false); });
  btClaimMultiply->clicked.Connect(*this, [this] { WatchVideo(); });
}

// The run may end meanwhile, and this closes with it: he is paid all the same.
void PopupMazeBagRewards::WatchVideo() {
  // Taken before the video, since the run may stand on another floor, or be a new one, when it
  // ends. Null stands for a bag. The pointer isn't owned and has to stay valid until the video is
  // over.
  const MazeFloorData* floorOfChest = isChestFloor ? User().maze.GetFloorData() : nullptr;
  const Action claim = WhileOpen(*this, [this] { ClaimDone(true); });
  WatchRewardedAd(isChestFloor ? "rewarded_maze_chest_floor" : "rewarded_maze_bag",
                  [claim, floorOfChest, run = User().maze.dateIndex] {
                    // In the same run the usual claim goes through the popup. If dateIndex has
                    // changed, the popup's callback belongs to a finished run, so the rules work
                    // out the rewards from the remembered floor and they are shown directly.
                    run == User().maze.dateIndex ? claim() : ShowRewards(MazeRules::ClaimAfterRun(floorOfChest));
                  });
}

void PopupMazeBagRewards::Open(bool isChest, const std::vector<RewardData>& poolRewards,
                               std::function<void(bool isX3)> claim) {
  if (!Show(MazeBlockType::BagRewards)) return;
  isChestFloor = isChest;
  confirmAction = std::move(claim);
  // Chests borrow the details of bags, so their title and icon must be set after Show, which would
  // overwrite them.
  if (isChest) {
    txName->text = Localize("Treasure Chest");
    icon->sprite = "maze/chest";
  }
  cells->Show<CellReward>(poolRewards);
}

void PopupMazeBagRewards::ClaimDone(bool isX3) {
  Answer([&] { confirmAction(isX3); });
}

// ---- potions
void PopupResurrectionPotion::OnCreate() {
  // confirmAction is read at the tap, so the button connected here runs what the latest Open has
  // set.
  btUse->clicked.Connect(*this, [this] { Answer(confirmAction); });
  txMaxStored->text = Format("({0})", MazeRules::PotionLimitText());
  const ItemData& potion = *GameData::staticData.items->GetData(ItemType::MAZE_RESURRECTION_POTION);
  txName->text = Localize(potion.displayName);
  txDescription->text = Localize(potion.description);
}

void PopupResurrectionPotion::Open(Action confirm) {
  confirmAction = std::move(confirm);
  txOwned->text = Format("{0}", MazeRules::CountPotions());
  btUse->SetInteractable(MazeRules::CountPotions() > 0);
  // Each used potion adds the same rate, so three give three times the bonus of one. The potion
  // about to be used isn't counted yet.
  const float bonus = float(User().maze.usedPotions) * ModeMazeData::RESURRECTION_POTION_BUFF_RATE;
  txBonus->text = Localize("Current stats bonus: <color=green>{0}</color>", ToStringRate(bonus));
  object.Show();
}

// ---- heroes
namespace {
class PopupMazeHeroList : public BaseUI {
public:
  FIELDS_OF(BaseUI, cards)
  void OnEnable() override {
    // Tuples compare field by field, and negated values put the highest first: level 30 becomes
    // -30 and comes before -20. Ties go on to combat power, then quality, and last to the lower
    // id, which keeps the order fixed.
    std::vector<std::tuple<int, float, int, int>> order;  // lowest first
    for (const UserHero* hero : User().heroes.GetOwned())
      order.emplace_back(-int(hero->level), -hero->GetCombatPower(true), -int(hero->quality), hero->id);
    std::ranges::sort(order);
    cards->Show<CardHeroSmall>(order, [](CardHeroSmall& card, const auto& hero) {
      const int id = std::get<3>(hero);
      card.Init(HeroID(id), nullptr, true);
      card.SetHpPercent(User().maze.GetHeroHpPercent(id));
    });
    // Twenty cards fit without scrolling; the twenty-first turns it on.
    cards->object.Get<Scroll>().canScroll = order.size() > kCardsInSight;
  }

private:
  static constexpr std::size_t kCardsInSight = 20;
  Ref<Cells> cards;
};
COMPONENT(PopupMazeHeroList)
}  // namespace
