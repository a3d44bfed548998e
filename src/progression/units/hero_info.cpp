// All about one hero, and his growth. It shows the hero of HomeArrival::upgradeHero; arrows lead to the others.
#include "core/audio_manager.h"
#include "core/event_dispatcher.h"
#include "core/home_arrival.h"
#include "core/ids/event_id.h"
#include "data/records/user_hero_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "progression/units/hero_page.h"
#include "progression/units/trial.h"
#include "progression/units/unit_panel.h"
#include "startup/tutorial/tutorial_controller.h"
#include "views/cells/reward_details.h"

namespace {
class LHeroInfo : public BaseUI {
public:
  FIELDS_OF(BaseUI, panel, tab, pages, page, btClose, btLeft, btRight, btOutfit, btTrial)

  void OnCreate() override {
    btClose->clicked.Connect(*this, [this] { Close(); });
    btLeft->clicked.Connect(*this, [this] { Turn(-1); });
    btRight->clicked.Connect(*this, [this] { Turn(1); });
    btOutfit->clicked.Connect(*this, [] { OpenOutfitCollection({Current(), OutfitToShow()}); });
    btTrial->clicked.Connect(*this, [] {
      const UserHero* owned = User().heroes.Find(Current());
      TryHero(Current(), owned ? owned->usingOutfit : 0);
    });
    for (const Ref<Toggle>& one : tab)
      one->changed.Connect(*this, [this](bool isOn) {
        if (!isOn) return;
        ShowPages();
        pages->SetOffset(0);
      });
    panel->changed.Connect(*this, [this] { ShowPages(); });
    Listen({EventID::EquipOutfit, EventID::UnequipOutfit, EventID::EquipArtifact, EventID::UnequipArtifact,
            EventID::LevelUpArtifact, EventID::SummonArtifact, EventID::UnlockArtifact,
            EventID::UpgradeUniversalArtifact, EventID::EnhanceSignatureItem, EventID::PlayerChanged},
           *this, [this] { Refresh(); });
  }
  void OnEnable() override {
    listed = ThisRun<HomeArrival>().listedHeroes;
    if (std::ranges::find(listed, Current()) == listed.end()) {  // he comes from elsewhere
      listed.clear();
      for (const HeroData* hero : User().heroes.GetAllInOrder()) listed.push_back(hero->id);
    }
    Intro();
  }

  void Close() override {
    if (IsClosing()) return;
    BaseUI::Close();
    PostEvent(EventID::ClosePopupHeroInfo);
    TutorialController::Next();
  }

private:
  Ref<HeroPanel> panel;
  std::vector<Ref<Toggle>> tab;
  std::vector<Ref<HeroPage>> page;  // one for each tab
  Ref<Scroll> pages;
  Ref<Button> btClose, btLeft, btRight, btOutfit, btTrial;
  std::vector<HeroID> listed;  // in the list's order when he came
  std::vector<HeroID> row;     // of them, who is the player's or can join him; or the others if it shows one of those

  static HeroID& Current() { return ThisRun<HomeArrival>().upgradeHero; }

  static bool IsHis(HeroID hero) { return User().heroes.IsAcquired(hero) || User().heroes.IsReadySummon(hero); }

  void FindNeighbours() {
    row = listed;
    std::erase_if(row, [isHis = IsHis(Current())](HeroID hero) { return IsHis(hero) != isHis; });
    const auto show = [this](Button& arrow, int way) {
      arrow.object.SetShown(row.size() > 1);
      arrow.object.Part("notify").SetShown(User().heroes.IsReadySummon(Neighbour(way)));
    };
    show(*btLeft, -1);
    show(*btRight, 1);
  }

  // The hero steps forward and speaks his line.
  void Intro() {
    Refresh();
    pages->SetOffset(0);
    panel->ResetAnimation();
    if (const Ref<AudioManager> audio = AudioManager::Instance()) audio->StopSfx();
    PlayWidgetSound(GameData::staticData.units->GetHeroData(Current())->SfxVoice());
  }

  void Refresh() {
    panel->Load(Current());
    ShowPages();
    btOutfit->object.SetShown(OutfitToShow() != 0);
    btOutfit->object.Part("notify").SetShown(User().heroes.HasOutfitToWear(Current()));
  }

  void ShowPages() {
    FindNeighbours();
    for (std::size_t i = 0; i < page.size(); ++i) {
      const bool isThere = page[i]->IsFor(Current());
      if (!isThere && tab[i]->IsOn()) return tab[0]->Set(true);  // which comes back here
      tab[i]->object.SetShown(isThere);
      tab[i]->object.Part("notify").SetShown(isThere && page[i]->HasNews(Current()));
      page[i]->object.SetShown(tab[i]->IsOn());
      if (!tab[i]->IsOn()) continue;
      page[i]->Load(Current());
      panel->ShowStatsOf(page[i]->IsOfTurnBasedBattles());
    }
  }

  // The one that he wears or could, else his first; 0 when there is none.
  static int OutfitToShow() {
    const HeroData& hero = *GameData::staticData.units->GetHeroData(Current());
    if (const OutfitData* worn = hero.GetOutfitData(User().heroes.GetUsingOutfit(hero.id))) return worn->id;
    for (const OutfitData& outfit : hero.outfits)
      if (User().heroes.IsAcquiredOutfit(hero.id, outfit.id)) return outfit.id;
    const auto first = std::ranges::find_if(hero.outfits, &OutfitData::IsUnlocked);
    return first == hero.outfits.end() ? 0 : first->id;
  }

  HeroID Neighbour(int way) const {
    if (row.empty()) return Current();
    const std::int64_t count = std::int64_t(row.size()), at = std::ranges::find(row, Current()) - row.begin();
    return row.at(std::size_t((at + way + count) % count));
  }
  void Turn(int way) {
    Current() = Neighbour(way);
    Intro();
  }
};
COMPONENT(LHeroInfo)
}  // namespace
