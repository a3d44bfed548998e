#include "progression/equipment/equipment_choice.h"

#include "core/audio_tag.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "data/goods/gear_data.h"
#include "data/goods/gemstone_data.h"
#include "data/records/owned_unit.h"
#include "data/records/user_gear_data.h"
#include "data/records/user_hero.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_turret.h"
#include "data/records/user_turret_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "startup/tutorial/tutorial_controller.h"
#include "views/cells/cell_choice.h"
#include "views/gear_info.h"

namespace {
// ---- gears
class LGearChange : public BaseUI {
public:
  FIELDS_OF(BaseUI, textTitle, textNone, gears)

  void OnCreate() override {
    Listen({EventID::EquipGear, EventID::ReplaceGear}, *this, [this] { Close(); });
  }

  void Open(Wearer newWearer, GearSlotType newSlot) {
    wearer = newWearer;
    slot = newSlot;
    textTitle->text = GearUtils::GetGearSlotName(slot);
    EveryChange(*this, [this] { ShowHeld(); });
  }

private:
  Ref<Text> textTitle, textNone;
  Ref<Cells> gears;
  Wearer wearer;
  GearSlotType slot{};

  struct Held {
    GearID id{};
    int count = 1;
    Wearer giver{};  // nobody: it lies in the stock
  };

  // What is free, then what others wear, each from the best one on. Of heroes who wear the same, the one with the
  // lowest level gives it. Another of what is worn already would change nothing.
  std::vector<Held> AllHeld() const {
    const UserData& user = User();
    std::map<GearID, Held, std::greater<>> held, worn;
    for (const GearID gear : user.gears.GetAvailableEquipBySlot(slot))
      held[gear] = {gear, user.gears.GetQuantityAvailableEquip(gear)};
    const auto add = [&](Wearer giver) {
      const GearID gear = giver.Unit()->GetEquippedGearBySlot(slot);
      if (gear != GearID::NONE && !held.contains(gear)) worn[gear] = {gear, 1, giver};
    };
    for (const UserTurret* turret : user.turrets.GetOwned()) add(TurretID(turret->id));
    for (const UserHero* hero : user.heroes.GetOwnedInOrder()) add(HeroID(hero->id));
    std::vector<Held> all;
    for (const auto& group : {held, worn})
      for (const auto& [gear, one] : group)
        if (gear != wearer.Unit()->GetEquippedGearBySlot(slot)) all.push_back(one);
    return all;
  }

  void ShowHeld() {
    const std::vector<Held> held = AllHeld();
    const bool hasOne = wearer.Unit()->GetEquippedGearBySlot(slot) != GearID::NONE;
    textNone->object.SetShown(held.empty());
    textNone->text = Localize(hasOne ? "The best is worn already" : kNoneFree);
    gears->Show<CellChoice>(held, [&](CellChoice& cell, const Held& gear) {
      const RewardData thing(RewardGearDetail{gear.id}, gear.count);
      cell.Load(thing, [gear, hasOne, wearer = wearer] {
        ShowGearInfo({.id = gear.id, .wearer = wearer, .giver = gear.giver, .canEquip = !hasOne, .canReplace = hasOne});
      });
      if (gear.giver.Unit()) cell.MarkWorn();
    });
  }
};
COMPONENT(LGearChange)

// ---- gemstones
class LGemstones : public BaseUI {
public:
  FIELDS_OF(BaseUI, textNone, gemstones, tallest, about, textName, textBonus, textRequire, btSet, btTakeOut)

  void OnCreate() override {
    btSet->clicked.Connect(*this, [this] { Set(); });
    btSet->refused.Connect(*this, [this] { UIManager::Instance()->ShowToastMessage(WhyNotSet(), false); });
    btTakeOut->clicked.Connect(*this, [this] { TakeOut(); });
  }

  void Open(Wearer newWearer, int newSlot) {
    wearer = newWearer;
    slot = newSlot;
    for (const GemstoneID stone : Held()) {  // there's room for each before the first one shows
      chosen = stone;
      ShowChosen();
      BoxOf(*tallest);
    }
    chosen = Worn();
    EveryChange(*this, [this] { Refresh(); });
  }

