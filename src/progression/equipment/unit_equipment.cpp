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
#include "engine/paint/text_painter.h"
#include "engine/ui/widget_sound.h"
#include "progression/equipment/equipment_choice.h"
#include "progression/units/unit_upgrade.h"
#include "views/gear_info.h"

COMPONENT(EquipmentSlot)
COMPONENT(UnitEquipment)

namespace {
StatsModifiers BonusesOf(const std::vector<GearID>& gears, bool isTurnBased = false) {
  StatsModifiers bonuses;
  for (const GearID gear : gears) bonuses += GameData::staticData.gears->Find(gear)->GetModifiers(isTurnBased);
  return bonuses += GearUtils::GetModifierSetBonus(gears, isTurnBased);
}

StatsModifiers BonusesOfAllWorn(const OwnedUnit& unit, bool isTurnBased = false) {
  StatsModifiers bonuses = BonusesOf(unit.GetEquippedGears(), isTurnBased);
  for (const auto& [slot, id] : unit.addedGemstones)
    if (const GemstoneData* stone = GameData::staticData.gemstones->Find(GemstoneID(id)))
      bonuses += stone->GetModifiers(isTurnBased);
  return bonuses;
}

bool IsOfAttack(const StatsModifier& bonus) {
  using enum StatsModifierType;
  return bonus.type == ATTACK || bonus.type == ATTACK_PERCENT || bonus.type == ATTACK_TB ||
         bonus.type == ATTACK_PERCENT_TB;
}

float SumOf(const StatsModifiers& bonuses, StatsModifierType type) {
  float sum = 0;
  for (const StatsModifier& bonus : bonuses) sum += bonus.type == type ? bonus.value : 0;
  return sum;
}

// What better gears and gemstones change. Gears may break up a set, whose bonus often was for the whole castle: that is
// the only loss they can bring, and no dot leads there.
struct Exchange {
  StatsModifiers losses, gains;

  Exchange(const StatsModifiers& before, const StatsModifiers& after) {
    for (const auto& [type, value] : before) Note(type, before, after, losses, -1);
    for (const auto& [type, value] : after) Note(type, before, after, gains, 1);
  }

  Exchange(const std::vector<GearID>& worn, const std::vector<GearID>& better, bool isTurnBased = false)
      : Exchange(BonusesOf(worn, isTurnBased), BonusesOf(better, isTurnBased)) {}

  // In points, as his page shows it: a gemstone's points and another's share of it can't be compared.
  void SumUpAttack(float more) {
    if (more == 0) return;  // less than a point: a message without words would come
    std::erase_if(losses, IsOfAttack);
    std::erase_if(gains, IsOfAttack);
    StatsModifiers& changes = more < 0 ? losses : gains;
    changes.insert(changes.begin(), {StatsModifierType::ATTACK, more});
  }

  std::string Text(int inALine = 1) const {
    std::string text;
    if (!losses.empty()) text = Format("<color=ember>{0}</color>", Lines(losses, inALine));
    if (!losses.empty() && !gains.empty()) text += "\n";
    if (!gains.empty()) text += Format("<color=green>{0}</color>", Lines(gains, inALine));
    return text;
  }

private:
  static std::string Lines(const StatsModifiers& changes, int inALine) {
    constexpr float kLongest = 500;  // canvas units: a name that goes on in the next line is hard to read
    std::string text, line;
    int count = 0;
    for (const StatsModifier& change : changes) {
      const std::string next = StatsUtils::GetText(change);
      const bool fits =
          count > 0 && count < inALine && MeasureText(line + ", " + next, {.style = "label", .size = 26}).x < kLongest;
      if (!line.empty()) text += fits ? ", " : "\n";
      text += next;
      line = fits ? line + next : next;
      count = fits ? count + 1 : 1;
    }
    return text;
  }

