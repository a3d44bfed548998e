/*
 * Runs the guild screen: one layout for a player without a guild, one for a member, and the popups
 * over both. LGuild keeps the id of the guild on show and compares it with PlayerGuild's every
 * frame, so joining, leaving or changing guilds needs no event to redraw. The smaller components
 * reach the popups through LGuild::Of and take their dots from PlayerGuild. The Feature at the end
 * describes the screen to the rest of the game.
 */
#include "social/guild/guild_screen.h"

#include "core/event_dispatcher.h"
#include "core/feature.h"
#include "core/game_config.h"
#include "core/home_arrival.h"
#include "core/ids/event_id.h"
#include "core/ui/while_open.h"
#include "data/records/user_guild_data.h"
#include "data/unlock_stages.h"
#include "data/user_data.h"
#include "engine/animation/puppet.h"
#include "home/lobby/guild_door.h"
#include "social/chat/chat.h"
#include "social/guild/guild_common.h"
#include "startup/net/player_guild.h"
#include "views/shop_doors.h"

COMPONENT(LGuild)

void LGuild::OnCreate() {
  Listen(EventID::ViewGuildForApply, *this, [this](const GuildInfo& guild) { popupGuildForApply->Open(guild, true); });
  Listen(EventID::BeginBattleTB, *this, [this] { Close(); });
}

void LGuild::OnEnable() {
  CheckLayout();
  // The exchange comes first, so the wish to enter the boss is used up by one opening, even if the
  // player has no guild.
  if (!std::exchange(ThisRun<HomeArrival>().entersGuildBoss, false) || !PlayerGuild::Get()) return;
  object.Part("tabActivities").Get<Toggle>().Set(true);
  popupGuildBoss->object.Show();
}

// The server may let him in or out at any time, and tell it late.
void LGuild::OnFrame() {
  // CheckLayout stores the new id, so each change is handled once and not in every frame.
  if (shownGuild != PlayerGuild::GetId()) CheckLayout();
}

void LGuild::CheckLayout() {
  if (shownGuild != PlayerGuild::GetId()) {  // what it shows is another's
    // Hidden even if it is shown again below: going straight from one guild to another, its parts
    // are enabled anew and load the new guild.
    objInGuild->Hide();
    for (const Ref<BaseUI>& popup : {popupPendingRequests, popupEditInfo, popupLog, popupGuildBoss})
      popup->object.Hide();
  }
  shownGuild = PlayerGuild::GetId();
  objNotInGuild->SetShown(!PlayerGuild::Get());
  objInGuild->SetShown(PlayerGuild::Get());
  PayForFounding();
}

void LGuild::Back() {
  // The first popup found open takes the Back, and the screen itself only when none is. Order
  // counts when two are open: the logo chooser goes before the edit popup, and an applicant's view
  // of a guild before the top list.
  for (BaseUI* popup :
       std::initializer_list<BaseUI*>{&*popupChangeLogo, &*popupGuildForApply, &*popupCheckinRewards, &*popupTopGuild,
                                      &*popupLog, &*popupEditInfo, &*popupPendingRequests, &*popupGuildBoss})
    if (popup->object.Shown()) return popup->Back();
  BaseUI::Back();
}

namespace {
class PopupNotInGuild : public Component {
public:
  FIELDS(btTopGuild)
  void OnCreate() override {
    btTopGuild->clicked.Connect(*this, [this] { LGuild::Of(*this).popupTopGuild->object.Show(); });
  }

private:
  Ref<Button> btTopGuild;
};
COMPONENT(PopupNotInGuild)

class PopupPlayerGuild : public Component {
public:
  FIELDS(notifyGuildInfo, notifyMemberList, notifyActivities, btChat)
  void OnCreate() override { btChat->clicked.Connect(*this, OpenGuildChat); }
  void OnEnable() override {
    btChat->object.SetShown(GameConfig::Instance()->isEnableChat);
    // Asked for again every second, because check-ins, applicants and boss battles can change
    // while the screen is open.
    Start(EverySecond([this] { ShowDots(); }));
  }

private:
  Ref<Object> notifyGuildInfo, notifyMemberList, notifyActivities;
  Ref<Button> btChat;

  void ShowDots() {
    notifyGuildInfo->SetShown(!IsCheckedInToday());
    notifyMemberList->SetShown(PlayerGuild::HasApplicants());
    notifyActivities->SetShown(PlayerGuild::HasFreeBossBattle());
  }
};
COMPONENT(PopupPlayerGuild)

class ViewGuildActivities : public Component {
public:
  FIELDS(btGuildShop, btGuildBoss, btGuildWar, notifyBoss, bossModel)
  void OnCreate() override {
    btGuildShop->clicked.Connect(*this, [] { OpenShop(ShopTab::GUILD); });
    btGuildBoss->clicked.Connect(*this, [this] { LGuild::Of(*this).popupGuildBoss->object.Show(); });
    btGuildWar->clicked.Connect(*this,
                                [] { UIManager::Instance()->ShowToastMessage(MessageTemplateType::COMING_SOON); });
  }
  void OnEnable() override {
    // Both the free battle and the boss depend on the day, so they are renewed if it changes while
    // the tab is open.
    EveryDay(*this, [this] {
      notifyBoss->SetShown(PlayerGuild::HasFreeBossBattle());
      bossModel->puppet = GuildDatabase::GetTodayBossPuppet();
    });
  }

private:
  Ref<Button> btGuildShop, btGuildBoss, btGuildWar;
  Ref<Object> notifyBoss;
  Ref<Puppet> bossModel;
};
COMPONENT(ViewGuildActivities)

// It waits for its members: to check in, to fight its boss, and for its leader to let others in.
bool IsGuildWaiting() {
  // The guild is tested first, so a player without one never gets a dot. After that a single
  // reason is enough.
  return PlayerGuild::Get() &&
         (!User().guild.isCheckedIn || PlayerGuild::HasApplicants() || PlayerGuild::HasFreeBossBattle());
}
// This object is built at program start, so the switch is a function that reads the config when
// asked, not a value fixed then.
const Feature kGuild(UIKey::GUILD, {.isActive = [] { return GameConfig::Instance()->isEnableGuild; },
                                    .hasDot = IsGuildWaiting,
                                    .open = EnterGuild,
                                    .opensAt = UnlockStages::STAGE_UNLOCK_GUILD});
}  // namespace
