// Other guilds: those that the server recommends, those that a search finds, and the best.
#include <span>

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/player_names.h"
#include "engine/base/utf8.h"
#include "engine/ui/long_list.h"
#include "social/guild/guild_common.h"
#include "startup/outside/player_account.h"
#include "views/rank_medal.h"

namespace {
class ElementSearchGuild : public Component {
public:
  FIELDS(imgBackground, btViewGuild, icLogo, txGuildName, txMembers, txGuildLevel, objApplied)
  void OnCreate() override {
    for (Signal<>* tap : {&btViewGuild->clicked, &object.Get<Button>().clicked})
      tap->Connect(*this, [this] { PostEvent(EventID::ViewGuildForApply, guildInfo); });
  }
  void Load(int index, const GuildInfo& guild) {
    guildInfo = guild;
    imgBackground->SetShown(index % 2 == 0);
    icLogo->sprite = GuildRules().GetGuildLogo(guild.logoId);
    txGuildName->text = guild.name;
    txMembers->text = MembersOf(guild);
    txGuildLevel->text = Format("{0}", GuildRules().GetGuildLevelByExp(guild.exp));
    objApplied->SetShown(std::ranges::any_of(guild.pendingRequests, PlayerGuild::IsLocalPlayer, &GuildMemberInfo::id));
  }

private:
  Ref<Object> imgBackground, objApplied;
  Ref<Button> btViewGuild;
  Ref<Image> icLogo;
  Ref<Text> txGuildName, txMembers, txGuildLevel;
  GuildInfo guildInfo;
};
COMPONENT(ElementSearchGuild)

class ViewFoundGuilds : public Component {
public:
  FIELDS(elements, objNoGuild)
  void OnCreate() override {
    Listen(EventID::ViewGuildForApply, *this, [this](const GuildInfo& guild) { viewed = guild.id; });
    Listen(EventID::RequestJoinGuild, *this, [this] { MarkApplied(viewed); });
  }

protected:
  Ref<Cells> elements;
  Ref<Object> objNoGuild;
  std::optional<DBGuild::Guilds> found;  // last

  void Fill() {
    constexpr std::size_t kRows = 20;
    const DBGuild::Guilds guilds = found.value_or(DBGuild::Guilds());
    objNoGuild->SetShown(guilds.empty());
    elements->Show<ElementSearchGuild>(
        std::span(guilds).first(std::min(guilds.size(), kRows)),
        [](ElementSearchGuild& row, const GuildInfo& guild, int i) { row.Load(i, guild); });
  }

private:
  std::string viewed;  // an id

  void MarkApplied(const std::string& id) {
    if (!found) return;
    const auto guild = std::ranges::find(*found, id, &GuildInfo::id);
    if (guild == found->end()) return;
    guild->pendingRequests.push_back({.id = Service<PlayerAccount>().GetID()});
    Fill();
  }
};

class ViewSearchGuild : public ViewFoundGuilds {
public:
  FIELDS_OF(ViewFoundGuilds, inputField, btSearch, objHint)
  void OnCreate() override {
    ViewFoundGuilds::OnCreate();
    btSearch->clicked.Connect(*this, [this] { Search(); });
    inputField->entered.Connect(*this, [this](const std::string&) { Search(); });
  }
  void OnEnable() override {
    found.reset();
    elements->HideFrom(0);
    objNoGuild->Hide();
    objHint->Show();
  }

private:
  static constexpr int kLongestName = 16;
  Ref<InputField> inputField;
  Ref<Button> btSearch;
  Ref<Object> objHint;

