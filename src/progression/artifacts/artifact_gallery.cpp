// The player's artifacts and their fragments, and the altar that summons more.
#include <algorithm>

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ping_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "data/units/artifact_data.h"
#include "data/units/unit_quality.h"
#include "data/user_data.h"
#include "engine/ui/bar.h"
#include "engine/ui/costs.h"
#include "progression/artifacts/artifact_growth.h"
#include "progression/artifacts/artifact_popups.h"
#include "views/cells/cell_reward.h"

namespace {
class LArtifactGallery : public BaseUI {
public:
  FIELDS_OF(BaseUI, textRates, btSummonOne, btSummonTen, guarantee, textGuarantee, guaranteeRewards, btClaim, artifacts,
            textNoArtifacts, fragments, textNoFragments)

  void OnCreate() override {
    OfferSummon(*btSummonOne, 1);
    OfferSummon(*btSummonTen, 10);
    btClaim->Sell("artifact_guarantee", ArtifactGrowth::GuaranteeRequirement, ArtifactGrowth::ClaimGuarantee);
    Listen({EventID::SummonArtifact, EventID::ClaimArtifactGuarantee, EventID::UnlockArtifact,
            EventID::UpgradeUniversalArtifact, EventID::LevelUpArtifact},
           *this, [this] {
             if (object.Shown()) Refresh();
           });
  }
  void OnEnable() override {
    order.clear();
    EveryChange(*this, [this] { Refresh(); });
  }

private:
  Ref<Text> textRates, textGuarantee;
  Ref<UpgradeButton> btSummonOne, btSummonTen, btClaim;
  Ref<Bar> guarantee;
  Ref<Cells> guaranteeRewards, artifacts, fragments;
  Ref<Object> textNoArtifacts, textNoFragments;
  std::vector<int> order;  // of the artifacts; a new level moves none while the screen is open

  // The tickets go only once the connection is known to be there.
  void OfferSummon(UpgradeButton& button, int times) {
    button.Sell("summon_artifact", [times] { return ArtifactGrowth::SummonRequirement(times); }, nullptr);
    Costs::Mark(button.object);
    button.clicked.Connect(*this, [times] {
      const Requirement requirement = ArtifactGrowth::SummonRequirement(times);
      if (!requirement.WhyNot().empty()) return UIManager::Instance()->Refuse(requirement.WhyNot(), false);
      PingManager::Instance()->CheckPing([requirement, times] {
        if (!requirement.WhyNot().empty()) return;
        requirement.price.Pay("summon_artifact");
        ArtifactGrowth::Summon(times);
      });
    });
  }

  void Refresh() {
    ShowAltar();
    artifacts->Show<CellChoice>(OwnedInOrder(), [](CellChoice& cell, const UserArtifact& artifact) {
      LoadArtifactCell(cell, artifact, [id = artifact.id] { OpenArtifactUpgrade(id); });
    });
    fragments->Show<CellChoice>(ArtifactGrowth::GetFragmentsHeld(), [](CellChoice& cell, const RewardData& held) {
      const ArtifactID id = held.artifactDetail->id;
      cell.Load(held, [id] { OpenArtifactUnlock(id); });
      cell.SetCaption(Format("{0:n0}/{1:n0}", held.quantity, ArtifactUtils::GetRequiredFragments(id)));
      cell.SetNotify(User().artifacts.IsReadyExchange(id));
    });
    textNoArtifacts->SetShown(artifacts->Count() == 0);
    textNoFragments->SetShown(fragments->Count() == 0);
  }

  std::vector<UserArtifact> OwnedInOrder() {
    std::vector<UserArtifact> owned = ArtifactGrowth::GetOwned();
    if (owned.size() != order.size()) {
      order.clear();
      for (const UserArtifact& artifact : owned) order.push_back(artifact.id);
    }
    std::ranges::stable_sort(owned, {},
                             [this](const UserArtifact& artifact) { return std::ranges::find(order, artifact.id); });
    return owned;
  }

  void ShowAltar() {
    const StaticArtifactData& table = *GameData::staticData.artifacts;
    textRates->text.clear();
    for (const ArtifactTierData& tier : table.tiers)
      textRates->text += Format("  {0} {1}  ", GetTierLabel(tier.tier), ToStringRate(tier.summonChance));
    const int summons = ArtifactGrowth::GetSummonsTowardsGuarantee(), needed = table.summon.summonsPerGuarantee;
    guarantee->value = std::min(float(summons) / float(needed), 1.f);
    textGuarantee->text = Format("{0:n0}/{1:n0}", summons, needed);
    guaranteeRewards->Show<CellReward>(table.summon.guaranteeRewards);
    for (const Ref<UpgradeButton>& button : {btSummonOne, btSummonTen, btClaim}) button->Refresh();
  }
};
COMPONENT(LArtifactGallery)
}  // namespace
