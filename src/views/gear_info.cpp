#include "views/gear_info.h"

#include <algorithm>
#include <cmath>

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/goods/gear_data.h"
#include "data/records/item_utils.h"
#include "data/records/owned_unit.h"
#include "data/records/user_gear_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"

COMPONENT(LGearInfo)

namespace {
// Each bonus after the number of pieces that it takes; those that the wearer has are lit.
std::string TextOfSet(const StatsModifiers& bonuses, int piecesWorn) {
  std::string text;
  int pieces = 2;
  for (const StatsModifier& bonus : bonuses) {
    const char* color = pieces <= piecesWorn ? "green" : "lilac";
    if (!text.empty()) text += "\n";
    text += Format("<color={0}>{1}</color>", color,
                   StatsUtils::InOnePiece(Format("({0}) {1}", pieces, StatsUtils::GetText(bonus))));
    ++pieces;
  }
  return text;
}

// Behind each bonus, how much more or less it is than that of the worn gear. Gears of one slot have the same ones.
std::string TextCompared(const StatsModifiers& bonuses, const StatsModifiers& worn) {
  std::string text;
  for (const StatsModifier& bonus : bonuses) {
    float more = bonus.value;
    for (const StatsModifier& old : worn)
      if (old.type == bonus.type) more -= old.value;
    const bool isSame = std::abs(more) < .0001f;
    const char* color = isSame ? "lilac" : more > 0 ? "green" : "ember";
    if (!text.empty()) text += "\n";
    text += Format("{0} <color={1}>({2}{3})</color>", StatsUtils::GetText(bonus), color,
                   more < 0 && !isSame ? "-" : "+", ToStringRate(isSame ? 0 : std::abs(more)));
  }
  return text;
}

std::string WhereToWear() {  // the shop has gears earlier
  constexpr int kOpensAt = CampaignUtils::STAGE_UNLOCK_GEARS;
  return HasReached(kOpensAt) ? Localize("Equip it on the page of a hero or turret.")
                              : CampaignUtils::GetMessageUnlockStage(kOpensAt);
}

bool Wears(const OwnedUnit* unit, GearID gear) {
  return unit && std::ranges::count(unit->GetEquippedGears(), gear) > 0;
}

bool IsInStock(GearID gear) { return User().gears.GetQuantityAvailableEquip(gear) > 0; }
}  // namespace

void ShowGearInfo(GearInfo info) {
  UIManager::Instance()->EndToastMessage();  // it would cover the text
  dynamic_cast<LGearInfo&>(UIManager::Instance()->GearInfoPopup()).Open(std::move(info));
}

void LGearInfo::OnCreate() {
  btnBackground->clicked.Connect(*this, [this] { Close(); });
  btSell->clicked.Connect(*this, [this] { AskToSell(); });
  btEquip->clicked.Connect(*this, [this] { Dress(&OwnedUnit::EquipGear, EventID::EquipGear); });
  btReplace->clicked.Connect(*this, [this] { Dress(&OwnedUnit::EquipGear, EventID::ReplaceGear); });
  btUnequip->clicked.Connect(*this, [this] { Dress(&OwnedUnit::UnequipGear, EventID::UnequipGear); });
  btOpenInventoryChange->clicked.Connect(*this, [this] {
    if (IsClosing()) return;
    const Action change = info.change;  // it may show the next gear here
    Close();
    change();
  });
}

void LGearInfo::Open(GearInfo shown) {
  const GearData* gear = GameData::staticData.gears->GetGearData(shown.id);
  if (!gear) return;
  info = std::move(shown);
  ShowGear(*gear);
  ShowSet(*gear);
  ShowButtons();
  const bool isArenaOpen = HasReached(CampaignUtils::STAGE_UNLOCK_MODE_ARENA);
  for (const Ref<Object>& part : arena) part->SetShown(isArenaOpen);
  object.Hide();  // one that shows or closes makes room
  object.Show();
}

