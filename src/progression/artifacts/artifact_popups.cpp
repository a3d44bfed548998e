/*
 * Fills and opens the popups for unlocking an artifact, levelling it, choosing a hero for a piece
 * and choosing a piece for a hero. The Open functions near the end hand each popup the id it is
 * about, and the popup reads the rest from the player's records. Both ways of equipping end in
 * PutOn, which changes the records and posts EquipArtifact. The upgrade popup listens for that
 * event, so it shows the new wearer once the popup it opened has done its work.
 */
#include "progression/artifacts/artifact_popups.h"

#include <set>

#include "core/audio_tag.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/heroes.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_hero_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "progression/artifacts/artifact_growth.h"
#include "views/artifact_sheet.h"

namespace {
const HeroData* WearerOf(const UserArtifact& artifact) {  // none: it is free
  return GameData::staticData.units->heroes.Find(HeroID(artifact.equippedHeroId));
}

// Used by both the upgrade and the change popup, so that a piece reads the same in either.
void ShowOwnedArtifact(const UserArtifact& artifact, ArtifactSheet& sheet, Text& textWearer) {
  sheet.Load({.id = artifact.Kind(), .exp = artifact.exp});
  const HeroData* wearer = WearerOf(artifact);
  textWearer.text = wearer ? Localize("Worn by {0}", Localize(wearer->heroName)) : Localize("No hero wears it.");
}

void PutOn(int artifact, HeroID hero) {
  // Looked up by id, as the change popup holds only a copy of the piece. If the piece is gone,
  // nothing happens.
  const UserArtifact* chosen = User().artifacts.Find(artifact);
  if (!chosen) return;
  // Must be read before Equip, which changes the wearer in the records that `chosen` points to.
  const HeroData* before = WearerOf(*chosen);
  User().artifacts.Equip(artifact, int(hero));
  PlayWidgetSound(AudioTag::SFX_EQUIP);
  PostEvent(EventID::EquipArtifact);
  if (before)
    UIManager::Instance()->ShowToastMessage(Localize("{0} no longer wears it.", Localize(before->heroName)), false);
}

class LArtifactUnlock : public BaseUI {
public:
  FIELDS_OF(BaseUI, sheet, btUnlock)

  void Open(ArtifactID id) {
    sheet->Load({.id = id, .isFragment = true});
    // The id is captured by value, because these functions run long after Open has returned.
    btUnlock->Sell(
        "unlock_artifact", [id] { return ArtifactGrowth::UnlockRequirement(id); },
        [this, id] {
          ArtifactGrowth::Unlock(id);
          Close();
        });
    btUnlock->Refresh();
  }

private:
  Ref<ArtifactSheet> sheet;
  Ref<UpgradeButton> btUnlock;
};
COMPONENT(LArtifactUnlock)

class LArtifactUpgrade : public BaseUI {
public:
  FIELDS_OF(BaseUI, sheet, textWearer, btEquip, btLevelUp)

  void OnCreate() override {
    // Connected once, while Open sets `id` each time. The handler reads the member at the tap and
    // so follows the piece shown.
    btEquip->clicked.Connect(*this, [this] { OpenArtifactWearer(id); });
    Listen(EventID::EquipArtifact, *this, [this] { Refresh(); });
  }
  void Open(int shown) {
    id = shown;
    // Both functions ask Artifact() again whenever they run, so after a level the button goes by
    // the price of the next one.
    btLevelUp->Sell(
        "level_up_artifact", [this] { return ArtifactGrowth::LevelUpRequirement(Artifact()); },
        [this] {
          ArtifactGrowth::LevelUp(Artifact());
          // The popup listens for EquipArtifact only, so a new level has to be drawn from here.
          Refresh();
        });
    Refresh();
  }

private:
  Ref<ArtifactSheet> sheet;
  Ref<Text> textWearer;
  Ref<Button> btEquip;
  Ref<UpgradeButton> btLevelUp;
  int id = 0;

  // Dereferenced without a test: the piece must stay in the records as long as this popup uses it.
  const UserArtifact& Artifact() const { return *User().artifacts.Find(id); }
  void Refresh() {
    ShowOwnedArtifact(Artifact(), *sheet, *textWearer);
    // Only a piece that nobody wears can be given to a hero from here.
    btEquip->object.SetShown(Artifact().equippedHeroId == 0);
    btLevelUp->Refresh();
  }
};
COMPONENT(LArtifactUpgrade)

class LArtifactChange : public BaseUI {
public:
  FIELDS_OF(BaseUI, artifacts, tallest, sheet, textWearer, btEquip)

  void OnCreate() override {
    btEquip->clicked.Connect(*this, [this] { Equip(); });
    // Choose disables the button when this hero already wears the piece, so the wearer line serves
    // as the reason for the refusal.
    btEquip->refused.Connect(*this, [this] { UIManager::Instance()->ShowToastMessage(textWearer->text, false); });
  }

