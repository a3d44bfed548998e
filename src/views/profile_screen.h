// Another player's profile, for all who show players: the class of "ui_profile" derives from this.
#pragma once
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "data/modes/player_arena_data.h"
#include "startup/net/arena_exchanges.h"
#include "startup/net/behind_wait.h"
#include "startup/outside/player_account.h"

class ProfileScreen : public BaseUI {
public:
  virtual void Open(const PlayerArenaData& player) = 0;
};

inline void ShowProfile(const PlayerArenaData& player) {  // nobody looks at his own
  if (player.id.empty() || player.id == Service<PlayerAccount>().GetID()) return;
  OpenUI<ProfileScreen>(UIKey::PROFILE, [player](ProfileScreen& screen) {
    if (!Guarded("profile", [&] { screen.Open(player); })) screen.Close();  // half of one tells lies
  });
}

// Of whom only the id is known: the server tells the rest, while the screen that has asked is open.
inline void AskForProfile(const std::string& playerId, Component& asker) {
  if (playerId == Service<PlayerAccount>().GetID()) return;
  GetArenaDataById(playerId, BehindWait(WhileOpen(asker, [](const PlayerArenaData* player) {
                     player ? ShowProfile(*player)
                            : UIManager::Instance()->Refuse("This player's profile can't be shown now.");
                   })));
}