  static void Note(StatsModifierType type, const StatsModifiers& before, const StatsModifiers& after,
                   StatsModifiers& changes, float way) {
    const float more = SumOf(after, type) - SumOf(before, type);
    if (more * way > .0005f && std::ranges::count(changes, type, &StatsModifier::type) == 0)
      changes.push_back({type, more});
  }
};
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

void UnitEquipment::Load(Wearer shown, bool turnBasedBattles) {
  wearer = shown;
  isTurnBased = turnBasedBattles;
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
    gear[std::size_t(i)]->Load(look, isEmpty,
                               hasStronger && Exchange(unit.GetEquippedGears(), exchanged).losses.empty());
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
  const bool isGain = hasStrongerGear && Exchange(unit.GetEquippedGears(), unit.BestGears()).losses.empty();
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

void UnitEquipment::ClickBest() {
  const OwnedUnit& unit = *wearer.Unit();
  const Exchange exchange(unit.GetEquippedGears(), unit.BestGears());
  const Exchange inDuels(unit.GetEquippedGears(), unit.BestGears(), true);
  const bool partsSet = !exchange.losses.empty() || (isTurnBased && !inDuels.losses.empty());
  if (WearBest(!partsSet)) return;  // gemstones belong to no set; who taps again is asked about the gears
  if (!partsSet) return TellWhyNothingIsBetter();
  std::string changes = exchange.Text();
  if (isTurnBased)  // what his page is about; but the castle's loss is there, too
    changes = Localize("Campaign: {0}", "\n" + changes) + "\n" + Localize("Arena: {0}", "\n" + inDuels.Text());
  UIManager::Instance()->EndToastMessage();  // of the gemstones, when he taps twice at once
  UIManager::Instance()->ShowNotice({.content = Localize("Better gear breaks up a set:\n{0}\nPut it on?", changes),
                                     .type = PopupNoticeType::YesNo,
                                     .isLocalizeContent = false,
                                     .yes = WhileOpen(*this, [this] { WearBest(true); })});
}

void UnitEquipment::TellWhyNothingIsBetter() const {
  const int level = HasReached(CampaignUtils::STAGE_UNLOCK_GEMSTONES) ? wearer.Unit()->LevelForNextGemstone() : 0;
  if (level > 0)
    return UIManager::Instance()->ShowToastMessage(Localize("The bag has better gemstones, for level {0}", level),
                                                   false);
  const bool isBare = BonusesOfAllWorn(*wearer.Unit()).empty();
  UIManager::Instance()->ShowToastMessage(isBare ? kNoneFree : "The best is worn already");
}

float UnitEquipment::Attack() const {
  const auto of = [this](const auto& unit) {
    const Stats stats = UnitUpgrade<std::remove_cvref_t<decltype(unit)>>::GetStats(unit, Quality(int(unit.quality)),
                                                                                   unit.level, isTurnBased);
    return std::nearbyint(isTurnBased ? stats.attackTB : stats.attack);  // as it is shown
  };
  const UserData& user = User();
  return wearer.heroId != HeroID::NONE ? of(*user.heroes.Find(wearer.heroId)) : of(*user.turrets.Find(wearer.turretId));
}

bool UnitEquipment::WearBest(bool withGears) {
  OwnedUnit& unit = *wearer.Unit();
  const StatsModifiers before = BonusesOfAllWorn(unit, isTurnBased);
  const float attackBefore = Attack();
  const bool hasGears = withGears && unit.AutoEquipGears();
  const bool knowsGemstones = HasReached(CampaignUtils::STAGE_UNLOCK_GEMSTONES);
  const bool hasAdded = knowsGemstones && unit.AutoEquipGemstones(false);
  const bool hasExchanged = knowsGemstones && unit.ExchangeGemstones();
  if (!hasGears && !hasAdded && !hasExchanged) return false;
  PlayWidgetSound(AudioTag::SFX_EQUIP);
  Change();
  Exchange exchange(before, BonusesOfAllWorn(unit, isTurnBased));
  exchange.SumUpAttack(Attack() - attackBefore);
  const bool isMuch = exchange.losses.size() + exchange.gains.size() > 3;  // a high message covers what has grown
  UIManager::Instance()->ShowToastMessage(exchange.Text(isMuch ? 2 : 1), false);
  return true;
}
