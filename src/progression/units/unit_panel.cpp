#include "progression/units/unit_panel.h"

#include "core/audio_tag.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/records/item_utils.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_turret_data.h"
#include "data/units/factions.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "progression/units/evolve_popup.h"
#include "startup/tutorial/tutorial_controller.h"
#include "views/cells/card_unit.h"
#include "views/cells/cell_reward.h"
#include "views/rewarded_ad.h"
#include "views/shop_doors.h"

COMPONENT(HeroPanel)
COMPONENT(TurretPanel)

namespace {
constexpr float kCounting = 0.35f;  // seconds in which the power reaches its new value

// ---- what differs between heroes and turrets
UserHeroData& RecordOf(HeroID) { return User().heroes; }
UserTurretData& RecordOf(TurretID) { return User().turrets; }
std::string SkinOf(HeroID id) { return User().heroes.GetSkin(id); }
std::string SkinOf(TurretID) { return ""; }

RewardHeroDetail OneOf(HeroID id) { return {.id = id, .level = 1}; }
RewardTurretDetail OneOf(TurretID id) { return {.id = id, .level = 1}; }

struct Places {  // for statistics and ads
  const char *levelUp, *evolve, *reset, *unlock, *video;
};
Places PlacesOf(HeroID) {
  return {"level_up_hero", "evolve_hero", "reset_hero", "unlock_hero", "rewarded_acquire_hero"};
}
Places PlacesOf(TurretID) {
  return {"level_up_turret", "evolve_turret", "reset_turret", "unlock_turret", "rewarded_acquire_turret"};
}

void CountVideo(HeroID id) { User().heroes.ViewAdsGetHero(id); }
void CountVideo(TurretID id) { User().turrets.ViewAdsGetTurret(id); }

// Money buys a turret at once, and a hero in an offer, unless gems or videos bring him.
std::string ProductOf(const HeroData&) { return ""; }
std::string ProductOf(const TurretData& turret) { return turret.priceDollars > 0 ? turret.productId : ""; }
bool IsInOffers(const HeroData& hero) { return hero.isBuyBundle && hero.priceGems <= 0 && hero.countViewAdsToGet <= 0; }
bool IsInOffers(const TurretData&) { return false; }

std::string NameOfGrade(Quality quality) { return GameData::staticData.units->GetQualityData(quality).GetLabel(); }

// The campaign and duels count other things, so a hero has two strengths.
std::string AboutStrength(HeroID id, float inCampaign) {
  const float inDuels = UnitUpgrade<UserHero>::OwnedOrNew(id).GetCombatPower(true);
  return Localize("Strength in the campaign: {0}", ToShortString(std::lround(inCampaign))) + "\n" +
         Localize("In the arena and other turn-based battles: {0}", ToShortString(std::lround(inDuels)));
}
std::string AboutStrength(TurretID, float inCampaign) {
  return Localize("Strength in the campaign: {0}", ToShortString(std::lround(inCampaign)));
}

std::string ListOf(const std::vector<RewardData>& rewards) {
  std::string text;
  for (const RewardData& reward : rewards)
    text += (text.empty() ? "" : "\n") +
            Localize("{0} {1} [how many of what: 500 Gold]", ToShortString(reward.quantity), reward.GetTitle());
  return text;
}
}  // namespace

template <class Unit>
void UnitPanel<Unit>::OnBuilt() {  // whoever shows the panel loads it before its first hook
  using Upgrade = UnitUpgrade<Unit>;
  const Places places = PlacesOf(ID());
  btLevelUp->Sell(places.levelUp, [this] { return Upgrade::LevelUpRequirement(*Owned()); }, [this] { LevelUp(); });
  btEvolve->Sell(places.evolve, [this] { return Upgrade::EvolveRequirement(*Owned()); }, nullptr);
  btSummon->Sell(places.unlock, [this] { return Upgrade::SummonRequirement(id); }, [this] { Join(); });
  btGems->Sell(places.unlock, [this] { return Upgrade::GemsRequirement(id); }, [this] { Join(); });
}

