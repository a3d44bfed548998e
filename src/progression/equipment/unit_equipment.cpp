#include "progression/equipment/unit_equipment.h"

#include "core/audio_tag.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/heroes.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "data/campaign/campaign_utils.h"
#include "data/goods/gear_data.h"
#include "data/goods/gemstone_data.h"
#include "data/records/owned_unit.h"
#include "data/records/user_gear_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_turret_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "progression/equipment/equipment_choice.h"
#include "progression/equipment/worn_exchange.h"
#include "progression/units/unit_upgrade.h"
#include "views/gear_info.h"
#include "views/unlock_toast.h"

COMPONENT(EquipmentSlot)
COMPONENT(UnitEquipment)

void EquipmentSlot::Load(const CellLook& worn, bool isEmpty, bool hasNews) {
  Show(worn);
  icon->tint = Color().Faded(isEmpty ? .35f : 1);
  notify->SetShown(hasNews);
}

void UnitEquipment::OnCreate() {
  for (int i = 0; i < int(gear.size()); ++i)
    gear[std::size_t(i)]->object.Get<Button>().clicked.Connect(*this, [this, i] { OpenGear(GearSlotType(i)); });
  for (int i = 0; i < int(gemstone.size()); ++i)
    gemstone[std::size_t(i)]->object.Get<Button>().clicked.Connect(*this, [this, i] { OpenGemstoneChoice(wearer, i); });
  btAuto->clicked.Connect(*this, [this] { ClickBest(); });
  Listen({EventID::EquipGear, EventID::ReplaceGear, EventID::UnequipGear, EventID::ClosePopupGemstone}, *this, [this] {
    if (object.Shown()) Change();
  });
}

void UnitEquipment::Load(Wearer shown, bool turnBasedBattles) {
  wearer = shown;
  isTurnBased = turnBasedBattles;
  const bool isOpen = HasReached(CampaignUtils::STAGE_UNLOCK_GEARS);
  const bool isShown = wearer.Unit() && (isOpen || !User().gears.unequipGears.empty());
  object.SetShown(isShown);
  btAuto->object.SetShown(isOpen);
  if (isShown) isOpen ? Refresh() : ShowLocked();
}

// He has won a gear before anybody can wear one, and looks for its place.
void UnitEquipment::ShowLocked() {
  for (const Ref<EquipmentSlot>& slot : gear)
    slot->Load({.color = "dusk", .icon = "icon/glyph?g=🔒&w=44"}, true, false);
  for (const Ref<EquipmentSlot>& slot : gemstone) slot->object.Hide();
}

void UnitEquipment::Refresh() {
  const OwnedUnit& unit = *wearer.Unit();
  bool hasStrongerGear = false, hasBetterGemstone = false;
  for (int i = 0; i < int(gear.size()); ++i) {
    const GearSlotType slot{i};
    const GearID worn = unit.GetEquippedGearBySlot(slot);
    const bool isEmpty = worn == GearID::NONE;
    const CellLook look = isEmpty ? CellLook{.color = "dusk", .icon = Format("gear/{0}", i)}
                                  : LookOf(RewardData(RewardGearDetail{worn}, 1));
    const bool hasStronger = unit.IsNotifyStrongerGear(slot);
    std::vector<GearID> exchanged = unit.GetEquippedGears();
    std::ranges::replace(exchanged, worn, unit.BestGear(slot));
    gear[std::size_t(i)]->Load(look, isEmpty, hasStronger && !PartsSet(exchanged));
    hasStrongerGear |= hasStronger;
  }
  const bool hasGemstones = HasReached(CampaignUtils::STAGE_UNLOCK_GEMSTONES);
  for (int i = 0; i < int(gemstone.size()); ++i) {
    const int* worn = unit.addedGemstones.Find(i);
    const CellLook look = worn ? LookOf(RewardData(RewardGemstoneDetail{GemstoneID(*worn)}, 1))
                               : CellLook{.color = "dusk", .icon = "icon/gemstone?color=lilac"};
    const bool hasBetter = hasGemstones && unit.BetterGemstone(i) != GemstoneID::NONE;
    gemstone[std::size_t(i)]->Load(look, !worn, hasBetter);
    gemstone[std::size_t(i)]->object.SetShown(hasGemstones);
    hasBetterGemstone |= hasBetter;
  }
  // No dot leads to what breaks up a set.
  btAuto->object.Part("notify").SetShown((hasStrongerGear && !PartsSet(unit.BestGears())) || hasBetterGemstone);
}

bool UnitEquipment::PartsSet(const std::vector<GearID>& better) const {
  const auto isLoss = [&, worn = wearer.Unit()->GetEquippedGears()](bool inDuels) {
    return !WornExchange(worn, better, inDuels).losses.empty();
  };
  return isLoss(false) || (isTurnBased && isLoss(true));
}

