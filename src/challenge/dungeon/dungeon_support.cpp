#include "challenge/dungeon/dungeon_support.h"

#include "challenge/dungeon/dungeon_rules.h"
#include "core/audio_tag.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "data/records/item_utils.h"
#include "data/records/user_challenge_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "views/cells/card_unit.h"
#include "views/price_tag.h"

COMPONENT(PopupDungeonHeroes)
COMPONENT(PopupDungeonSupport)
COMPONENT(ElementDungeonBlessing)
COMPONENT(PopupDungeonSupportBlessing)
COMPONENT(PopupBuyDungeonToken)

namespace {
void SayNobodyIsInjured() { UIManager::Instance()->ShowToastMessage("You do not have any injured heroes."); }
void SayTooFewStones() { RefuseForLackOf(ItemType::DUNGEON_STONE); }

class PopupDungeonSupportHeal : public PopupDungeonHeroes {
public:
  FIELDS_OF(PopupDungeonHeroes, txNoteHeal, btHeal, txTokenConsume)
  void OnCreate() override {
    txNoteHeal->text = Localize("Restore {0} of their HP to heroes that have not died.",
                                ToStringRate(DungeonData::PERCENT_HP_HEAL, ColorText::GREEN));
    ShowPrice(*txTokenConsume, ItemType::DUNGEON_STONE, DungeonData::STONE_CONSUME_HEAL);
    btHeal->clicked.Connect(*this, [this] { ClickBtHeal(); });
  }

private:
  Ref<Text> txNoteHeal, txTokenConsume;
  Ref<Button> btHeal;

  void ClickBtHeal() {
    if (DungeonRules::Stones() < DungeonData::STONE_CONSUME_HEAL) return SayTooFewStones();
    if (!DungeonRules::Heal()) return SayNobodyIsInjured();
    ReloadHeroes();
    PlayWidgetSound("sfx_potion");
  }
};
COMPONENT(PopupDungeonSupportHeal)

class PopupDungeonSupportRevive : public PopupDungeonHeroes {
public:
  FIELDS_OF(PopupDungeonHeroes, txNoteRevive)
  void OnCreate() override {
    txNoteRevive->text =
        Localize("Use {0} Dungeon Tokens to revive a hero with 100% HP.", DungeonData::STONE_CONSUME_REVIVE);
    clickHero = [this](HeroID hero) { ClickHeroToRevive(hero); };
  }

private:
  Ref<Text> txNoteRevive;

  void ClickHeroToRevive(HeroID hero) {
    if (DungeonRules::Stones() < DungeonData::STONE_CONSUME_REVIVE) return SayTooFewStones();
    const auto revive = [this, hero] {
      if (!DungeonRules::Revive(hero)) return;
      ReloadHeroes();
      PlayWidgetSound("sfx_light");
    };
    const std::string name = Localize(GameData::staticData.units->GetHeroData(hero)->heroName);
    UIManager::Instance()->ShowNotice({.content = Localize("Do you want to revive <color=yellow>{0}</color>?", name),
                                       .type = PopupNoticeType::YesNo,
                                       .isLocalizeContent = false,
                                       .yes = WhileOpen(*this, revive)});
  }
};
COMPONENT(PopupDungeonSupportRevive)
}  // namespace

void PopupDungeonHeroes::Open(std::vector<HeroID> listed) {
  heroes = std::move(listed);
  object.Show();
  ReloadHeroes();
}

void PopupDungeonHeroes::ReloadHeroes() {
  groupCard->Show<CardHeroSmall>(heroes, [this](CardHeroSmall& card, HeroID hero) {
    const float hp = DungeonRules::HpOf(hero);
    card.Init(hero, hp > 0 ? nullptr : clickHero, true);  // who has been revived only tells how he is
    card.SetHpPercent(hp);
  });
}

