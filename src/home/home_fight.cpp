// Who stands before the castle on the home screen: the player's turret and his last team, and who attacks the stage
// that he is to win next.
#include "data/campaign/campaign_stage.h"
#include "data/campaign/campaign_utils.h"
#include "data/user_data.h"

namespace {
class HomeFight : public Component {
public:
  FIELDS(turret, AS(heroes, "hero"), AS(foes, "foe"))

  void OnCreate() override {
    const SaveTeamData team = GameData::userData.profile.GetLastPlayedTeam();
    ShowAs(*turret, Format("turret/{0}", int(team.turretId)));

    std::vector<std::string> defenders, attackers;
    for (const auto& [slot, hero] : team.heroes) defenders.push_back(Format("hero/{0}", int(hero)));
    if (const CampaignStageData* stage = CampaignUtils::CurrentStageData())
      for (const EnemyID enemy : stage->enemyIDs) attackers.push_back(Format("enemy/{0}", int(enemy)));
    Show(heroes, defenders);
    Show(foes, attackers);
  }

private:
  Ref<Puppet> turret;
  std::vector<Ref<Puppet>> heroes, foes;

  static void ShowAs(Puppet& unit, const std::string& puppet) {
    unit.puppet = puppet;
    unit.object.Get<Clips>().Play("idle");
  }
  static void Show(const std::vector<Ref<Puppet>>& places, const std::vector<std::string>& puppets) {
    for (std::size_t i = 0; i < places.size(); ++i) {
      places[i]->object.SetShown(i < puppets.size());
      if (i < puppets.size()) ShowAs(*places[i], puppets[i]);
    }
  }
};
COMPONENT(HomeFight)
}  // namespace
