// Before the battle against the guild's boss: today's faction, the player's battles, and the bags that the orbs of all
// members fill.
#include "core/ids/items.h"
#include "core/shown_numbers.h"
#include "core/ui/while_open.h"
#include "data/records/item_utils.h"
#include "data/records/user_guild_data.h"
#include "data/units/factions.h"
#include "data/units/guild_boss_data.h"
#include "engine/animation/puppet.h"
#include "engine/ui/bar.h"
#include "home/prepare/prepare_battle_tb.h"
#include "social/guild/guild_common.h"
#include "views/price_tag.h"

namespace {
int OrbsOfToday() { return PlayerGuild::Get() ? PlayerGuild::Get()->dailyBossToken : 0; }

class ElementGuildBossRewardMilestone : public Component {
public:
  FIELDS(icBag, imgBagClaimed, objClaimed, txRequire, txTokens, notify)
  void OnCreate() override {
    icBag->clicked.Connect(*this, [this] { Claim(); });
    icBag->refused.Connect(*this, [this] { TellWhyNot(); });
  }

  void Load(int place) {
    index = place;
    txRequire->text = ToShortString(Data().tokenRequire);
    txTokens->text = Format("{0:n0}", Data().tokens);
    const bool isEmpty = IsReached() && IsClaimed();
    icBag->object.Get<Image>().sprite = isEmpty ? imgBagClaimed : Data().icBag;
    icBag->SetInteractable(IsReady());
    notify->SetShown(IsReady());
    objClaimed->SetShown(isEmpty);
  }

private:
  Ref<Button> icBag;
  std::string imgBagClaimed;
  Ref<Object> objClaimed, notify;
  Ref<Text> txRequire, txTokens;
  int index = 0;

  const GuildBossRewardMilestone& Data() const { return GuildRules().rewardMilestones.at(std::size_t(index)); }
  bool IsReached() const { return OrbsOfToday() >= Data().tokenRequire; }
  bool IsClaimed() const { return std::ranges::count(User().guild.claimedRewardBoss, index) > 0; }
  bool IsReady() const { return IsReached() && !IsClaimed() && User().guild.countPlayedBoss > 0; }

  std::string TellWhatIsInside() const {
    std::string text = Localize("Opens when the guild has {0} orbs:", Data().tokenRequire);
    for (const RewardData& reward : Data().GetRewards())
      text +=
          "\n" + Localize("{0} {1} [how many of what: 500 Gold]", ToShortString(reward.quantity), reward.GetTitle());
    return text;
  }

  void TellWhyNot() const {
    UIManager& screens = *UIManager::Instance();
    if (!IsReached()) return screens.ShowTooltips(TellWhatIsInside());
    if (IsClaimed()) return screens.ShowToastMessage(MessageTemplateType::COMEBACK_TOMORROW);
    screens.ShowToastMessage("You need to challenge boss at least one time to collect rewards");
  }

  void Claim() {
    if (!IsReady()) return;
    User().guild.ClaimBossReward(index);
    ItemUtils::Receive(Data().GetRewards(), "guild_boss_rewards", {.showPopup = true});
    User().Save(true);
    Load(index);
  }
};
COMPONENT(ElementGuildBossRewardMilestone)

class PopupGuildBoss : public BaseUI {
public:
  FIELDS_OF(BaseUI, popupHelp, bossModel, txBossName, btHelp, btBattle, groupGems, txGemRequire, txFreeEntries,
            icBossFaction, groupRewards, txPointProgress, imgPointProgress, rewardMilestones)