void PopupDungeonSupport::LeadTo(PopupDungeonHeroes& popupHeal, PopupDungeonHeroes& popupRevive,
                                 BaseUI& popupBlessing) {
  btHeal->clicked.Connect(*this, [&popupHeal] {
    const std::vector<HeroID> injured = DungeonRules::InjuredHeroes();
    injured.empty() ? SayNobodyIsInjured() : popupHeal.Open(injured);
  });
  btRevive->clicked.Connect(*this, [&popupRevive] {
    const std::vector<HeroID> dead = DungeonRules::DeadHeroes();
    dead.empty() ? UIManager::Instance()->ShowToastMessage("You do not have any dead heroes.") : popupRevive.Open(dead);
  });
  btBlessing->clicked.Connect(*this, [&popupBlessing] { popupBlessing.object.Show(); });
}

// ---- blessings
void ElementDungeonBlessing::OnCreate() {
  btMinus->clicked.Connect(*this, [this] { Choose(countPreview - 1); });
  btPlus->clicked.Connect(*this, [this] { Choose(countPreview + 1); });
  for (int step = 1; const Ref<Button>& cell : buttonCells)
    cell->clicked.Connect(*this, [this, total = step++] { Choose(total - Purchased()); });
}

int ElementDungeonBlessing::Purchased() const { return User().challenges.GetPurchasedBlessing(statType); }

void ElementDungeonBlessing::Choose(int count) {
  countPreview = std::max(std::min(count, DungeonRules::MAX_BLESSING - Purchased()), 0);
  ReloadInfo();
  changed();
}

void ElementDungeonBlessing::ReloadInfo() {
  const int purchased = Purchased(), total = purchased + countPreview;
  btMinus->SetInteractable(countPreview > 0);
  btPlus->SetInteractable(total < DungeonRules::MAX_BLESSING);
  for (int step = 0; const Ref<Button>& cell : buttonCells) {
    const char* color = step < purchased ? "gold" : step < total ? "moss" : "night";
    cell->object.Get<Image>().sprite = Format("dungeon/step?color={0}", color);
    ++step;
  }
  const auto amount = [this](int count, ColorText color) {
    const float value = DungeonData::GetBlessingValue(statType, count);
    return statType == StatsModifierType::SPEED_TB ? Format("{0}", int(value)) : ToStringRate(value, color);
  };
  txDescription->text = Localize("Each blessing increase {0} of all allies by {1}.", StatsUtils::GetStatName(statType),
                                 amount(1, ColorText::WHITE));
  txTotalBonus->text = Format("<color=yellow>+{0}</color>", amount(total, ColorText::NONE));
}

void PopupDungeonSupportBlessing::OnCreate() {
  for (const Ref<ElementDungeonBlessing>& row : elementBlessings)
    row->changed.Connect(*this, [this] { ReloadStones(); });
  btConfirm->clicked.Connect(*this, [this] { ClickBtConfirm(); });
}

void PopupDungeonSupportBlessing::OnEnable() {
  for (const Ref<ElementDungeonBlessing>& row : elementBlessings) row->Choose(0);
}

void PopupDungeonSupportBlessing::ReloadStones() {
  stoneNeed = 0;
  for (const Ref<ElementDungeonBlessing>& row : elementBlessings) stoneNeed += row->countPreview;
  ShowPrice(*txTokenNeed, ItemType::DUNGEON_STONE, stoneNeed);
}

void PopupDungeonSupportBlessing::ClickBtConfirm() {
  if (stoneNeed <= 0) return UIManager::Instance()->Refuse("Choose one blessing.");
  OrderedMap<StatsModifierType, int> counts;
  for (const Ref<ElementDungeonBlessing>& row : elementBlessings) counts[row->statType] = row->countPreview;
  if (!DungeonRules::Bless(counts)) return SayTooFewStones();
  for (const Ref<ElementDungeonBlessing>& row : elementBlessings) row->Choose(0);
  blessed();
  PlayWidgetSound(AudioTag::SFX_POWER_UP);
}

// ---- stones for gems
PopupQuantityPurchase::Offer PopupBuyDungeonToken::GetOffer() const {
  return {ItemType::DUNGEON_STONE, DungeonData::PRICE_TOKEN, "purchase_dungeon_token"};
}