  void Close() override {
    if (IsClosing()) return;
    BaseUI::Close();
    PostEvent(EventID::ClosePopupGemstone);
  }

private:
  Ref<Text> textNone, textName, textBonus, textRequire;
  Ref<Cells> gemstones;
  Ref<Object> tallest, about;
  Ref<Button> btSet, btTakeOut;
  Wearer wearer;
  int slot = 0;
  GemstoneID chosen = GemstoneID::NONE;

  GemstoneID Worn() const { return GemstoneID(wearer.Unit()->addedGemstones.ValueOr(slot, int(GemstoneID::NONE))); }
  bool IsWorn() const { return chosen != GemstoneID::NONE && chosen == Worn(); }
  std::string WhyNotSet() const {  // empty: the chosen one can be set
    if (gemstones->Count() == 0) return Localize(kNoneFree);
    const GemstoneData* stone = GameData::staticData.gemstones->Find(chosen);
    if (!stone || IsWorn() || User().items.GetQuantityUnusedGemstone(chosen) == 0) return Localize("Choose one");
    return wearer.Unit()->CanWear(*stone) ? "" : LevelNeeded(*stone);
  }
  static std::string LevelNeeded(const GemstoneData& stone) {
    return Localize("From level {0}", stone.levelData->levelRequire);
  }

  static std::vector<GemstoneID> Held() {
    std::vector<GemstoneID> held;
    for (const GemstoneData& stone : GameData::staticData.gemstones->gemstones)
      if (User().items.GetQuantityUnusedGemstone(stone.id) > 0) held.push_back(stone.id);
    std::ranges::stable_sort(held, std::greater(), [](GemstoneID id) { return int(id) % 10; });
    return held;
  }

  void Refresh() {
    const std::vector<GemstoneID> held = Held();
    textNone->object.SetShown(held.empty());
    gemstones->Show<CellChoice>(held, [this](CellChoice& cell, GemstoneID id) {
      const int count = User().items.GetQuantityUnusedGemstone(id);
      cell.Load(RewardData(RewardGemstoneDetail{id}, count), [this, id] {
        chosen = id;
        Refresh();
        TutorialController::Next();
      });
      cell.Highlight(id == chosen);
      cell.object.Get<Group>().isGrey = !wearer.Unit()->CanWear(*GameData::staticData.gemstones->Find(id));
    });
    ShowChosen();
  }

  void ShowChosen() {
    const GemstoneData* stone = GameData::staticData.gemstones->Find(chosen);
    about->SetShown(stone || gemstones->Count() > 0);
    btSet->object.SetShown(!IsWorn());
    btSet->SetInteractable(WhyNotSet().empty());
    btTakeOut->object.SetShown(IsWorn());
    textName->text =
        stone ? Format("<color={0}>{1}</color>", stone->typeData->color, stone->GetTitle()) : Localize("Choose one");
    textBonus->text = stone ? stone->GetDescriptionAllModes() : "";
    textRequire->object.SetShown(stone && !wearer.Unit()->CanWear(*stone));
    textRequire->text = stone ? LevelNeeded(*stone) : "";
  }

  void Set() {
    if (!WhyNotSet().empty()) return;
    wearer.Unit()->SetGemstone(slot, chosen);
    PlayWidgetSound(AudioTag::SFX_EQUIP);
    TutorialController::Next();
    Close();
  }
  void TakeOut() {
    if (IsClosing()) return;
    wearer.Unit()->RemoveGemstone(slot);
    PlayWidgetSound(AudioTag::SFX_UNEQUIP);
    Refresh();
  }
};
COMPONENT(LGemstones)
}  // namespace

void OpenGearChoice(Wearer wearer, GearSlotType slot) {
  OpenUI<LGearChange>(UIKey::GEAR_CHANGE, [=](LGearChange& screen) { screen.Open(wearer, slot); });
}
void OpenGemstoneChoice(Wearer wearer, int slot) {
  OpenUI<LGemstones>(UIKey::GEMSTONES, [=](LGemstones& screen) { screen.Open(wearer, slot); });
}
