// The chat's screen: one room at a time, the newest message at the bottom. The rooms are heard only while it shows.
#include "social/chat/chat.h"

#include <algorithm>

#include "core/event_dispatcher.h"
#include "core/feature.h"
#include "core/game_config.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/events/remote_config.h"
#include "engine/base/utf8.h"
#include "social/chat/chat_text.h"
#include "social/chat/element_chat.h"
#include "startup/net/db_service.h"
#include "startup/net/player_guild.h"
#include "startup/outside/player_account.h"

namespace {
class LChat : public BaseUI {
public:
  FIELDS_OF(BaseUI, tabWorld, tabGuild, tabRecruitment, scroller, noteEmpty, txLoading, noteCards, groupSend, input,
            btSend, btRecruitment, btEmoji, popupEmoji, emojis)

  void OnCreate() override {
    input->limit = ChatMessage::kMostLetters;
    input->entered.Connect(*this, [this](const std::string&) { ClickBtSend(); });
    btSend->clicked.Connect(*this, [this] {
      if (ShowsNothing(input->Value())) input->Focus();  // he wants to write
      ClickBtSend();
    });
    btRecruitment->clicked.Connect(*this, [this] { ClickBtRecruitment(); });
    btEmoji->clicked.Connect(*this, [this] { popupEmoji->SetShown(!popupEmoji->Shown()); });
    for (const ChatChannel channel : kChannels)
      TabOf(channel).changed.Connect(*this, [this, channel](bool isOn) {
        if (isOn && channel != curChannel) SwitchTo(channel);
      });
    emojis->Show<Button>(ChatEmojis(), [this](Button& button, const std::string& emoji, int index) {
      button.object.Get<Image>().sprite = "icon/glyph?g=" + emoji + "&w=56";
      button.clicked.Connect(*this, [this, index] { ClickEmoji(index); });
    });
  }

  void OnEnable() override {
    rows.clear();
    shownGuild.reset();
    scroller->Show<ElementChat>(*this, 0, [this](ElementChat& row, int index) { LoadRow(row, index); });
    noteEmpty->Hide();
    TellOfSlowServer();
    tabGuild->object.Hide();
    tabRecruitment->object.Hide();
    ShowControls();
    IsGuildTold() ? CheckTabs() : tabWorld->Set(true);
    AskForGuild();
    ListenTo(ChatChannel::WORLD);
    Listen({EventID::BeginBattleTB, EventID::JoinGuild, EventID::RequestJoinGuild}, *this, [this] { Back(); });
    AppLeft().Connect(*this, [this] { Back(); });
  }

  void OnFrame() override {  // his guild may come and go at any time
    if (IsGuildTold() && shownGuild != PlayerGuild::GetId()) CheckTabs();
  }

  void OnDisable() override {
    if (const Ref<ChatManager> manager = ChatManager::Instance())
      for (const ChatChannel channel : kChannels) manager->RemoveListenerNewMessage(channel);
  }

  static void ShowNext(ChatChannel channel) { curChannel = channel; }

private:
  static constexpr ChatChannel kChannels[] = {ChatChannel::WORLD, ChatChannel::GUILD, ChatChannel::RECRUITMENT};

  static constexpr double INTERVAL_CHAT_WORLD = 10, INTERVAL_CHAT_GUILD = 5, INTERVAL_CHAT_RECRUITMENT = 300;
  static constexpr double kIntervals[] = {INTERVAL_CHAT_WORLD, INTERVAL_CHAT_GUILD, INTERVAL_CHAT_RECRUITMENT};

  // By channel, in real seconds. They last for the whole run, as the room that is shown does.
  static inline double lastTimeChat[] = {-INTERVAL_CHAT_WORLD, -INTERVAL_CHAT_GUILD, -INTERVAL_CHAT_RECRUITMENT};
  static inline ChatChannel curChannel = ChatChannel::WORLD;

  Ref<Toggle> tabWorld, tabGuild, tabRecruitment;
  Ref<LongList> scroller;
  Ref<Text> txLoading;
  Ref<Object> noteEmpty, noteCards, groupSend, popupEmoji;
  Ref<InputField> input;
  Ref<Button> btSend, btRecruitment, btEmoji;
  Ref<Cells> emojis;
  std::vector<std::optional<ChatMessage>> rows;  // empty ones first, while the others don't fill the window
  std::optional<std::string> shownGuild;         // whose room has a tab, by its id; "": he is in none
  bool isAskingForGuild = false;

  void TellOfSlowServer() {
    constexpr float kUsual = 1, kTooLong = 10;  // seconds until its first answer
    txLoading->object.Hide();
    txLoading->text = Localize("Loading ...");
    AfterReal(kUsual, [this] { txLoading->object.SetShown(rows.empty()); });
    AfterReal(kTooLong,
              [this] { txLoading->text = Localize("Unable to connect. Please check your network connection."); });
  }

  // ---- rooms
  Toggle& TabOf(ChatChannel channel) const {
    if (channel == ChatChannel::WORLD) return *tabWorld;
    return channel == ChatChannel::GUILD ? *tabGuild : *tabRecruitment;
  }

  void ListenTo(ChatChannel channel) {
    ChatManager::Instance()->ListenerNewMessage(channel, [self = Ref(*this), channel] {
      if (self && channel == curChannel) self->ReloadScrollerData();
    });
  }

  static bool IsGuildTold() { return PlayerGuild::Get() || ThisRun<GuildOfRun>().isGettingUserGuild; }

