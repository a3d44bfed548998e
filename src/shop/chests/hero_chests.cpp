// The shelf with hero chests, and the heroes whom the player wishes for: they come twice as often.
#include "core/audio_tag.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/records/item_utils.h"
#include "data/records/user_hero_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "shop/shelf.h"
#include "views/cells/card_unit.h"
#include "views/tells_of_fighter.h"

namespace {
// Shows the wished heroes on a shelf of the shop and lets the player choose them on a screen of
// their own. The shelf reads the saved wishlist and fills its slots from it. The screen copies
// that list when it is enabled, lets taps change only the copy, and writes it back on
// confirmation. The ChangeSummonWishlist event then makes the shelf draw its slots anew, so the
// list has to be stored before the event is posted.
constexpr std::size_t kMostWished = 3;
// Hands out the stored list itself, not a copy: a write through this reference would change the
// player's data at once.
std::vector<int>& Wishlist() { return User().heroes.heroWishlist; }

// Who he is counts here, not how far he has grown.
void ShowByName(CardHeroSmall& card, HeroID id, std::function<void(HeroID)> tapped = nullptr) {
  card.Init(id, std::move(tapped));
  const HeroData* hero = GameData::staticData.units->GetHeroData(id);
  card.object.Part("stars").Hide();
  // The level label carries the name here. An id without hero data gives an empty label, since the
  // lookup may return null.
  card.object.Part("level").Get<Text>().text = hero ? Localize(hero->heroName) : "";
}

class ViewShopFragment : public Shelf {
public:
  FIELDS_OF(Shelf, AS(wished, "wished"), AS(places, "place"), btChangeWishlist)

  bool HasNews() const override { return ItemUtils::GetQuantityHave(ItemType::KEY_DELUXE_CHEST) > 0; }

  void OnCreate() override {
    btChangeWishlist->clicked.Connect(*this, [] { OpenUI(UIKey::WISHLIST_SUMMON); });
    Listen(EventID::ChangeSummonWishlist, *this, [this] { CheckWishlist(); });
  }
  void OnEnable() override { CheckWishlist(); }

private:
  std::vector<Ref<CardHeroSmall>> wished;
  std::vector<Ref<Object>> places;  // a plus where nobody is wished for
  Ref<Button> btChangeWishlist;

  void CheckWishlist() {
    // Goes by slots, not by wishes: with two wishes and three slots, the first two show cards and
    // the third its plus. Wishes beyond the last slot are not drawn, and there must be a place for
    // each card slot.
    for (std::size_t i = 0; i < wished.size(); ++i) {
      const bool isWished = i < Wishlist().size();
      wished[i]->object.SetShown(isWished);
      places[i]->SetShown(!isWished);
      if (isWished) ShowByName(*wished[i], HeroID(Wishlist()[i]));
    }
  }
};
COMPONENT(ViewShopFragment)

class LWishlistSummon : public BaseUI {
public:
  FIELDS_OF(BaseUI, heroes, txCount, btConfirm)

  void OnCreate() override {
    btConfirm->clicked.Connect(*this, [this] { Confirm(); });
  }

  void OnEnable() override {
    // Starts from the stored list each time, so choices that were not confirmed are gone at the
    // next opening.
    selectedHeroes = Wishlist();
    std::vector<const HeroData*> candidates;
    for (const Tier tier : {Tier::SR, Tier::R}) {
      std::vector<const HeroData*> pool = GameData::staticData.units->heroes.GetSummonPoolHeroes(tier, true);
      // Sorted within its tier, so SR stays ahead of R; being stable, the sort keeps the pool's
      // order inside a faction.
      std::ranges::stable_sort(pool, {}, &HeroData::factionType);
      candidates.insert(candidates.end(), pool.begin(), pool.end());
    }
    heroes->Show<CardHeroSmall>(candidates, [this](CardHeroSmall& card, const HeroData* hero) {
      ShowByName(card, hero->id, [this](HeroID id) { Choose(int(id)); });
      card.object.Get<Button>().whenHeld = [hero] { TellOfFighter(hero->heroName, *hero, 1); };
    });
    Refresh();
    AtEndOfFrame([this] { ShowChosen(0); });  // when the list has its size
  }

private:
  Ref<Cells> heroes;
  Ref<Text> txCount;
  Ref<Button> btConfirm;
  std::vector<int> selectedHeroes;

  bool IsChosen(int hero) const { return std::ranges::count(selectedHeroes, hero) > 0; }

  void Choose(int hero) {
    const bool isSelected = IsChosen(hero);
    // Freeing a place is always possible, adding only below the limit. With three chosen, a tap on
    // a fourth leaves the list as it is and scrolls to a chosen one.
    if (!isSelected && selectedHeroes.size() >= kMostWished) {
      ShowChosen(.3f);
      return UIManager::Instance()->Refuse("Tap a chosen hero first to free a place.");
    }
    PlayWidgetSound(AudioTag::SFX_SELECT);
    if (isSelected)
      std::erase(selectedHeroes, hero);
    else
      selectedHeroes.push_back(hero);
    Refresh();
  }

  // Nothing moves while he sees one: a second tap at the same place would free another hero's.
  void ShowChosen(float seconds) {
    Scroll& list = heroes->object.Get<Scroll>();
    const CardHeroSmall* first = nullptr;
    for (const CardHeroSmall* card : heroes->object.FindBelow<CardHeroSmall>()) {
      if (!IsChosen(int(card->heroId))) continue;
      // One chosen card in sight is enough to leave the list still; the first chosen one is
      // scrolled to only if the loop finds none in sight.
      if (list.HasInSight(card->object)) return;
      if (!first) first = card;
    }
    if (first) list.ShowPart(first->object, false, seconds);
  }

  void Refresh() {
    // Goes over all cards, so that one just freed loses its mark too.
    for (CardHeroSmall* card : heroes->object.FindBelow<CardHeroSmall>()) card->Select(IsChosen(int(card->heroId)));
    txCount->text = Format("{0}/{1}", selectedHeroes.size(), kMostWished);
  }

  void Confirm() {
    User().heroes.SaveSummonWishlist(selectedHeroes);
    User().Save(true);
    Close();
    PostEvent(EventID::ChangeSummonWishlist);
  }
};
COMPONENT(LWishlistSummon)
}  // namespace