void UnitEquipment::Change() {
  Refresh();
  changed();
}

void UnitEquipment::OpenGear(GearSlotType slot) {
  if (!CheckUnlocked(CampaignUtils::STAGE_UNLOCK_GEARS)) return;
  const GearID worn = wearer.Unit()->GetEquippedGearBySlot(slot);
  if (worn == GearID::NONE) return OpenGearChoice(wearer, slot);
  ShowGearInfo({
      .id = worn,
      .wearer = wearer,
      .canUnequip = true,
      .change = [wearer = wearer, slot] { OpenGearChoice(wearer, slot); },
  });
}

void UnitEquipment::ClickBest() {
  if (PartsSet(wearer.Unit()->BestGears())) return AskToPartSet();
  if (!WearBest(true)) TellWhyNothingIsBetter();
}

// Gemstones belong to no set: he gets the better ones also when he answers no, but not when he leaves the question.
void UnitEquipment::AskToPartSet() {
  std::string changes = ChangesByBestGears(false);
  if (isTurnBased)  // what his page is about; but the castle's loss is there, too
    changes =
        Localize("Campaign: {0}", "\n" + changes) + "\n" + Localize("Arena: {0}", "\n" + ChangesByBestGears(true));
  UIManager::Instance()->EndToastMessage();  // of the gemstones, when he asks again at once: it would cover the text
  UIManager::Instance()->ShowNotice({.content = Localize("Better gear breaks up a set:\n{0}\nPut it on?", changes),
                                     .type = PopupNoticeType::YesNo,
                                     .isLocalizeContent = false,
                                     .labelYes = "Yes",
                                     .labelNo = "No",
                                     .yes = WhileOpen(*this, [this] { WearBest(true); }),
                                     .no = WhileOpen(*this, [this] { WearBest(false); })});
}

std::string UnitEquipment::ChangesByBestGears(bool inDuels) const {
  const std::vector<GearID> worn = wearer.Unit()->GetEquippedGears(), best = wearer.Unit()->BestGears();
  WornExchange exchange(worn, best, inDuels);
  exchange.SumUpAttack(Attack(best, inDuels) - Attack(worn, inDuels));
  return exchange.Text();
}

void UnitEquipment::TellWhyNothingIsBetter() const {
  const int level = HasReached(CampaignUtils::STAGE_UNLOCK_GEMSTONES) ? wearer.Unit()->LevelForNextGemstone() : 0;
  if (level > 0)
    return UIManager::Instance()->ShowToastMessage(Localize("The bag has better gemstones, for level {0}", level),
                                                   false);
  const bool isBare = BonusesOfWorn(*wearer.Unit(), false).empty();
  UIManager::Instance()->ShowToastMessage(isBare ? kNoneFree : "The best is worn already");
}

// As his page would show it if he wore these.
float UnitEquipment::Attack(const std::vector<GearID>& gears, bool inDuels) const {
  const auto of = [&](auto unit) {
    unit.gears.assign(gears.begin(), gears.end());
    const Stats stats = UnitUpgrade<decltype(unit)>::GetStats(unit, Quality(int(unit.quality)), unit.level, inDuels);
    return std::nearbyint(inDuels ? stats.attackTB : stats.attack);
  };
  const UserData& user = User();
  return wearer.heroId != HeroID::NONE ? of(*user.heroes.Find(wearer.heroId)) : of(*user.turrets.Find(wearer.turretId));
}

bool UnitEquipment::WearBest(bool withGears) {
  OwnedUnit& unit = *wearer.Unit();
  const StatsModifiers before = BonusesOfWorn(unit, isTurnBased);
  const float attackBefore = Attack(unit.GetEquippedGears(), isTurnBased);
  const bool hasGears = withGears && unit.AutoEquipGears();
  const bool knowsGemstones = HasReached(CampaignUtils::STAGE_UNLOCK_GEMSTONES);
  const bool hasAdded = knowsGemstones && unit.AutoEquipGemstones(false);
  const bool hasExchanged = knowsGemstones && unit.ExchangeGemstones();
  if (!hasGears && !hasAdded && !hasExchanged) return false;
  PlayWidgetSound(AudioTag::SFX_EQUIP);
  Change();
  WornExchange exchange(before, BonusesOfWorn(unit, isTurnBased));
  exchange.SumUpAttack(Attack(unit.GetEquippedGears(), isTurnBased) - attackBefore);
  const bool isMuch = exchange.losses.size() + exchange.gains.size() > 3;  // a high message covers what has grown
  UIManager::Instance()->ShowToastMessage(exchange.Text(isMuch), false);
  return true;
}