  // One may have let him in meanwhile, or his own have kicked him. Again and again while the server can't tell, as when
  // he has only just logged in.
  void AskForGuild() {
    constexpr float kBetween = 5;                       // seconds
    if (std::exchange(isAskingForGuild, true)) return;  // since before he closed it and came back
    DBService::Instance()->dbGuild.GetUserGuild([self = Ref(*this)](bool isSuccess) {
      if (!self) return;
      self->isAskingForGuild = false;
      if (!isSuccess && self->object.Shown()) self->AfterReal(kBetween, [self] { self->AskForGuild(); });
    });
  }

  void CheckTabs() {
    shownGuild = PlayerGuild::GetId();
    tabGuild->object.SetShown(PlayerGuild::Get());
    tabRecruitment->object.Show();
    ListenTo(ChatChannel::GUILD);
    ListenTo(ChatChannel::RECRUITMENT);
    if (curChannel == ChatChannel::GUILD && !PlayerGuild::Get()) SwitchTo(ChatChannel::WORLD);
    ShowControls();
  }

  void SwitchTo(ChatChannel channel) {
    curChannel = channel;
    ReloadScrollerData();
    ShowControls();
  }

  void ShowControls() {
    const bool isCards = curChannel == ChatChannel::RECRUITMENT, isLeader = PlayerGuild::IsLocalPlayerLeader();
    for (const ChatChannel channel : kChannels) TabOf(channel).Set(channel == curChannel);
    groupSend->SetShown(!isCards);
    btRecruitment->object.SetShown(isCards && isLeader);
    noteCards->SetShown(isCards && !isLeader);
    if (isCards) popupEmoji->Hide();
  }

  // ---- the list
  void FillRows() {
    std::vector<ChatMessage> picked = ChatManager::MessagesOf(curChannel);
    if (curChannel == ChatChannel::RECRUITMENT)
      std::erase_if(picked,
                    [](const auto& one) { return !one.guildRecruitment || one.guildRecruitment->guildId.empty(); });
    std::ranges::stable_sort(picked, std::greater(), &ChatMessage::time);
    picked.resize(std::min(picked.size(), std::size_t(ChatManager::WindowOf(curChannel))));
    const auto inWindow = std::size_t(scroller->object.Get<Scroll>().size.y / scroller->rowHeight);
    rows.assign(inWindow - std::min(inWindow, picked.size()), std::nullopt);
    rows.insert(rows.end(), picked.rbegin(), picked.rend());
    txLoading->object.Hide();
    noteEmpty->SetShown(picked.empty());
    scroller->SetCount(rows.size());
  }

  void ReloadScrollerData() {
    FillRows();
    scroller->JumpToEnd();
  }

  void LoadRow(ElementChat& row, int index) {
    const std::optional<ChatMessage>& message = rows.at(std::size_t(index));
    row.SetData(message ? &*message : nullptr, curChannel);
    row.loaderOtherChat->translated = [self = Ref(*this)] {
      if (self && self->object.Shown()) self->FillRows();
    };
  }

  // ---- writing
  static bool MaySend() {
    const double left = lastTimeChat[int(curChannel)] + kIntervals[int(curChannel)] - Time::real;
    if (left > 0)
      UIManager::Instance()->ShowToastMessage(Localize("Please wait {0} seconds for next message", int(left)), false);
    return left <= 0;
  }

  DoneCallback AfterSending(const std::string& text) {
    return [self = Ref(*this), channel = curChannel, text](bool isKept) {
      if (!isKept) {
        UIManager::Instance()->ShowToastMessage("Your message could not be sent.");
        if (self && channel == ChatChannel::GUILD) self->AskForGuild();  // it may be his no more
        return;
      }
      lastTimeChat[int(channel)] = Time::real;
      if (self && self->input->Value() == text) self->input->SetValue("");  // unless he has typed on meanwhile
    };
  }

  void ClickBtSend() {
    const std::string text = input->Value();
    popupEmoji->Hide();
    if (ShowsNothing(text) || !MaySend()) return;
    if (curChannel == ChatChannel::GUILD) ChatManager::Instance()->SendChatGuild(text, AfterSending(text));
    if (curChannel == ChatChannel::WORLD) ChatManager::Instance()->SendChatWorld(text, AfterSending(text));
  }

  void ClickBtRecruitment() {
    if (MaySend()) ChatManager::Instance()->SendGuildRecruitment(AfterSending(""));
  }

  void ClickEmoji(int index) {
    std::string text = input->Value();
    const std::string shown = ChatRichText(text);
    if (!shown.empty() && shown.back() >= '0' && shown.back() <= '9') text += ' ';  // or it would read as a time
    text += Format(ChatMessage::FORMAT_EMOJI, index);
    if (CountCharacters(text) <= input->limit) input->SetValue(text);
  }
};
COMPONENT(LChat)

bool IsChatOpen() {
  return HasReached(CampaignUtils::STAGE_UNLOCK_CHAT) && MasterInfo::IsFetchedData() && RemoteConfig::isFetchedData &&
         GameConfig::Instance()->isEnableChat && Service<PlayerAccount>().IsLoggedIn();
}
const Feature kChat(UIKey::CHAT, {.isActive = IsChatOpen, .open = OpenChat});
}  // namespace

void OpenChat() { OpenUI(UIKey::CHAT, {.isPoolingWhenClose = true}); }
void OpenGuildChat() {
  LChat::ShowNext(ChatChannel::GUILD);
  OpenChat();
}
