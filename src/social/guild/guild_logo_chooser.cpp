/*
 * Shows every guild logo in a cell, keeps the chosen one in logoId, and passes it to the caller's
 * callback when the confirm button is tapped.
 */
#include "social/guild/guild_logo_chooser.h"

#include "social/guild/guild_common.h"

COMPONENT(PopupChangeGuildLogo)

void PopupChangeGuildLogo::OnCreate() {
  elements->Show<Button>(GuildRules().logos, [this](Button& cell, const std::string& logo, int id) {
    cell.object.Part("icon").Get<Image>().sprite = logo;
    cell.clicked.Connect(*this, [this, id] { Choose(id); });
  });
  btConfirm->clicked.Connect(*this, [this] {
    actionConfirm(logoId);
    Close();
  });
}

void PopupChangeGuildLogo::Open(int logo, std::function<void(int)> confirmed) {
  actionConfirm = std::move(confirmed);
  object.Show();
  Choose(logo);
}

void PopupChangeGuildLogo::Choose(int logo) {
  logoId = logo;
  bigImage->sprite = GuildRules().GetGuildLogo(logoId);
  // A logo's id is its position in the rules' list, so at most one cell lights up.
  for (int i = 0; i < elements->Count(); ++i) elements->At<Button>(i).object.Part("highlight").SetShown(i == logoId);
}
