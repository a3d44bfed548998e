// All outfits there are: looked at, tried and put on here. Their number brings all heroes a bonus.
#include "core/audio_tag.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "data/records/user_hero_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "progression/units/trial.h"
#include "views/cells/cell_choice.h"
#include "views/cells/reward_details.h"
#include "views/mode_bonuses.h"

namespace {
const OutfitCollectionBonusData& CollectionBonus() { return *GameData::staticData.outfitCollectionBonus; }
bool IsOutfitOwned(const RewardOutfitDetail& outfit) {
  return User().heroes.IsAcquired(outfit.heroId) && User().heroes.IsAcquiredOutfit(outfit.heroId, outfit.outfitId);
}

// Those whose day has come, the player's own first.
std::vector<RewardOutfitDetail> UnlockedOutfits() {
  std::vector<RewardOutfitDetail> outfits;
  for (const HeroData& hero : GameData::staticData.units->heroes)
    for (const OutfitData& outfit : hero.outfits)
      if (outfit.IsUnlocked()) outfits.push_back({hero.id, outfit.id});
  std::ranges::stable_partition(outfits, IsOutfitOwned);
  return outfits;
}

std::string CollectionBonusText(int owned) {
  std::string text;
  for (const StatsModifier& bonus : CollectionBonus().GetOwnedModifiers(owned))
    if (bonus.value > 0) text += (text.empty() ? "" : ", ") + StatsUtils::InOnePiece(StatsUtils::GetText(bonus));
  return text.empty() ? Localize("Your first outfit makes all heroes stronger.") : text;
}

class LOutfitCollection : public BaseUI, ViewedOutfit {
public:
  FIELDS_OF(BaseUI, textName, look, textState, bonuses, btTrial, btEquip, btUnequip, textOwned, textBonus, btBonus,
            outfits)

  void OnCreate() override {
    btTrial->clicked.Connect(*this, [] {
      if (PopupReward* popup = FindShown<PopupReward>()) popup->object.Hide();  // it would lie over the battle
      TryHero(viewingHeroId, viewingOutfitId);
    });
    btEquip->clicked.Connect(*this, [this] { Wear(viewingOutfitId); });
    btUnequip->clicked.Connect(*this, [this] { Wear(0); });
    btBonus->clicked.Connect(*this, [] { OpenUI(UIKey::OUTFIT_COLLECTION_BONUS, {.isOverlay = true}); });
  }
  void OnEnable() override {
    EveryChange(*this, [this] { Refresh(); });
  }

private:
  Ref<Text> textName, textState, textOwned, textBonus;
  Ref<Puppet> look;
  Ref<ModeBonuses> bonuses;
  Ref<Button> btTrial, btEquip, btUnequip, btBonus;
  Ref<Cells> outfits;

  static const OutfitData* Viewed() {
    const HeroData* hero = GameData::staticData.units->heroes.Find(viewingHeroId);
    return hero ? hero->GetOutfitData(viewingOutfitId) : nullptr;
  }
  static void Choose(const RewardOutfitDetail& outfit) {
    viewingHeroId = outfit.heroId;
    viewingOutfitId = outfit.outfitId;
  }

  void Refresh() {
    const std::vector<RewardOutfitDetail> listed = UnlockedOutfits();
    if (!Viewed()) Choose(listed.at(0));  // one that only a newer version has
    outfits->Show<CellChoice>(listed, [this](CellChoice& cell, const RewardOutfitDetail& outfit) {
      cell.Load(RewardData(outfit), [this, outfit] {
        Choose(outfit);
        Refresh();
      });
      cell.Highlight(outfit.heroId == viewingHeroId && outfit.outfitId == viewingOutfitId);
      cell.object.Get<Group>().isGrey = !IsOutfitOwned(outfit);
      cell.SetNotify(IsOutfitOwned(outfit) && User().heroes.HasOutfitToWear(outfit.heroId));
    });
    const auto [total, owned] = User().heroes.GetOutfitProgression();
    textOwned->text = Localize("Collection: {0}/{1}", owned, total);
    textBonus->text = CollectionBonusText(owned);
    ShowViewed();
  }

  void ShowViewed() {
    const HeroData& hero = *GameData::staticData.units->GetHeroData(viewingHeroId);
    const OutfitData& outfit = *Viewed();
    textName->text = outfit.GetOutfitName(true);
    look->puppet = hero.Avatar();
    look->skin = SkinOfOutfit(hero.id, outfit.id);
    bonuses->Load(StatsUtils::GetText(outfit.GetModifiers(false)), StatsUtils::GetText(outfit.GetModifiers(true)));

    const bool isOwned = IsOutfitOwned({hero.id, outfit.id});
    const bool isWorn = User().heroes.GetUsingOutfit(hero.id) == outfit.id;
    const std::string tier = GetTierLabel(outfit.tier);
    textState->text = isWorn    ? Localize("{0} outfit, worn", tier)
                      : isOwned ? Localize("{0} outfit, yours", tier)
                                : Localize("{0} outfit, not yours yet", tier);
    btEquip->object.SetShown(!isWorn);
    btEquip->SetInteractable(isOwned);
    btUnequip->object.SetShown(isOwned && isWorn);
  }

  void Wear(int outfit) {
    User().heroes.GetData(viewingHeroId)->SetOutfit(outfit);
    PlayWidgetSound(outfit ? AudioTag::SFX_EQUIP : AudioTag::SFX_UNEQUIP);
    PostEvent(outfit ? EventID::EquipOutfit : EventID::UnequipOutfit);
    Refresh();
  }
};
COMPONENT(LOutfitCollection)

class LOutfitCollectionBonus : public BaseUI {
public:
  FIELDS_OF(BaseUI, steps)

  void OnEnable() override {
    EveryChange(*this, [this] { Refresh(); });
  }

private:
  Ref<Cells> steps;

  void Refresh() {
    const int owned = User().heroes.GetOwnedOutfits();
    steps->Show<Group>(CollectionBonus().steps, [owned](Group& row, const OutfitCollectionBonusData::Step& step) {
      StatsModifiers bonus;
      for (const auto& [type, value] : step.bonus) bonus.push_back({type, value});
      row.object.Part("textOutfits").Get<Text>().text = Format("{0}/{1}", std::min(owned, step.outfits), step.outfits);
      row.object.Part("textBonus").Get<Text>().text = StatsUtils::GetText(bonus);
      row.isGrey = owned < step.outfits;
    });
  }
};
COMPONENT(LOutfitCollectionBonus)
}  // namespace
