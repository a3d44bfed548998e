// Is the campaign worth playing on? Somebody plays it as a reasonable player would: he fights in the morning and in the
// evening until he is stuck, spends what he earns, and comes back with what has come in meanwhile. How he fares is
// printed day by day; the maps' recipes and all costs are tuned by it.
#include "battle_fixture.h"
#include "battle_realtime/hud/button_active_skill.h"
#include "battle_realtime/hud/ui_game_play.h"
#include "data/campaign/campaign_map.h"
#include "data/campaign/campaign_utils.h"
#include "data/items/item_utils.h"
#include "data/units/static_unit_data.h"
#include "progression/castle/castle_upgrade.h"
#include "progression/units/unit_upgrade.h"

namespace {
class CampaignPlayer : public BattleTest {
protected:
  static constexpr int kBattles = 15;  // at most, in one sitting
  static constexpr int kPatience = 3;  // defeats until he leaves the game for the day's other half

  int wins = 0, losses = 0;

  void PlayDay(int day) {
    wins = losses = 0;
    for (const int hour : {8, 20}) {
      GoTo(DateTime(2024, 5, 14) + TimeSpan::OfHours(24 * day + hour));
      if (user.campaign.canReceiveAfkRewards) Collect();
      OpenStarChests();
      FightUntilStuck();
    }
    PrintDay(day);
  }

  int Stage() const { return user.campaign.currentStageId; }

  void GrowTo(int heroLevel, int turretLevel, int castleLevel) {
    user.heroes.acquired.clear();
    for (const HeroID hero : {HeroID::DALTON, HeroID::PAVEL, HeroID::ALLERIA, HeroID::MAREK})
      user.heroes.ReceiveHero(hero, LowestQuality(heroLevel), heroLevel);
    user.turrets.acquired.clear();
    user.turrets.ReceiveTurret(TurretID::BALISTA, LowestQuality(turretLevel), turretLevel);
    user.castle.level = castleLevel;
    LineUp();
  }

  bool Fight() {
    const int stage = Stage();
    const Ref<BaseMode> mode = Begin(stage);
    for (int second = 0; second < 600 && !mode->isEndMode; ++second) {
      CastSkills();
      Play(1);
    }
    EXPECT_TRUE(mode->isEndMode) << "a battle without end in stage " << stage;
    return mode->stars > 0;
  }

private:
  static Quality LowestQuality(int level) {
    int quality = 0;
    while (GameData::staticData.units->GetQualityData(Quality(quality)).maxLevelUpgrade < level) ++quality;
    return Quality(quality);
  }

  void Collect() {
    user.campaign.LookAtIdleRewards();
    user.campaign.ClaimIdleRewards(1);
  }

  void FightUntilStuck() {
    for (int battle = 0, defeats = 0; battle < kBattles && defeats < kPatience; ++battle) {
      if (user.campaign.isPassedCurrentStage) user.campaign.NextMap();
      Upgrade();
      LineUp();
      Fight() ? ++wins : (++losses, ++defeats);
    }
  }

  void OpenStarChests() {
    for (const CampaignMapData& map : *GameData::staticData.campaign)
      for (int chest = 0; chest < int(map.starRewards.size()); ++chest)
        if (user.campaign.ClaimChest(map.mapIndex, chest, false))
          ItemUtils::Receive({*map.GetStarReward(chest)}, "bot");
  }

  // ---- growth
  struct Step {
    Offer offer;
    Action take;

    long Price() const {
      long sum = 0;
      for (const RewardData& cost : offer.price.Costs()) sum += cost.quantity;
      return sum;
    }
  };

  // All that he can pay, the cheapest first.
  void Upgrade() {
    for (std::vector<Step> steps = PossibleSteps(); !steps.empty(); steps = PossibleSteps()) {
      const Step& cheapest = *std::min_element(
          steps.begin(), steps.end(), [](const Step& left, const Step& right) { return left.Price() < right.Price(); });
      cheapest.offer.price.Pay("bot");
      cheapest.take();
    }
  }

