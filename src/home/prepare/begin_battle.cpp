/*
 * Leads into a battle by way of the team screen, or straight to the game scene if the player has
 * no heroes. The mode is stored first, for whatever opens next.
 */
#include "home/prepare/begin_battle.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/ui/ui_manager.h"
#include "data/modes/dynamic_value.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_hero_data.h"
#include "data/user_data.h"

void PrepareBattle(GameMode mode) {
  DynamicValue::Instance().curGameMode = mode;
  if (!User().heroes.acquired.empty()) return OpenUI(UIKey::PREPARE_BATTLE);
  UIManager::Instance()->FadeToLoadScene("Game", [mode] { CountBattle(mode); });
}

RewardData PriceOf(GameMode mode) {
  // Other modes, and a free world boss battle, give a quantity of 0.
  const bool takesTicket = mode == GameMode::WORLD_BOSS && !User().challenges.IsWorldBossFree();
  return {ItemType::TICKET_WORLD_BOSS, takesTicket ? 1 : 0};
}

void CountBattle(GameMode mode) {
  if (mode == GameMode::CAMPAIGN)
    User().campaign.Play();
  else
    User().challenges.PlayChallenge(mode);
  PostEvent(EventID::BeginBattle, mode);
}
