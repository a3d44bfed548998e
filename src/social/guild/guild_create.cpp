// Founding a guild. The gems are taken when the server has it.
#include "core/ids/items.h"
#include "core/player_names.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_guild_data.h"
#include "data/records/user_profile_data.h"
#include "engine/base/utf8.h"
#include "social/guild/guild_common.h"
#include "social/guild/guild_screen.h"
#include "startup/net/server_copy.h"
#include "views/price_tag.h"

namespace {
// Perhaps by an earlier try, whose answer was too late.
bool HasFounded() {
  return PlayerGuild::IsLocalPlayerLeader() && User().guild.HasAskedToFound(PlayerGuild::Get()->name);
}

class ViewCreateGuild : public Component {
public:
  FIELDS(ipfName, ipfDescription, icLogo, btChangeLogo, toggleAutoAccept, txNeeds, txGemRequire, btCreate)

  void OnCreate() override {
    SetLogo(GuildRules().GetRandomLogoId());
    txGemRequire->text = Format("{0:n0}", GuildDatabase::GEM_CREATE_GUILD);
    txNeeds->text = Localize("It takes account level {0} and VIP {1}.", GuildDatabase::LEVEL_CREATE_GUILD,
                             GuildDatabase::VIP_CREATE_GUILD);
    btChangeLogo->clicked.Connect(
        *this, [this] { LGuild::Of(*this).popupChangeLogo->Open(logoId, [this](int chosen) { SetLogo(chosen); }); });
    btCreate->clicked.Connect(*this, [this] { Create(); });
  }

private:
  Ref<InputField> ipfName, ipfDescription;
  Ref<Image> icLogo;
  Ref<Button> btChangeLogo, btCreate;
  Ref<Toggle> toggleAutoAccept;
  Ref<Text> txNeeds, txGemRequire;
  int logoId = 0;

  void SetLogo(int id) {
    logoId = id;
    icLogo->sprite = GuildRules().GetGuildLogo(id);
  }

  void Create() {
    UIManager& screens = *UIManager::Instance();
    if (User().profile.GetAccountLevel() < GuildDatabase::LEVEL_CREATE_GUILD)
      return screens.ShowToastMessage(Localize("You need level {0} to create Guild", GuildDatabase::LEVEL_CREATE_GUILD),
                                      false);
    if (VipUtils::GetCurrentVipLevel() < GuildDatabase::VIP_CREATE_GUILD)
      return screens.ShowToastMessage(Localize("You need Vip {0} to create Guild", GuildDatabase::VIP_CREATE_GUILD),
                                      false);
    if (ItemUtils::GetQuantityHave(ItemType::GEM) < GuildDatabase::GEM_CREATE_GUILD)
      return RefuseForLackOf(ItemType::GEM);
    if (!IsValidNickName(ipfName->Value())) return screens.ShowToastMessageError(MessageErrorType::INVALID_NAME);
    if (ShowsNothing(ipfDescription->Value())) return screens.ShowToastMessage("Enter the guild description");
    User().guild.AskToFound(ipfName->Value());  // the game may end before the answer
    User().Save(true);
    GuildServer().CreateGuild(ipfName->Value(), logoId, ipfDescription->Value(), toggleAutoAccept->IsOn(), "",
                              BehindWait(OnAnswer));
  }

  static void OnAnswer(bool isSuccess, const std::string& message) {
    if (!isSuccess && !HasFounded())
      return TellGuildRefusal(message, GuildDatabase::ERROR_MESSAGE_GUILD_NAME_EXIST,
                              Localize("Guild name already exists"));
    UIManager::Instance()->ShowToastMessage("Create Guild successfully");
  }
};
COMPONENT(ViewCreateGuild)
}  // namespace

void PayForFounding() {
  if (User().guild.unpaidGuild.empty() || !PlayerGuild::Get()) return;
  if (HasFounded()) {
    if (ItemUtils::GetQuantityHave(ItemType::GEM) < GuildDatabase::GEM_CREATE_GUILD) return;  // he still owes them
    ItemUtils::Consume(ItemType::GEM, GuildDatabase::GEM_CREATE_GUILD, "create_guild");
  }
  User().guild.EndFounding();
  SaveHereAndOnServer();
}
