// Another guild and its members, with the button to apply. It is part of the guild's screen, and a screen of its own:
//   OpenUI<PopupGuildForApply>(UIKey::GUILD_APPLY, [guild](PopupGuildForApply& popup) { popup.Open(guild, true); });
#pragma once
#include <map>

#include "core/ui/base_ui.h"
#include "data/modes/guild_info.h"

class PopupGuildForApply : public BaseUI {
public:
  void Open(const GuildInfo& guild, bool isShowButtonApply);

  FIELDS_OF(BaseUI, icLogo, txGuildName, txLevel, txMembers, txDescription, elements, btApply, objApplied, objFull)
  void OnCreate() override;

private:
  Ref<Image> icLogo;
  Ref<Text> txGuildName, txLevel, txMembers, txDescription;
  Ref<Cells> elements;
  Ref<Button> btApply;
  Ref<Object> objApplied, objFull;
  GuildInfo guildInfo;
  std::map<std::string, double> appliedGuilds;  // when, in real seconds

  void Apply();
};
