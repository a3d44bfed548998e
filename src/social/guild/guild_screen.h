// The guild's screen, ui_guild: three tabs for who has no guild, three for a member, and the popups of both.
#pragma once
#include "social/guild/guild_check_in.h"
#include "social/guild/guild_for_apply.h"
#include "social/guild/guild_logo_chooser.h"

class LGuild : public BaseUI {
public:
  static LGuild& Of(const Component& part) { return *part.object.FindAbove<LGuild>(); }
  template <class View>
  View& ViewOf() const {
    return *object.FindBelow<View>().at(0);
  }

  Ref<PopupChangeGuildLogo> popupChangeLogo;
  Ref<PopupCheckinRewards> popupCheckinRewards;
  Ref<BaseUI> popupTopGuild, popupLog, popupEditInfo, popupPendingRequests, popupGuildBoss;

  FIELDS_OF(BaseUI, objNotInGuild, objInGuild, popupGuildForApply, popupChangeLogo, popupCheckinRewards, popupTopGuild,
            popupLog, popupEditInfo, popupPendingRequests, popupGuildBoss)
  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void Back() override;

private:
  Ref<Object> objNotInGuild, objInGuild;
  Ref<PopupGuildForApply> popupGuildForApply;

  std::string shownGuild;  // its id

  void CheckLayout();
};