  void Open(HeroID newWearer) {
    wearer = newWearer;
    // A copy that stays as it is while the popup is open, so the places that the cells hand to
    // Choose remain valid.
    listed = ArtifactGrowth::GetOwned();
    MakeRoom();
    const auto free = std::ranges::find(listed, 0, &UserArtifact::equippedHeroId);
    // GetOwned puts the best first, so this is the best free piece, or the top of the list when
    // all are worn. The list must not be empty, since Choose reads its place with at().
    const int first = free == listed.end() ? 0 : int(free - listed.begin());
    Choose(first);
    AtEndOfFrame([this, first] {  // when the list has its height
      artifacts->object.Get<Scroll>().ShowPart(artifacts->At<CellChoice>(first).object, true);
    });
  }

private:
  Ref<Cells> artifacts;
  Ref<Object> tallest;
  Ref<ArtifactSheet> sheet;
  Ref<Text> textWearer;
  Ref<Button> btEquip;
  HeroID wearer = HeroID::NONE;
  std::vector<UserArtifact> listed;
  UserArtifact chosen;

  void MakeRoom() {  // for each kind, before the first one shows
    std::set<ArtifactID> kinds;
    for (const UserArtifact& artifact : listed) {
      // insert reports false for a kind already seen, so kinds A, B, A fill the sheet twice.
      // Choose runs afterwards and puts the chosen piece back into the sheet.
      if (!kinds.insert(artifact.Kind()).second) continue;
      ShowOwnedArtifact(artifact, *sheet, *textWearer);
      BoxOf(*tallest);
    }
  }

  void Choose(int place) {
    chosen = listed.at(std::size_t(place));
    // All cells are shown again, because the highlight moves from one to another. Each tap comes
    // back here with the cell's own place.
    artifacts->Show<CellChoice>(listed, [this](CellChoice& cell, const UserArtifact& artifact, int index) {
      LoadArtifactCell(cell, artifact, [this, index] { Choose(index); });
      cell.Highlight(artifact.id == chosen.id);
    });
    ShowOwnedArtifact(chosen, *sheet, *textWearer);
    btEquip->SetInteractable(chosen.equippedHeroId != int(wearer));
  }

  void Equip() {
    PutOn(chosen.id, wearer);
    Close();
  }
};
COMPONENT(LArtifactChange)

class LArtifactWearer : public BaseUI {
public:
  FIELDS_OF(BaseUI, heroes)

  void Open(int artifact) {
    heroes->Show<CellChoice>(User().heroes.GetOwnedInOrder(), [this, artifact](CellChoice& cell, const UserHero* hero) {
      const HeroID id = HeroID(hero->id);
      const RewardData face(RewardHeroDetail{.id = id, .quality = Quality(int(hero->quality)), .level = hero->level});
      cell.Load(face, [this, artifact, id] {
        // A tap that still arrives while the popup closes would hand the piece on to a second
        // hero.
        if (IsClosing()) return;
        PutOn(artifact, id);
        Close();
      });
      cell.SetCaption(Localize("Lv. {0}", hero->level));
      CellLook look = LookOf(face);
      look.skin = User().heroes.GetSkin(id);
      look.stars = 0;  // the level stands there
      // Marks the heroes who already wear an artifact, so that the player sees it before he gives
      // them this one.
      if (hero->GetEquippedArtifact()) look.mark = "icon/glyph?g=🏺&w=34";
      cell.Show(look);
    });
  }

private:
  Ref<Cells> heroes;
};
COMPONENT(LArtifactWearer)
}  // namespace

void OpenArtifactGallery() { OpenUI(UIKey::ARTIFACT_GALLERY, {.isPoolingWhenClose = true}); }
void OpenArtifactUnlock(ArtifactID fragmentId) {
  OpenUI<LArtifactUnlock>(UIKey::ARTIFACT_UNLOCK, [fragmentId](LArtifactUnlock& popup) { popup.Open(fragmentId); });
}
void OpenArtifactUpgrade(int id) {
  OpenUI<LArtifactUpgrade>(UIKey::ARTIFACT_UPGRADE, [id](LArtifactUpgrade& popup) { popup.Open(id); });
}
void OpenArtifactWearer(int id) {
  OpenUI<LArtifactWearer>(UIKey::ARTIFACT_WEARER, [id](LArtifactWearer& popup) { popup.Open(id); });
}
void OpenArtifactChange(HeroID hero) {
  OpenUI<LArtifactChange>(UIKey::ARTIFACT_CHANGE, [hero](LArtifactChange& popup) { popup.Open(hero); });
}

void LoadArtifactCell(CellChoice& cell, const UserArtifact& artifact, Action tapped) {
  const RewardData thing(RewardArtifactDetail{artifact.Kind()});
  // Load comes first; the caption and the worn mark are added to what it has set up.
  cell.Load(thing, std::move(tapped));
  cell.SetCaption(Localize("Lv. {0}", artifact.GetLevel()));
  // A hero id of 0 stands for no wearer, as it does in the popups and on the hero's page.
  if (artifact.equippedHeroId != 0) cell.MarkWorn();
}
