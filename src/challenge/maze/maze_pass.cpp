// The maze's pass: a month's chests bring points, and points reach its tiers. Who buys it gets more on each.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/ui/ui_manager.h"
#include "core/widgets/countdown.h"
#include "data/modes/mode_maze_data.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_mode_maze_data.h"
#include "data/user_data.h"
#include "engine/ui/bar.h"
#include "purchases/catalogue.h"
#include "purchases/store_button.h"
#include "views/back_chain.h"
#include "views/pass_row.h"
#include "views/refresh_time.h"

namespace {
constexpr char BATTLE_PASS_MAZE_BASIC[] = "com.fellmarch.maze.pass.basic";
constexpr char BATTLE_PASS_MAZE_PREMIUM[] = "com.fellmarch.maze.pass.premium";
constexpr char BATTLE_PASS_MAZE_UPGRADE[] = "com.fellmarch.maze.pass.upgrade";

// True only for who has the basic pass and not yet the premium one. The offer, the goods of the
// upgrade and the upgrade button all depend on it.
bool CanUpgradeMazePass() { return User().maze.isPurchasedPass && !User().maze.isPurchasedPassPremium; }

// Returns a reference into the static settings, so callers that add to the rewards must work on a
// copy, as PayMazePass does.
const std::vector<RewardData>& MazePremiumRewards(bool isUpgrade) {
  const ModeMazeData& settings = *GameData::staticData.maze;
  return isUpgrade ? settings.battlePassUpgradeRewards : settings.battlePassPremiumRewards;
}

// Common to all three products: builds the rewards, records the pass, hands out the goods and then
// tells the screens. The event comes last, so that listeners find both the pass and the points in
// place.
void PayMazePass(const std::vector<RewardData>& goods, float priceUSD, bool isPremium) {
  std::vector<RewardData> rewards = WithVipPoints(goods, priceUSD);
  // The extra points come with the premium pass and the upgrade alike, on top of the goods from
  // the settings.
  if (isPremium) rewards.emplace_back(ItemType::MAZE_BATTLE_PASS_POINT, ModeMazeData::BATTLE_PASS_PREMIUM_POINT);
  // For a premium purchase the first call records the basic pass and the second the premium one,
  // so who buys premium directly goes through both steps.
  User().maze.PurchaseBattlePass(false);
  User().maze.PurchaseBattlePass(isPremium);
  ItemUtils::Receive(rewards, "purchase_maze_battle_pass", {.showPopup = true});
  PostEvent(EventID::BuyBattlePassMaze);
}

const ProductKind kMazePasses([](Catalogue& catalogue) {
  // The same constants set the price in the catalogue and the VIP points in PayMazePass. The
  // lambdas use them without a capture, which compiles only while they are constexpr and passed by
  // value.
  constexpr float kBasic = 4.99f, kPremium = 14.99f, kUpgrade = 9.99f;
  catalogue.Add(
      BATTLE_PASS_MAZE_BASIC, kBasic,
      [](const Purchase&) { PayMazePass(GameData::staticData.maze->battlePassBasicRewards, kBasic, false); },
      {.isUsedUp = [](const Purchase&) { return User().maze.IsActiveBattlePass(); }, .isTooEarly = IsDateUnknown});
  // Used up by the premium pass alone, unlike the basic product, which any active pass uses up.
  catalogue.Add(
      BATTLE_PASS_MAZE_PREMIUM, kPremium,
      [](const Purchase&) { PayMazePass(MazePremiumRewards(false), kPremium, true); },
      {.isUsedUp = [](const Purchase&) { return User().maze.isPurchasedPassPremium; }, .isTooEarly = IsDateUnknown});
  // The goods are chosen when the purchase is delivered and not when it is offered. If the upgrade
  // no longer applies by then, MazePremiumRewards(false) gives the full premium list.
  catalogue.Add(BATTLE_PASS_MAZE_UPGRADE, kUpgrade,
                [](const Purchase&) { PayMazePass(MazePremiumRewards(CanUpgradeMazePass()), kUpgrade, true); },
                {.isUsedUp = [](const Purchase&) { return !CanUpgradeMazePass(); }, .isTooEarly = IsDateUnknown});
});

class PackageMazeBattlePass : public Component {
public:
  Ref<Text> txDescPoint;  // what only the premium one brings

  // Shows either the owned mark or the buy button. The product is set at each reload because the
  // premium package switches between two of them.
  void Reload(const std::string& productId, const std::vector<RewardData>& rewards, bool isOwned) {
    rewardCells->Show<CellReward>(rewards);
    objActived->SetShown(isOwned);
    btPurchase->object.SetShown(!isOwned);
    btPurchase->Sell(productId);
  }
  FIELDS(txDescPoint, rewardCells, objActived, btPurchase)

private:
  Ref<Cells> rewardCells;
  Ref<Object> objActived;
  Ref<StoreButton> btPurchase;
};
COMPONENT(PackageMazeBattlePass)

// Who has the basic pass is offered the premium one only at the price of the upgrade.
class PopupMazeBattlePassPackages : public BaseUI {
public:
  FIELDS_OF(BaseUI, basic, premium, txEnds)
  void OnCreate() override {  // who buys late must know
    Countdown::Show(*txEnds,
                    [] { return Localize("Ends in: {0}", GetFormattedTimerLong(MasterInfo::GetMonthTimeLeft())); });
  }
  void OnEnable() override {
    const UserModeMazeData& maze = User().maze;
    // Asked once for both the product and its rewards, so the package can't show the goods of one
    // product and sell the other.
    const bool isUpgrade = CanUpgradeMazePass();
    // IsActiveBattlePass marks the basic package as owned, the same test that uses up its product
    // in the catalogue.
    basic->Reload(BATTLE_PASS_MAZE_BASIC, GameData::staticData.maze->battlePassBasicRewards, maze.IsActiveBattlePass());
    premium->Reload(isUpgrade ? BATTLE_PASS_MAZE_UPGRADE : BATTLE_PASS_MAZE_PREMIUM, MazePremiumRewards(isUpgrade),
                    maze.isPurchasedPassPremium);
    premium->txDescPoint->text =
        Localize("Gives {0} additional Maze Pass points", ModeMazeData::BATTLE_PASS_PREMIUM_POINT);
  }

private:
  Ref<PackageMazeBattlePass> basic, premium;
  Ref<Text> txEnds;
};
COMPONENT(PopupMazeBattlePassPackages)

class LBattlePassMaze : public BaseUI {
public:
  // The back key closes the packages first, and leaves the screen only when they aren't open.
  void Back() override {
    if (!CloseFirstShown({popupPasses})) BaseUI::Back();
  }

