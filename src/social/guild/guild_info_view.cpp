#include "social/guild/guild_info_view.h"

#include "core/game_config.h"
#include "engine/platform/device.h"
#include "social/guild/guild_common.h"
#include "social/guild/guild_screen.h"

COMPONENT(ViewGuildInfo)

void ViewGuildInfo::OnCreate() {
  const LGuild& screen = LGuild::Of(*this);
  for (const auto& [button, popup] :
       {std::pair(btSettings, screen.popupEditInfo), {btGuildLog, screen.popupLog}, {btTopGuild, screen.popupTopGuild}})
    button->clicked.Connect(*this, [popup] { popup->object.Show(); });
  btGuildChat->clicked.Connect(*this,
                               [] { UIManager::Instance()->ShowToastMessage(MessageTemplateType::COMING_SOON); });
  btCopyId->clicked.Connect(*this, [] {
    if (!PlayerGuild::Get()) return;
    ThisDevice().WriteClipboard(PlayerGuild::Get()->id);
    UIManager::Instance()->ShowToastMessage("Guild ID is coppied");
  });
}

namespace {
// Since it reached this level, as the bar shows it.
std::string ProgressOf(const GuildInfo& guild, int level) {
  const std::vector<int>& levels = GuildRules().expLevels;
  const int start = levels[std::size_t(level) - 1];
  return Format("{0:n0}/{1:n0}", guild.exp - start, levels[std::size_t(level)] - start);
}
}  // namespace

void ViewGuildInfo::OnEnable() {
  btGuildChat->object.SetShown(!GameConfig::Instance()->isEnableChat);  // else the guild's screen has a door to it
  LoadInfo();
}

void ViewGuildInfo::LoadInfo() {
  const GuildInfo* guild = PlayerGuild::Get();
  if (!guild) return;
  const GuildDatabase& rules = GuildRules();
  const int level = rules.GetGuildLevelByExp(guild->exp);
  txGuildName->text = guild->name;
  icLogo->sprite = rules.GetGuildLogo(guild->logoId);
  txGuildNotice->text = InOwnLanguage(guild->notice);
  objNoNotice->SetShown(guild->notice.empty());
  txGuildId->text = Localize("Guild ID: {0}", guild->id);
  txMembers->text = Localize("Members: {0}", MembersOf(*guild));
  txLevel->text = LevelOf(*guild);
  imgLevelProgress->value = rules.GetGuildLevelProgressByExp(guild->exp);
  txThisLevel->text = Format("{0}", level);
  txNextLevel->text = Format("{0}", level + 1);
  barEnd->SetShown(level < rules.MaxLevel());
  txLevelProgress->text = level < rules.MaxLevel() ? ProgressOf(*guild, level) : "";
  btSettings->object.SetShown(PlayerGuild::IsLocalPlayerLeader());
}

namespace {
class PopupGuildLog : public BaseUI {
public:
  FIELDS_OF(BaseUI, txContent, objEmpty)
  void OnEnable() override {
    const ServerAnswer text{.status = WebStatus::SUCCESS, .body = PlayerGuild::Get() ? PlayerGuild::Get()->log : ""};
    std::vector<GuildLog> log = text.Read<std::vector<GuildLog>>().value_or(std::vector<GuildLog>());
    std::ranges::stable_sort(log, std::ranges::greater(), &GuildLog::time);
    log.resize(std::min(log.size(), GuildLog::kMostEntries));
    txContent->text.clear();
    for (const GuildLog& entry : log)
      txContent->text += (&entry == log.data() ? "" : "\n") + entry.GetDescription() + "\n";
    objEmpty->SetShown(log.empty());
  }

private:
  Ref<Text> txContent;
  Ref<Object> objEmpty;
};
COMPONENT(PopupGuildLog)

class PopupEditGuildInfo : public BaseUI {
public:
  FIELDS_OF(BaseUI, txGuildName, icLogo, btSelect, ipfDescription, ipfNotice, toggleAutoAccept, btSave)

  void OnCreate() override {
    btSelect->clicked.Connect(*this, [this] {
      LGuild::Of(*this).popupChangeLogo->Open(Guild().logoId, [this](int chosen) { SetLogo(chosen); });
    });
    btSave->clicked.Connect(*this, [this] { Save(); });
  }
  void OnEnable() override {
    const GuildInfo guild = Guild();
    txGuildName->text = guild.name;
    SetLogo(guild.logoId);
    ipfDescription->SetValue(guild.description);
    ipfNotice->SetValue(guild.notice);
    toggleAutoAccept->Set(guild.isAutoAccept);
  }

private:
  Ref<Text> txGuildName;
  Ref<Image> icLogo;
  Ref<Button> btSelect, btSave;
  Ref<InputField> ipfDescription, ipfNotice;
  Ref<Toggle> toggleAutoAccept;
  int logoId = 0;

  static GuildInfo Guild() { return PlayerGuild::Get() ? *PlayerGuild::Get() : GuildInfo(); }

  void SetLogo(int id) {
    logoId = id;
    icLogo->sprite = GuildRules().GetGuildLogo(id);
  }

  void Save() {
    Update(&GuildInfo::logoId, logoId, &DBGuild::UpdateLogo);
    Update(&GuildInfo::description, ipfDescription->Value(), &DBGuild::UpdateDescription);
    Update(&GuildInfo::notice, ipfNotice->Value(), &DBGuild::UpdateNotice);
    Update(&GuildInfo::isAutoAccept, toggleAutoAccept->IsOn(), &DBGuild::UpdateAutoAccept);
    Close();
  }

  template <class Value, class Request>
  void Update(Value GuildInfo::* member, const Value& value, Request request) {
    if (Guild().*member == value) return;
    (GuildServer().*request)(value, [=, guild = PlayerGuild::GetId(),
                                     view = Ref(LGuild::Of(*this).ViewOf<ViewGuildInfo>())](bool isSuccess) {
      if (!PlayerGuild::Get() || PlayerGuild::GetId() != guild) return;
      if (!isSuccess) return TellGuildError();
      PlayerGuild::Get()->*member = value;
      if (view) view->LoadInfo();
    });
  }
};
COMPONENT(PopupEditGuildInfo)
}  // namespace