template <class Unit>
void UnitPanel<Unit>::OnCreate() {
  faction->object.Get<Button>().clicked.Connect(*this, [this] {
    UIManager::Instance()->ShowTooltips(Unit::Table().GetData(id)->GetFactionData().GetDescription());
  });
  attribute->object.Get<Button>().clicked.Connect(*this, [this] {
    UIManager::Instance()->ShowTooltips(Unit::Table().GetData(id)->GetAttributeData().GetDescription());
  });
  strength->clicked.Connect(*this, [this] { UIManager::Instance()->ShowTooltips(AboutStrength(id, inCampaign)); });
  btEvolve->clicked.Connect(*this, [this] { OpenEvolution(); });
  btReset->clicked.Connect(*this, [this] { AskToReset(); });
  btVideo->clicked.Connect(*this, [this] { WatchVideo(); });
  btOffers->clicked.Connect(*this, [] { OpenShopOffers(OfferPackageType::LIMITED); });
  btStore->bought.Connect(*this, [this] { Celebrate(); });
  equipment->changed.Connect(*this, [this] { Refresh(); });
}

template <class Unit>
Unit* UnitPanel<Unit>::Owned() const {
  return RecordOf(id).acquired.Find(id);
}

// ---- what shows
template <class Unit>
void UnitPanel<Unit>::Load(ID shown) {
  const bool isOther = id != shown;
  id = shown;
  if (isOther) power->SetNumber(0);
  Refresh();
}

template <class Unit>
void UnitPanel<Unit>::Refresh() {
  const auto& data = *Unit::Table().GetData(id);
  look->puppet = data.Avatar();
  look->skin = SkinOf(id);
  textName->text = UnitUpgrade<Unit>::GetName(id);
  faction->sprite = data.GetFactionData().Icon();
  attribute->sprite = data.GetAttributeData().icon;
  constexpr bool isHero = std::is_same_v<Unit, UserHero>;
  attribute->object.SetShown(isHero);  // only duels know attributes
  tier->object.SetShown(isHero);
  tier->sprite = TierSprite(data.tier);

  const Unit* unit = Owned();
  const Unit joining(id, Quality::COMMON, 1);
  ShowGrade(unit ? Quality(int(unit->quality)) : Quality::COMMON);
  ShowStats(unit ? *unit : joining, unit);
  ShowButtons(unit);
  equipment->Load(id, isTurnBased);
}

template <class Unit>
void UnitPanel<Unit>::ShowStatsOf(bool turnBasedBattles) {
  if (std::exchange(isTurnBased, turnBasedBattles) != turnBasedBattles) Refresh();
}

template <class Unit>
void UnitPanel<Unit>::ResetAnimation() {
  look->object.Hide();
  look->object.Show();
}

template <class Unit>
void UnitPanel<Unit>::ShowGrade(Quality quality) {
  textGrade->text = NameOfGrade(quality);
  ShowStars(star, LookOf(id, quality), "?w=34");
}

template <class Unit>
void UnitPanel<Unit>::ShowStats(const Unit& unit, bool isOwned) {
  using Upgrade = UnitUpgrade<Unit>;
  const int nextLevel = unit.level + int(isOwned && unit.CanLevelUp());
  const Quality quality = Quality(int(unit.quality));
  const Stats now = Upgrade::GetStats(unit, quality, unit.level, isTurnBased);
  const Stats next = Upgrade::GetStats(unit, quality, nextLevel, isTurnBased);
  stats->Show<StatRow>(isTurnBased ? ShownStatsTB(now, next) : ShownStats(now, next));
  inCampaign = Upgrade::GetStats(unit).GetCombatPower(false);
  power->UpdateNumber(std::round(inCampaign), kCounting);
  textLevel->text = Localize("Lv. {0} / {1}", int(unit.level), unit.GetMaxLevelUpgrade());
  levels->value = float(unit.level) / float(unit.GetMaxLevelUpgrade());
}

template <class Unit>
void UnitPanel<Unit>::ShowButtons(bool isOwned) {
  owned->SetShown(isOwned);
  missing->SetShown(!isOwned);
  if (isOwned) {
    btLevelUp->Refresh();
    btEvolve->Refresh();
    notifyEvolve->SetShown(RecordOf(id).IsReadyEvolve(id));
    btReset->object.SetShown(Owned()->level > 1);
    return;
  }
  const auto& data = *Unit::Table().GetData(id);
  const bool isFree = RecordOf(id).IsReadySummon(id);  // nobody then pays by a slip
  btSummon->Refresh();
  btGems->object.SetShown(data.priceGems > 0 && !isFree);
  btGems->Refresh();
  btOffers->object.SetShown(IsInOffers(data));
  if (!ProductOf(data).empty()) btStore->Sell(ProductOf(data));
  btStore->object.SetShown(!ProductOf(data).empty() && !isFree);
  btVideo->object.SetShown(data.countViewAdsToGet > 0 && !isFree);
  textVideo->text = Format("{0}/{1}", RecordOf(id).GetCountViewAds(id), data.countViewAdsToGet);
}

