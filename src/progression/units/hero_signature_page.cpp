// An SR hero's signature item: what it gives at its level, its four perks, and the next level's price.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "data/campaign/campaign_utils.h"
#include "data/records/user_hero.h"
#include "data/records/user_hero_data.h"
#include "data/units/signature_item_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "progression/units/hero_page.h"
#include "progression/units/skill_list.h"
#include "progression/upgrade_button.h"
#include "views/cells/cell_picture.h"

namespace {
class HeroSignaturePage : public HeroPage {
public:
  FIELDS(cell, textItem, textItemLevel, textBonus, textLocked, btEnhance, perks)

  void OnBuilt() override {
    btEnhance->Sell("enhance_signature_item", [this] { return EnhanceRequirement(); }, [this] { Enhance(); });
  }

  bool IsFor(HeroID id) const override { return GameData::staticData.signatureItems->Find(id); }
  bool HasNews(HeroID id) const override {
    const UserHero* owned = User().heroes.Find(id);
    return owned && owned->IsReadyEnhanceSignatureItem();
  }

  void Load(HeroID id) override {
    hero = id;
    const SignatureItemData& item = *GameData::staticData.signatureItems->GetData(hero);
    cell->Show({.color = "mythic", .icon = item.icon});
    textItem->text = Localize(item.name);
    textItemLevel->text = Localize("Lv. {0} / {1}", Level(), UserHero::kMaxSignatureLevel);
    textBonus->text =
        Localize("Arena attack, HP and defense +{0}", ToStringRate(LevelData().statBonus, ColorText::GREEN));
    textLocked->text = WhyLocked();
    const bool isOpen = textLocked->text.empty();
    textLocked->object.SetShown(!isOpen);
    textBonus->object.SetShown(isOpen);
    btEnhance->object.SetShown(isOpen);
    btEnhance->Refresh();
    ShowSkills(*perks, PerksOf(item));
  }

private:
  Ref<CellPicture> cell;
  Ref<Text> textItem, textItemLevel, textBonus, textLocked;
  Ref<UpgradeButton> btEnhance;
  Ref<Cells> perks;
  HeroID hero = HeroID::NONE;

  int Level() const {
    const UserHero* owned = User().heroes.Find(hero);
    return owned ? std::clamp(int(owned->signatureLevel), 0, UserHero::kMaxSignatureLevel) : 0;
  }
  const SignatureItemLevelData& LevelData() const {
    return *GameData::staticData.signatureItems->GetLevelData(Level());
  }

  std::string WhyLocked() const {
    if (!HasReached(CampaignUtils::STAGE_UNLOCK_SIGNATURE_ITEMS))
      return Localize("It awakens from map {0} on, when its hero is Mythic.",
                      CampaignUtils::STAGE_UNLOCK_SIGNATURE_ITEMS / 100);
    const UserHero* owned = User().heroes.Find(hero);
    return owned && owned->quality >= int(Quality::MYTHIC) ? "" : Localize("It awakens when its hero is Mythic.");
  }

  Requirement EnhanceRequirement() const {
    if (!WhyLocked().empty()) return {.obstacle = WhyLocked()};
    if (Level() == UserHero::kMaxSignatureLevel) return Grown();
    const FactionType faction = GameData::staticData.units->GetHeroData(hero)->factionType;
    return {.price = {{ItemType::GOLD, LevelData().goldToNextLevel},
                      {SignatureItemUtils::GetMaterialTypeToEnhance(Level(), faction), LevelData().materialToNextLevel},
                      {ItemType::SIGNATURE_ITEM_MEMORY_CARD, LevelData().memoryCardToNextLevel}}};
  }

  void Enhance() {
    User().heroes.GetData(hero)->EnhanceSignatureItem();
    PostEvent(EventID::EnhanceSignatureItem);
  }

  std::vector<ShownSkill> PerksOf(const SignatureItemData& item) const {
    std::vector<ShownSkill> shown;
    for (int perk = 0; perk < SignatureItemData::kPerks; ++perk) {
      const int from = SignatureItemUtils::GetLevelUnlockPerk(perk);
      shown.push_back({.icon = item.icon,
                       .name = Localize("Perk {0}", ToRomanNumeral(perk + 1)),
                       .text = item.GetDescription(perk),
                       .level = Level() < from ? Localize("From level {0}", from) : Localize("Active"),
                       .details = Localize("Perks help in turn-based battles. Enhance the item to gain more of them."),
                       .isLocked = Level() < from});
    }
    return shown;
  }
};
COMPONENT(HeroSignaturePage)
}  // namespace
