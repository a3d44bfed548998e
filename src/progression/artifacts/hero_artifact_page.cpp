// The artifact that a hero wears, or the way to one.
#include <algorithm>

#include "core/audio_tag.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/heroes.h"
#include "data/records/user_hero_data.h"
#include "data/units/artifact_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "progression/artifacts/artifact_growth.h"
#include "progression/artifacts/artifact_popups.h"
#include "progression/units/hero_page.h"
#include "views/artifact_sheet.h"

namespace {
// Shows either the worn artifact with its buttons or the ways to get one. Load draws the page for
// one hero and keeps his id, and the handlers connected in OnCreate read that id at the tap, so
// they need no new connection when the hero changes. The handlers change records or open popups;
// none of them calls Load itself.
class HeroArtifactPage : public HeroPage {
public:
  FIELDS(sheet, worn, btUnequip, btChange, btUpgrade, empty, btChoose, btSummon)

  void OnCreate() override {
    const Ref<Button> picture(sheet->object.Part("cell").Get<Button>());
    for (const Ref<Button>& button : {btChange, btChoose, picture})
      button->clicked.Connect(*this, [this] { OpenArtifactChange(hero); });
    // Needs a worn artifact, since the result of WornBy is dereferenced.
    btUpgrade->clicked.Connect(*this, [this] { OpenArtifactUpgrade(WornBy(hero)->id); });
    btSummon->clicked.Connect(*this, OpenArtifactGallery);
    btUnequip->clicked.Connect(*this, [this] {
      User().artifacts.Unequip(int(hero));
      PlayWidgetSound(AudioTag::SFX_UNEQUIP);
      PostEvent(EventID::UnequipArtifact);
    });
  }

  bool IsFor(HeroID id) const override { return User().heroes.IsAcquired(id); }
  // For a hero with an artifact, news is a level he can pay for now; for one without, it is any
  // free piece in stock.
  bool HasNews(HeroID id) const override {
    const auto isFree = [](const UserArtifact& artifact) { return artifact.equippedHeroId == 0; };
    const UserArtifact* artifact = WornBy(id);
    return artifact ? CanGrow(*artifact) : std::ranges::any_of(ArtifactGrowth::GetOwned(), isFree);
  }

  void Load(HeroID id) override {
    hero = id;
    const UserArtifact* artifact = WornBy(hero);
    worn->SetShown(artifact);
    empty->SetShown(!artifact);
    btChoose->object.SetShown(!ArtifactGrowth::GetOwned().empty());
    // Everything below dereferences the worn artifact.
    if (!artifact) return;
    sheet->Load({.id = artifact->Kind(), .exp = artifact->exp});
    btUpgrade->object.SetShown(ArtifactGrowth::LevelUpRequirement(*artifact).obstacle.empty());  // it can still grow
    // CanGrow asks about the whole requirement, price included, so the button can show without its
    // dot while dust is short.
    btUpgrade->object.Part("notify").SetShown(CanGrow(*artifact));
  }

private:
  Ref<ArtifactSheet> sheet;
  Ref<Object> worn, empty;
  Ref<Button> btUnequip, btChange, btUpgrade, btChoose, btSummon;
  HeroID hero = HeroID::NONE;

  static bool CanGrow(const UserArtifact& artifact) {
    return ArtifactGrowth::LevelUpRequirement(artifact).WhyNot().empty();
  }
  // The hero must have a record, as GetData's result is dereferenced. Null means that he wears
  // nothing.
  static const UserArtifact* WornBy(HeroID id) { return User().heroes.GetData(id)->GetEquippedArtifact(); }
};
COMPONENT(HeroArtifactPage)
}  // namespace