void LGearInfo::ShowGear(const GearData& gear) {
  const UnitQualityData& quality = GameData::staticData.units->GetQualityData(gear.GetQuality());
  cell->Show(LookOf(RewardData(RewardGearDetail{gear.id}, 1)));
  textName->text = gear.GetName();
  textKind->text = Localize("<color={0}>{1}</color> {2} [a gear's grade and kind: Rare Boots]", quality.color,
                            quality.GetQualityName(), GearUtils::GetGearSlotName(gear.SlotType()));
  const bool isWorn = Wears(info.wearer.Unit(), gear.id), isGiven = Wears(info.giver.Unit(), gear.id);
  textWearer->object.SetShown(isWorn || isGiven || !info.wearer.Unit());
  textWearer->text =
      isWorn || isGiven ? Localize("Worn by {0}", (isWorn ? info.wearer : info.giver).Name()) : WhereToWear();
  textStats->text = StatsUtils::GetText(gear.GetModifiers(false));
  textStatsArena->text = StatsUtils::GetText(gear.GetModifiers(true));
  if (info.canReplace && !isWorn) CompareWithWorn(gear);
}

void LGearInfo::CompareWithWorn(const GearData& gear) {
  const OwnedUnit* unit = info.wearer.Unit();
  const GearData* worn =
      unit ? GameData::staticData.gears->Find(unit->GetEquippedGearBySlot(gear.SlotType())) : nullptr;
  if (!worn) return;
  if (!info.giver.Unit()) textWearer->text = Localize("Worn now: {0}", worn->GetName());
  textWearer->object.Show();
  textStats->text = TextCompared(gear.GetModifiers(false), worn->GetModifiers(false));
  textStatsArena->text = TextCompared(gear.GetModifiers(true), worn->GetModifiers(true));
}

void LGearInfo::ShowSet(const GearData& gear) {
  const GearSetData& set = *gear.setData;
  const OwnedUnit* unit = info.wearer.Unit();
  const int worn = unit ? GearUtils::GetNumberGearSameSet(unit->GetEquippedGears(), set.id) : 0;
  textSet->text = set.GetSetName();
  textSetBonus->text = TextOfSet(set.GetBonus(false), worn);
  textSetBonusArena->text = TextOfSet(set.GetBonus(true), worn);
}

void LGearInfo::ShowButtons() {
  const OwnedUnit* unit = info.wearer.Unit();
  const bool isInStock = IsInStock(info.id), isWorn = Wears(unit, info.id);
  const bool isAnother = unit && !isWorn && (info.giver.Unit() ? Wears(info.giver.Unit(), info.id) : isInStock);
  btSell->object.SetShown(info.canSell && isInStock);
  btEquip->object.SetShown(info.canEquip && isAnother);
  btReplace->object.SetShown(info.canReplace && isAnother);
  btUnequip->object.SetShown(info.canUnequip && isWorn);
  btOpenInventoryChange->object.SetShown(info.change != nullptr);
}

void LGearInfo::Dress(void (OwnedUnit::*step)(GearID), Event<GearID> event) {
  OwnedUnit* unit = info.wearer.Unit();
  if (IsClosing() || !unit) return;
  if (OwnedUnit* giver = info.giver.Unit()) giver->UnequipGear(info.id);
  (unit->*step)(info.id);
  Close();
  PostEvent(event, info.id);
}

void LGearInfo::AskToSell() {
  if (IsClosing()) return;
  const GearData& gear = *GameData::staticData.gears->GetGearData(info.id);
  UIManager::Instance()->ShowNotice({
      .content = Localize("Sell {0} for {1} gold?", gear.GetName(), ToShortString(gear.setData->goldSell)),
      .type = PopupNoticeType::YesNo,
      .isLocalizeContent = false,
      .yes = [this] { Sell(); },
  });
}

void LGearInfo::Sell() {
  if (IsClosing() || !IsInStock(info.id)) return;
  const GearData& gear = *GameData::staticData.gears->GetGearData(info.id);
  User().gears.ConsumeGear(gear.id, 1);
  ItemUtils::Receive(ItemType::GOLD, gear.setData->goldSell, "sell_gear");
  Close();
  PostEvent(EventID::SellGear, gear.id);
}
