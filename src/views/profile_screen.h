// Another player's profile, for all who show players: the class of "ui_profile" derives from this.
#pragma once
#include "core/ui/ui_manager.h"
#include "data/modes/player_arena_data.h"
#include "startup/platform/player_account.h"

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