// ---- growth
template <class Unit>
void UnitPanel<Unit>::LevelUp() {
  Owned()->LevelUp(1);
  Celebrate();
  TutorialController::Next();
}

template <class Unit>
void UnitPanel<Unit>::Join() {
  UnitUpgrade<Unit>::Join(id);
  Celebrate();
  ShowRewards({RewardData(OneOf(id))});
}

template <class Unit>
void UnitPanel<Unit>::Celebrate() {
  constexpr float kFlash = 0.3f;
  effect->Play();
  Animate(look->object, kFlash, [this](float part) { look->flash = {Color(), 0.8f * (1 - part)}; });
  Refresh();
  changed();
}

template <class Unit>
void UnitPanel<Unit>::OpenEvolution() {
  using Upgrade = UnitUpgrade<Unit>;
  const Unit& unit = *Owned();
  if (!unit.CanEvolve())
    return UIManager::Instance()->ShowToastMessage(Upgrade::EvolveRequirement(unit).WhyNot(), false);
  const Quality grade = Quality(int(unit.quality)), next = Quality(int(grade) + 1);
  const UnitQualityData& nextGrade = GameData::staticData.units->GetQualityData(next);
  const auto lookAt = [this](Quality quality) {
    CellLook worn = LookOf(id, quality);
    worn.skin = SkinOf(id);
    return worn;
  };
  Evolution evolution{
      .before = lookAt(grade),
      .after = lookAt(next),
      .name = Upgrade::GetName(id),
      .gradeBefore = NameOfGrade(grade),
      .gradeAfter = NameOfGrade(next),
      .stats = ShownStats(Upgrade::GetStats(unit), Upgrade::GetStats(unit, next, unit.level)),
      .requirement = [panel = Ref(this)] { return Upgrade::EvolveRequirement(*panel->Owned()); },
      .place = PlacesOf(id).evolve,
      .evolve = [panel = Ref(this)] { panel->Evolve(); },
  };
  const int levels = unit.GetMaxLevelUpgrade(), nextLevels = nextGrade.maxLevelUpgrade;
  evolution.stats.insert(evolution.stats.begin(), {Localize("Highest level"), std::to_string(levels),
                                                   std::to_string(nextLevels), Format("+{0}", nextLevels - levels)});
  std::erase_if(evolution.stats, [](const ShownStat& stat) { return stat.gain.empty(); });
  OpenEvolvePopup(std::move(evolution));
}

template <class Unit>
void UnitPanel<Unit>::Evolve() {
  Owned()->Evolve();
  Celebrate();
}

// ---- back to the beginning
template <class Unit>
void UnitPanel<Unit>::AskToReset() {
  using Upgrade = UnitUpgrade<Unit>;
  const Requirement requirement = Upgrade::ResetRequirement(*Owned());
  if (!requirement.obstacle.empty()) return UIManager::Instance()->ShowToastMessage(requirement.obstacle, false);
  UIManager::Instance()->ShowNotice({
      .content = Localize("{0} goes back to level 1 for {1} gems. You get back:\n{2}", Upgrade::GetName(id),
                          requirement.price.Costs().at(0).quantity, ListOf(Upgrade::ResetRefund(*Owned()))),
      .type = PopupNoticeType::YesNo,
      .isLocalizeContent = false,
      .title = "Reset level",
      .yes = [panel = Ref(this)] { panel->Reset(); },
  });
}

template <class Unit>
void UnitPanel<Unit>::Reset() {
  using Upgrade = UnitUpgrade<Unit>;
  const Requirement requirement = Upgrade::ResetRequirement(*Owned());
  if (!requirement.WhyNot().empty()) return UIManager::Instance()->ShowToastMessage(requirement.WhyNot(), false);
  const std::vector<RewardData> refund = Upgrade::ResetRefund(*Owned());
  requirement.price.Pay(PlacesOf(id).reset);
  Owned()->ResetLevel();
  ItemUtils::Receive(refund, PlacesOf(id).reset, {.showPopup = true});
  Refresh();
  changed();
}

template <class Unit>
void UnitPanel<Unit>::WatchVideo() {
  WatchAdForBonus(*object.FindAbove<BaseUI>(), PlacesOf(id).video, [this, watched = id] {
    CountVideo(watched);
    Refresh();
  });
}

template class UnitPanel<UserHero>;
template class UnitPanel<UserTurret>;