  void OnCreate() override {
    btHelp->clicked.Connect(*this, [this] { popupHelp->object.Show(); });
    for (Signal<>* tap : {&btBattle->clicked, &btBattle->refused}) tap->Connect(*this, [] { ClickBtBattle(); });
    txGemRequire->text = Format("{0:n0}", GuildDatabase::GEM_COST_EXTRA_BOSS_ATTEMPTS);
  }
  void OnEnable() override {
    EveryDay(*this, [this] {
      LoadBossFaction();
      LoadRewardProgress();
      LoadEntries();
    });
  }
  void Back() override { popupHelp->object.Shown() ? popupHelp->Close() : Close(); }

private:
  Ref<BaseUI> popupHelp;
  Ref<Puppet> bossModel;
  Ref<Button> btHelp, btBattle;
  Ref<Object> groupGems, groupRewards;
  Ref<Text> txBossName, txGemRequire, txFreeEntries, txPointProgress;
  Ref<Image> icBossFaction;
  Ref<Bar> imgPointProgress;
  Ref<Cells> rewardMilestones;

  static int Played() { return User().guild.countPlayedBoss; }
  static bool HasBattleLeft() { return Played() < GuildDatabase::DAILY_MAX_BOSS_ATTEMPTS; }
  static int GemCostPlay() {
    return PlayerGuild::HasFreeBossBattle() ? 0 : GuildDatabase::GEM_COST_EXTRA_BOSS_ATTEMPTS;
  }

  void LoadBossFaction() {
    bossModel->puppet = GuildDatabase::GetTodayBossPuppet();
    txBossName->text = Localize(GameData::staticData.guildBoss->heroName);
    if (const FactionData* faction = GameData::staticData.factions->Find(GuildDatabase::GetTodayFaction()))
      icBossFaction->sprite = faction->Icon();
  }

  void LoadRewardProgress() {
    groupRewards->Hide();
    const auto show = [this](bool isSuccess) { isSuccess ? ShowBags() : TellGuildError(); };
    // A battle that ended without a connection counts first.
    DBService::Instance()->SendReports(
        WhileOpen(*this, [this, show] { GuildServer().GetDailyToken(BehindWait(WhileOpen(*this, show))); }));
  }

  void ShowBags() {
    const std::vector<GuildBossRewardMilestone>& bags = GuildRules().rewardMilestones;
    const float most = float(bags.back().tokenRequire);
    groupRewards->Show();
    txPointProgress->text = Format("{0:n0}", OrbsOfToday());
    imgPointProgress->value = std::clamp(float(OrbsOfToday()) / most, 0.f, 1.f);
    rewardMilestones->Show<ElementGuildBossRewardMilestone>(
        bags, [&](ElementGuildBossRewardMilestone& bag, const GuildBossRewardMilestone& data, int index) {
          bag.object.position.x = (float(data.tokenRequire) / most - .5f) * imgPointProgress->size.x;
          bag.Load(index);
        });
  }

  void LoadEntries() {
    constexpr int kFree = GuildDatabase::DAILY_FREE_BOSS_ATTEMPTS;
    btBattle->SetInteractable(HasBattleLeft());
    txFreeEntries->object.SetShown(HasBattleLeft());
    txFreeEntries->text = Localize("Free entries: {0}/{1}", kFree - Played(), kFree);
    groupGems->SetShown(HasBattleLeft() && GemCostPlay() > 0);
  }

  // Tells him why not.
  static bool MayFight() {
    const bool canPay = ItemUtils::GetQuantityHave(ItemType::GEM) >= GemCostPlay();
    if (!HasBattleLeft())
      UIManager::Instance()->ShowToastMessage(MessageTemplateType::COMEBACK_TOMORROW);
    else if (!canPay)
      RefuseForLackOf(ItemType::GEM);
    return HasBattleLeft() && canPay;
  }

  static void ClickBtBattle() {
    if (!MayFight()) return;
    const auto start = [](const SavedTeamTB&, const Action& begin) {
      if (!MayFight()) return;
      if (GemCostPlay() > 0) ItemUtils::Consume(ItemType::GEM, GemCostPlay(), "play_guild_boss");
      User().guild.PlayGuildBoss();
      begin();
    };
    OpenPrepareBattleTB(GameMode::GUILD_BOSS, {}, start, [] { return RewardData(ItemType::GEM, GemCostPlay()); });
  }
};
COMPONENT(PopupGuildBoss)
}  // namespace
