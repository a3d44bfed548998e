// Another player as the arena knows him, and a battle against his team in which nothing is at stake.
#include "core/home_arrival.h"
#include "data/campaign/campaign_utils.h"
#include "data/modes/dynamic_value.h"
#include "data/user_data.h"
#include "home/prepare/hero_lobby.h"
#include "home/prepare/prepare_battle_tb.h"
#include "views/cells/cell_avatar.h"
#include "views/cells/obj_vip.h"
#include "views/profile_screen.h"

namespace {
// After the fight he is where he has found the other one.
void RememberPlace() {
  const UIManager& screens = *UIManager::Instance();
  const bool isAmongFriends = screens.IsOpen(UIKey::GUILD) || screens.IsOpen(UIKey::CHAT);
  HomeArrival& home = ThisRun<HomeArrival>();
  home.reopen = isAmongFriends ? screens.ReopensScreens() : nullptr;
  if (screens.IsOpen(UIKey::ARENA)) home.homeNavigation = HomeNavigation::OPEN_ARENA;
}

class LProfile : public ProfileScreen {
public:
  FIELDS_OF(ProfileScreen, avatar, txName, vip, txTalent, txArenaPower, btSpar, AS(heroSlots, "hero"))

  void OnCreate() override {
    btSpar->clicked.Connect(*this, [this] {
      Close();
      OpenPrepareBattleTB(GameMode::SPAR, teamData, [](const SavedTeamTB&, const Action& begin) {
        RememberPlace();
        begin();
      });
    });
  }

  void Open(const PlayerArenaData& player) override {
    avatar->SetInfo({.playerId = player.id, .avatarId = player.avatarId, .frameId = player.frameId});
    vip->LoadVipOf(player.id, player.vipPoints);
    txName->text = DynamicValue::Instance().userNameOpponent = player.nickName;
    txTalent->text = Format("{0:n0}", player.GetTalentLevels());
    txArenaPower->text = Format("{0:n0}", player.GetTotalCombatPower());
    btSpar->object.SetShown(HasReached(CampaignUtils::STAGE_UNLOCK_MODE_ARENA));

    teamData = player.GetTeam();
    for (const Ref<HeroLobby>& model : heroSlots) model->object.Hide();
    for (const auto& [slot, hero] : teamData.slots) {
      HeroLobby& model = *heroSlots.at(std::size_t(slot));
      model.object.Show();
      model.InitModel(hero.id, {.outfit = hero.outfitId, .isFacingRight = false});
      model.SetInfo(hero.level, hero.quality, 1);
    }
  }

private:
  Ref<CellAvatar> avatar;
  Ref<ObjVip> vip;
  Ref<Text> txName, txTalent, txArenaPower;
  Ref<Button> btSpar;
  std::vector<Ref<HeroLobby>> heroSlots;
  TeamDataTB teamData;
};
COMPONENT(LProfile)
}  // namespace
