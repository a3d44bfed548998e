#include "social/guild/guild_common.h"

#include "data/profile/account_level.h"
#include "data/records/user_guild_data.h"
#include "data/records/user_profile_data.h"
#include "startup/outside/player_account.h"
#include "views/profile_screen.h"

bool IsCheckedInToday() {
  return User().guild.isCheckedIn || PlayerGuild::IsMemberCheckedInToday(Service<PlayerAccount>().GetID());
}

std::string MembersOf(const GuildInfo& guild) {
  return Format("{0}/{1}", guild.members.size(), GuildDatabase::MAX_MEMBERS);
}
std::string LevelOf(const GuildInfo& guild) {
  return Localize("Level: {0}", GuildRules().GetGuildLevelByExp(guild.exp));
}

std::string InOwnLanguage(const std::string& notice) {
  const Ref<LocalizeManager> texts = LocalizeManager::Instance();
  return texts && texts->HasKey(notice) ? Localize(notice) : notice;
}

void TellGuildError() { UIManager::Instance()->ShowToastMessageError(MessageErrorType::DEFAULT); }

void TellGuildRefusal(const std::string& message, const char* known, const std::string& toast) {
  if (message != known) return TellGuildError();
  UIManager::Instance()->Refuse(toast, false);
}

void ElementGuildPlayer::OnCreate() {
  imgBackground->object.Get<Button>().clicked.Connect(
      *this, [this] { AskForProfile(memberInfo.id, *object.FindAbove<BaseUI>()); });
}

void ElementGuildPlayer::Load(const GuildMemberInfo& player, int index) {
  memberInfo = player;
  const GuildMemberProfile& profile = player.profile;
  const StaticAccountLevelData& levels = *GameData::staticData.accountLevels;
  const bool isOwn = PlayerGuild::IsLocalPlayer(player.id);
  imgBackground->tint.a = index % 2 == 0 ? .6f : .25f;
  imgBackground->catchesTaps = !isOwn;
  avatar->SetInfo({.playerId = player.id, .avatarId = profile.avatarId, .frameId = profile.frameId});
  txName->text = profile.userName;
  txLevel->text =  // the server knows his last battles later
      LevelText(isOwn ? User().profile.GetAccountLevel()
                      : levels.GetLevelByExp(int(std::clamp<std::int64_t>(profile.exp, 0, levels.MaxExp()))));
  objVip->LoadVipOf(player.id, profile.vipPoints);
}