  void Search() {
    objNoGuild->Hide();
    const std::string text = inputField->Value();
    const auto show = [self = Ref(*this)](const DBGuild::Guilds& guilds) {
      if (!self) return;
      self->objHint->Hide();
      self->found = guilds;
      self->Fill();
    };
    if (CountCharacters(text) > kLongestName)
      return GuildServer().SearchGuildById(text, BehindWait([show](bool, const std::optional<GuildInfo>& guild) {
                                             show(guild ? DBGuild::Guilds{*guild} : DBGuild::Guilds());
                                           }));
    if (!IsValidNickName(text)) return UIManager::Instance()->ShowToastMessageError(MessageErrorType::INVALID_NAME);
    GuildServer().SearchGuildByName(text, BehindWait([show](ServerResult result, const DBGuild::Guilds& guilds) {
                                      result.IsAnswered() ? show(guilds) : TellGuildError();
                                    }));
  }
};
COMPONENT(ViewSearchGuild)

class ViewRecommendGuild : public ViewFoundGuilds {
public:
  FIELDS_OF(ViewFoundGuilds, btRefresh, txRefresh, objFindingGuild)
  void OnCreate() override {
    ViewFoundGuilds::OnCreate();
    btRefresh->clicked.Connect(*this, [this] {
      Start(Rest());
      Search(TellGuildError);
    });
  }
  void OnEnable() override {
    AllowRefresh();
    objNoGuild->Hide();
    objFindingGuild->SetShown(!found);
    if (found) return Fill();
    Search([] {});
  }

private:
  Ref<Button> btRefresh;
  Ref<Text> txRefresh;
  Ref<Object> objFindingGuild;

  void Search(const Action& failed) {
    GuildServer().SearchRandomGuilds(
        BehindWait([self = Ref(*this), failed](ServerResult result, const DBGuild::Guilds& guilds) {
          if (!self) return;
          self->objFindingGuild->Hide();
          if (result.IsAnswered())
            self->found = guilds;
          else
            failed();
          self->Fill();
        }));
  }

  Routine Rest() {
    btRefresh->SetInteractable(false);
    for (int left = 10; left >= 0; --left) {
      txRefresh->text = Localize("Refresh ({0})", left);
      co_await Seconds(1);
    }
    AllowRefresh();
  }
  void AllowRefresh() {
    btRefresh->SetInteractable(true);
    txRefresh->text = Localize("Refresh");
  }
};
COMPONENT(ViewRecommendGuild)

// ---- the best
class ElementTopGuild : public Component {
public:
  FIELDS(icTop, txRank, icLogo, txGuildName, txGuildLevel)
  void Load(int index, const GuildInfo& guild) {
    ShowRank(*icTop, *txRank, index + 1);
    icLogo->sprite = GuildRules().GetGuildLogo(guild.logoId);
    txGuildName->text = guild.name;
    txGuildLevel->text = LevelOf(guild);
  }

private:
  Ref<Image> icTop, icLogo;
  Ref<Text> txRank, txGuildName, txGuildLevel;
};
COMPONENT(ElementTopGuild)

class PopupTopGuild : public BaseUI {
public:
  FIELDS_OF(BaseUI, elements, objLoading, objNodata)
  void OnEnable() override {
    if (topGuilds) return Fill();
    objLoading->Show();
    objNodata->Hide();
    GuildServer().GetTopGuild(BehindWait([self = Ref(*this)](bool isSuccess, DBGuild::Guilds guilds) {
      if (!isSuccess) TellGuildError();
      if (!self) return;
      std::ranges::stable_sort(guilds, std::ranges::greater(),
                               [](const GuildInfo& guild) { return std::pair(guild.exp, guild.createdAt); });
      if (isSuccess) self->topGuilds = std::move(guilds);
      self->Fill();
    }));
  }

private:
  Ref<LongList> elements;
  Ref<Object> objLoading, objNodata;
  std::optional<DBGuild::Guilds> topGuilds;

  void Fill() {
    objLoading->Hide();
    if (!topGuilds) return;
    objNodata->SetShown(topGuilds->empty());
    elements->Show<ElementTopGuild>(*this, topGuilds->size(), [this](ElementTopGuild& row, int index) {
      row.Load(index, topGuilds->at(std::size_t(index)));
    });
  }
};
COMPONENT(PopupTopGuild)
}  // namespace