  FIELDS_OF(BaseUI, txTimeLeft, txPoints, barPoint, btAddPoint, btClaimAll, elements, popupPasses, btUnlock, btUpgrade,
            icPass)
  void OnCreate() override;
  void OnEnable() override {
    Reload();
    // Counting the reached tiers gives the row to scroll to, provided the tiers are in rising
    // order. With tiers at 100, 200 and 300 and 250 points, two are reached and the step is 1;
    // with none reached it is -1.
    const int points = ItemUtils::GetQuantityHave(ItemType::MAZE_BATTLE_PASS_POINT);
    const auto reached = std::ranges::count_if(GameData::staticData.maze->battlePasses,
                                               [=](const MazeBattlePassData& tier) { return points >= tier.points; });
    // Waits for the end of the frame, when Reload has long filled the rows.
    AtEndOfFrame([this, reached] { ScrollToStep(*elements, int(reached) - 1); });
  }

private:
  Ref<Text> txTimeLeft, txPoints;
  Ref<Bar> barPoint;
  Ref<Button> btAddPoint, btClaimAll, btUnlock, btUpgrade, icPass;
  Ref<Cells> elements;
  Ref<BaseUI> popupPasses;

  void Reload();
  void Claim(const std::vector<RewardData>& rewards);
};
COMPONENT(LBattlePassMaze)
}  // namespace

void LBattlePassMaze::OnCreate() {
  btAddPoint->SetInteractable(false);  // points come from chests only
  for (const Ref<Button>& button : {icPass, btUnlock, btUpgrade})
    button->clicked.Connect(*this, [this] { popupPasses->object.Show(); });
  // The list is built at the tap, so it holds what can be claimed at that moment. It passes true,
  // where Reload passes false just to see whether anything is left.
  btClaimAll->clicked.Connect(*this, [this] { Claim(User().maze.GetAllBattlePassClaimableRewards(true)); });
  // The packages are filled when they open, so after a purchase or a new month they would still
  // show the old offer: they are closed and not refreshed.
  Listen({EventID::BuyBattlePassMaze, EventID::NewMonth}, *this, [this] {
    popupPasses->Close();
    AtEndOfFrame([this] { Reload(); });  // when the records have heard of it too
  });
  ShowTimeToNewMonth(*txTimeLeft);
}

void LBattlePassMaze::Reload() {
  UserModeMazeData& maze = User().maze;
  btUnlock->object.SetShown(!maze.IsActiveBattlePass());
  btUpgrade->object.SetShown(CanUpgradeMazePass());
  // Premium is tested first, since isPurchasedPass may be set along with it and would give the
  // lesser colour.
  const char* color = maze.isPurchasedPassPremium ? "legendary" : maze.isPurchasedPass ? "rare" : "slate";
  icPass->object.Get<Image>().sprite = Format("maze/pass?color={0}", color);

  const std::vector<MazeBattlePassData>& tiers = GameData::staticData.maze->battlePasses;
  const int points = ItemUtils::GetQuantityHave(ItemType::MAZE_BATTLE_PASS_POINT);
  txPoints->text = Format("{0:n0}", points);
  // The share of the last tier's points, held at 1 for who has more: 500 of 1000 gives 0.5, and
  // 1500 gives 1. It needs at least one tier, and the last must ask for the most.
  barPoint->value = std::min(float(points) / float(tiers.back().points), 1.0f);

  // The claim action keeps a reference to its tier after Reload has returned. That works because
  // the tiers lie in the static settings; a local copy of the list would leave it dangling.
  elements->Show<PassRow>(tiers, [&](PassRow& row, const MazeBattlePassData& tier) {
    row.Show({.number = tier.points,
              .free = tier.GetFreeRewards(),
              .paid = tier.GetPaidRewards(),
              .isReached = points >= tier.points,
              .isBought = maze.IsActiveBattlePass(),
              .isFreeClaimed = maze.IsClaimedBattlePass(false, tier.level),
              .isPaidClaimed = maze.IsClaimedBattlePass(true, tier.level),
              .claim = [this, &tier] { Claim(User().maze.GetBattlePassClaimableRewards(tier, true)); },
              .buyPass = [this] { popupPasses->object.Show(); }});
  });
  // Hidden when nothing can be claimed, so Reload has to follow each claim.
  btClaimAll->object.SetShown(!maze.GetAllBattlePassClaimableRewards(false).empty());
}

void LBattlePassMaze::Claim(const std::vector<RewardData>& rewards) {
  // An empty list opens no rewards popup, but the rows are still brought up to date.
  if (!rewards.empty()) ItemUtils::Receive(rewards, "maze_battle_pass", {.showPopup = true});
  Reload();
}