  std::vector<Step> PossibleSteps() {
    std::vector<Step> steps{{CastleLevelOffer(), [this] { user.castle.LevelUp(); }},
                            {MaxMpOffer(), [this] { user.castle.UpgradeMaxMp(); }},
                            {RegenMpOffer(), [this] { user.castle.UpgradeRegenMp(); }}};
    AddSteps(user.heroes, steps);
    AddSteps(user.turrets, steps);
    std::erase_if(steps, [](const Step& step) { return !step.offer.WhyNot().empty(); });
    return steps;
  }

  template <class Unit>
  static void AddSteps(UnitCollection<Unit>& units, std::vector<Step>& steps) {
    using Growth = UnitUpgrade<Unit>;
    for (const auto& data : Unit::Table())
      if (units.Find(data.id)) {
        Unit* unit = units.GetData(data.id);
        steps.push_back({Growth::LevelUpOffer(*unit), [unit] { unit->LevelUp(1); }});
        steps.push_back({Growth::EvolveOffer(*unit), [unit] { unit->Evolve(); }});
      } else {
        steps.push_back({Growth::SummonOffer(data.id), [id = data.id] { Growth::Join(id); }});
      }
  }

  // ---- battles
  void LineUp() {
    SaveTeamData team = user.profile.GetLastPlayedTeam();
    team.heroes.clear();
    int slot = 0;
    for (const UserHero* hero : user.heroes.GetHighestLevelHeroes(user.castle.GetAvailableHeroSlots()))
      team.heroes[slot++] = HeroID(hero->id);
    user.profile.SaveLastPlayedTeam(team);
  }

  // All that are ready, where the enemies come from.
  void CastSkills() {
    const std::vector<Ref<BaseUnit>> enemies = GameController::Instance()->GetEnemies();
    const auto first = std::find_if(enemies.begin(), enemies.end(), [](const Ref<BaseUnit>& enemy) {
      return enemy->IsInBattleField() && !enemy->IsDead();
    });
    if (first == enemies.end()) return;
    const Finger finger{.pixel = View::ToPixels((*first)->GetCenterBodyPoint())};
    for (ButtonActiveSkill* button : UIGamePlay::Instance()->object.FindBelow<ButtonActiveSkill>()) {
      if (!button->object.Shown()) continue;
      if (!button->TakesDrag({}))
        button->OnTap(finger);
      else
        button->OnDragStart(finger), button->OnDrop(finger);
    }
  }

  void PrintDay(int day) const {
    std::string team;
    for (const auto& [id, hero] : user.heroes.acquired)
      team += Format("{0} {1}, ", hero.GetHeroData()->heroName, int(hero.level));
    std::printf("day %2d  stage %-5s %2d won %2d lost  castle %d, turret %d, %s\n", day,
                CampaignUtils::GetStageNameId(Stage()).c_str(), wins, losses, int(user.castle.level),
                int(user.turrets.GetHighestLevelTurret()->level), team.c_str());
  }
};

TEST_F(CampaignPlayer, ReachesTheThirdMapWithoutBeingStuck) {
  constexpr int kSecondMap = 201, kThirdMap = 301, kDays = 7, kLongestStop = 2;
  int lastStage = 0, stop = 0;
  for (int day = 1; Stage() < kThirdMap; ++day) {
    ASSERT_LE(day, kDays);
    PlayDay(day);
    ASSERT_GE(Stage(), kSecondMap) << "from the first day on";
    stop = Stage() == lastStage ? stop + 1 : 0;
    ASSERT_LE(stop, kLongestStop) << "days at the same stage";
    lastStage = Stage();
  }
}

// With four plain heroes, a fifth above the levels at which growth_table meets each boss.
TEST_F(CampaignPlayer, BeatsEachBossOnceHisTeamHasKeptUp) {
  const struct {
    int stage, heroes, turret, castle;
  } teams[] = {{320, 36, 29, 17},   {340, 42, 35, 20},   {420, 54, 44, 26},   {440, 62, 53, 31},
               {520, 77, 65, 38},   {540, 91, 76, 46},   {620, 104, 86, 53},  {640, 115, 96, 60},
               {720, 127, 107, 66}, {740, 145, 124, 77}, {820, 169, 143, 90}, {840, 187, 157, 100}};
  for (const auto& team : teams) {
    user.campaign.currentStageId = team.stage;
    GrowTo(team.heroes, team.turret, team.castle);
    EXPECT_TRUE(Fight()) << CampaignUtils::GetStageNameId(team.stage);
  }
}
}  // namespace
