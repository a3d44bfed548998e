// What the guild's views share.
#pragma once
#include "core/localize_manager.h"
#include "data/modes/guild_database.h"
#include "data/user_data.h"
#include "startup/net/behind_wait.h"
#include "startup/net/db_service.h"
#include "startup/net/player_guild.h"
#include "views/cells/cell_avatar.h"
#include "views/cells/obj_vip.h"

inline DBGuild& GuildServer() { return DBService::Instance()->dbGuild; }
inline const GuildDatabase& GuildRules() { return *GameData::staticData.guildDatabase; }

bool IsCheckedInToday();  // the player, on this phone or another

std::string MembersOf(const GuildInfo& guild);  // "12/30"
std::string LevelOf(const GuildInfo& guild);    // "Level: 3"

std::string InOwnLanguage(const std::string& notice);  // of a made-up guild; what players write stays as it is

void PayForFounding();  // once the server shows that he leads the guild that he has asked for

void TellGuildError();
// Of the server's refusals, one has words of its own.
void TellGuildRefusal(const std::string& message, const char* known, const std::string& toast);

// What all rows of players have: cells/guild/player. A tap opens the player's profile.
class ElementGuildPlayer : public Component {
public:
  void OnCreate() override;
  void Load(const GuildMemberInfo& player, int index);
  FIELDS(imgBackground, avatar, txName, txLevel, objVip)

protected:
  GuildMemberInfo memberInfo;
  virtual std::string LevelText(int level) const { return Localize("Lv.{0}", level); }

private:
  Ref<Image> imgBackground;
  Ref<CellAvatar> avatar;
  Ref<Text> txName, txLevel;
  Ref<ObjVip> objVip;
};
