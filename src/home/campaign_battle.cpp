#include "home/campaign_battle.h"

#include "core/dynamic_value.h"
#include "core/event_dispatcher.h"
#include "core/ui/ui_manager.h"
#include "data/user_data.h"

void BeginCampaignBattle() {
  DynamicValue::Instance().curGameMode = GameMode::CAMPAIGN;
  if (!GameData::userData.heroes.acquired.empty()) return OpenUI(UIKey::PREPARE_BATTLE);
  UIManager::Instance()->FadeToLoadScene("Game", [] {
    GameData::userData.campaign.Play();
    PostEvent(EventID::BeginBattle, GameMode::CAMPAIGN);
  });
}
