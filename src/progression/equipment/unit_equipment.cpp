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
#include "data/records/user_hero_data.h"
#include "data/records/user_turret_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "progression/equipment/equipment_choice.h"
#include "views/gear_info.h"

COMPONENT(EquipmentSlot)
COMPONENT(UnitEquipment)

namespace {
float SumOf(const std::vector<GearID>& gears, StatsModifierType type) {
  StatsModifiers bonuses = GearUtils::GetModifierSetBonus(gears, false);
  for (const GearID gear : gears)
    for (const StatsModifier& bonus : GameData::staticData.gears->Find(gear)->GetModifiers(false))
      bonuses.push_back(bonus);
  float sum = 0;
  for (const StatsModifier& bonus : bonuses) sum += bonus.type == type ? bonus.value : 0;
  return sum;
}

// Better gears may break up a set, whose bonus often was for the whole castle. No dot leads him there.
StatsModifiers LossesWith(const std::vector<GearID>& better, const std::vector<GearID>& worn) {
  StatsModifiers losses;
  for (const auto& [type, value] : GearUtils::GetModifierSetBonus(worn, false)) {
    const float less = SumOf(better, type) - SumOf(worn, type);
    if (less < -.0005f && std::ranges::count(losses, type, &StatsModifier::type) == 0) losses.push_back({type, less});
  }
  return losses;
}
}  // namespace

OwnedUnit* Wearer::Unit() const {
  UserData& user = User();
  if (heroId != HeroID::NONE) return user.heroes.acquired.Find(heroId);
  return user.turrets.acquired.Find(turretId);
}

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

void UnitEquipment::Load(Wearer shown) {
  wearer = shown;
  const bool canWear = wearer.Unit() && HasReached(CampaignUtils::STAGE_UNLOCK_GEARS);
  object.SetShown(canWear);
  if (canWear) Refresh();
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
    gear[std::size_t(i)]->Load(look, isEmpty, hasStronger && LossesWith(exchanged, unit.GetEquippedGears()).empty());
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
  const bool isGain = hasStrongerGear && LossesWith(unit.BestGears(), unit.GetEquippedGears()).empty();
  btAuto->object.Part("notify").SetShown(isGain || hasBetterGemstone);
}

void UnitEquipment::Change() {
  Refresh();
  changed();
}

void UnitEquipment::OpenGear(GearSlotType slot) {
  const GearID worn = wearer.Unit()->GetEquippedGearBySlot(slot);
  if (worn == GearID::NONE) return OpenGearChoice(wearer, slot);
  ShowGearInfo({
      .id = worn,
      .heroId = wearer.heroId,
      .turretId = wearer.turretId,
      .canUnequip = true,
      .change = [wearer = wearer, slot] { OpenGearChoice(wearer, slot); },
  });
}

std::vector<std::string> UnitEquipment::NamesOfWorn() const {
  const OwnedUnit& unit = *wearer.Unit();
  std::vector<std::string> names;
  for (int slot = 0; slot < int(gear.size()); ++slot) {
    const GearData* worn = GameData::staticData.gears->Find(unit.GetEquippedGearBySlot(GearSlotType(slot)));
    names.push_back(worn ? worn->GetName() : "");
  }
  for (int slot = 0; slot < int(gemstone.size()); ++slot) {
    const int* worn = unit.addedGemstones.Find(slot);
    const GemstoneData* stone = worn ? GameData::staticData.gemstones->Find(GemstoneID(*worn)) : nullptr;
    names.push_back(stone ? stone->GetTitle() : "");
  }
  return names;
}

void UnitEquipment::ClickBest() {
  const OwnedUnit& unit = *wearer.Unit();
  const StatsModifiers losses = LossesWith(unit.BestGears(), unit.GetEquippedGears());
  if (losses.empty()) return WearBest(true);
  WearBest(false);  // gemstones belong to no set
  UIManager::Instance()->ShowNotice(
      {.content = Localize("Better gear breaks up a set:\n{0}\nPut it on?",
                           Format("<color=ember>{0}</color>", StatsUtils::GetText(losses))),
       .type = PopupNoticeType::YesNo,
       .isLocalizeContent = false,
       .yes = WhileOpen(*this, [this] { WearBest(true); })});
}

void UnitEquipment::WearBest(bool withGears) {
  OwnedUnit& unit = *wearer.Unit();
  const std::vector<std::string> before = NamesOfWorn();
  const bool hasGears = withGears && unit.AutoEquipGears();
  const bool knowsGemstones = HasReached(CampaignUtils::STAGE_UNLOCK_GEMSTONES);
  const bool hasAdded = knowsGemstones && unit.AutoEquipGemstones(false);
  const bool hasExchanged = knowsGemstones && unit.ExchangeGemstones();
  if (!hasGears && !hasAdded && !hasExchanged) {
    if (!withGears) return;
    const int level = knowsGemstones ? unit.LevelForNextGemstone() : 0;
    if (level > 0)
      return UIManager::Instance()->ShowToastMessage(Localize("The bag has better gemstones, for level {0}", level),
                                                     false);
    const bool isBare = std::ranges::all_of(before, &std::string::empty);
    return UIManager::Instance()->ShowToastMessage(isBare ? kNoneFree : "The best is worn already");
  }
  PlayWidgetSound(AudioTag::SFX_EQUIP);
  Change();

  const std::vector<std::string> after = NamesOfWorn();
  std::vector<std::string> put;
  for (std::size_t slot = 0; slot < after.size(); ++slot)
    if (after[slot] != before[slot] && std::ranges::count(put, after[slot]) == 0) put.push_back(after[slot]);
  std::string lines;  // of two each: a high message would cover what has grown
  for (std::size_t i = 0; i < put.size(); ++i) lines += (i % 2 == 0 ? "\n" : ", ") + put[i];
  UIManager::Instance()->ShowToastMessage(Localize("Worn now: {0}", lines), false);
}
