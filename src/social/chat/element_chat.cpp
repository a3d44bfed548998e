#include "social/chat/element_chat.h"

#include "core/localize_manager.h"
#include "core/player_names.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "data/campaign/campaign_utils.h"
#include "data/user_data.h"
#include "social/chat/chat_text.h"
#include "social/guild/guild_for_apply.h"
#include "startup/machine_translation.h"
#include "startup/net/arena_exchanges.h"
#include "startup/net/behind_wait.h"
#include "startup/net/db_service.h"
#include "startup/net/player_guild.h"
#include "views/profile_screen.h"

COMPONENT(ChatInfoLoader)
COMPONENT(ElementChat)

namespace {
constexpr double INTERVAL_TRANSLATE = 10;
constexpr float kTextWidth = 436, kCardWidth = 506;  // a card has no button beside it
double lastTimeTranslate = 0;                        // real seconds

std::string ChatTime(std::int64_t unixMilliseconds) {
  const DateParts time = DateTime::FromUnixMilliseconds(unixMilliseconds).Parts();
  return Format("{0:00}:{1:00} {2:00}/{3:00}", time.hour, time.minute, time.day, time.month);
}

std::string CardText(const GuildRecruitmentData& card) {
  return Format("[{0}]\n[{1} - <color=yellow>{2}</color>] - <i>{3}</i>", Localize("Guild Recruitment"),
                Localize("Lv.{0}", card.guildLevel), InSentence(WithoutTags(card.guildName)), Localize("Tap to check"));
}
}  // namespace

void ElementChat::SetData(const ChatMessage* message, ChatChannel channel) {
  const bool isMine = message && !message->senderId.empty() && PlayerGuild::IsLocalPlayer(message->senderId);
  loaderMyChat->object.SetShown(isMine);
  loaderOtherChat->object.SetShown(message && !isMine);
  if (message) (isMine ? loaderMyChat : loaderOtherChat)->Load(*message, channel, !isMine);
}

void ChatInfoLoader::OnCreate() {
  avatar->object.Get<Button>().clicked.Connect(*this, [this] { ClickAvatar(); });
  btContent->clicked.Connect(*this, [this] { ClickBtContent(); });
  btTranslate->clicked.Connect(*this, [this] { ClickBtTranslate(); });
}

void ChatInfoLoader::Load(const ChatMessage& message, ChatChannel channel, bool isTranslateOn) {
  data = message;
  curChannel = channel;
  const bool isCard = channel == ChatChannel::RECRUITMENT;
  avatar->SetInfo({.playerId = data.senderId, .avatarId = data.avatarId, .frameId = data.frameId});
  vip->LoadVip(isCard ? 0 : data.vip);
  txName->text = data.senderName;
  txTime->text = ChatTime(data.time);

  const GuildInfo* guild = PlayerGuild::Get();
  icLeader->SetShown(channel == ChatChannel::GUILD && guild && guild->leaderId == data.senderId);
  PlaceBesideName();

  txContent->wrap = isCard ? kCardWidth : kTextWidth;
  btTranslate->object.SetShown(isTranslateOn && !data.isTranslated && !isCard);
  ShowContent();
}

// His VIP level, and the leader's crown.
void ChatInfoLoader::PlaceBesideName() {
  constexpr float kGap = 8;
  const float direction = txName->align == TextAlign::LEFT ? 1 : -1;
  float past = txName->Size().x;
  for (Object* sign : {&vip->object, &*icLeader}) {
    if (!sign->Shown()) continue;
    const float width = sign->Get<Image>().Size().x;
    sign->position.x = txName->object.position.x + direction * (past + kGap + width / 2);
    past += kGap + width;
  }
}

// All rows have one height, so a long text gets smaller letters. One that still has no room ends in "…", and a tap
// tells all of it.
void ChatInfoLoader::ShowContent() {
  constexpr float kLargest = 24, kSmallest = 22, kMostHeight = 88;
  const auto fits = [this](const std::string& text) {
    txContent->text = text;
    return txContent->Size().y <= kMostHeight;
  };
  const bool isCard = curChannel == ChatChannel::RECRUITMENT;
  const std::string richText = isCard ? CardText(data.guildRecruitment.value()) : ChatRichText(data.content);
  fonts = FontsVersion();
  txContent->size = kLargest;
  while (!fits(richText) && txContent->size > kSmallest) txContent->size -= 2;
  const bool isTooLong = !isCard && !fits(richText);
  if (isTooLong) {
    const auto beginning = [this](int letters) { return ChatRichText(data.content, letters) + "…"; };
    int letters = 0;
    for (int step = 128; step > 0; step /= 2)
      if (fits(beginning(letters + step))) letters += step;
    txContent->text = beginning(letters);
  }
  btContent->object.Get<Image>().catchesTaps = isCard || isTooLong;
  btContent->object.Get<Image>().size = txContent->Size() + Vec2{20, 10};
  btContent->object.position = txContent->object.position + txContent->Middle();
}

// On a page the letters of other scripts come once a text has them, and take more room than what stood there.
void ChatInfoLoader::OnFrame() {
  if (fonts == FontsVersion()) return;
  PlaceBesideName();
  ShowContent();
}

void ChatInfoLoader::ClickBtTranslate() {
  MachineTranslation& translation = *MachineTranslation::Instance();
  if (translation.IsTranslating()) return;
  if (const double left = lastTimeTranslate + INTERVAL_TRANSLATE - Time::real; left > 0)
    return UIManager::Instance()->ShowToastMessage(Localize("Please wait {0} seconds", int(std::nearbyint(left))),
                                                   false);
  lastTimeTranslate = Time::real;
  btTranslate->object.Hide();
  // By the time it is there this bubble may show another message.
  translation.Translate(data.content, [done = translated, asked = data, channel = curChannel](const std::string& text) {
    if (text.empty()) return;
    for (ChatMessage& message : ChatManager::MessagesOf(channel)) {
      if (message.time != asked.time || message.senderId != asked.senderId || message.content != asked.content)
        continue;
      message.content = text;
      message.isTranslated = true;
    }
    done();
  });
}

void ChatInfoLoader::ClickAvatar() {
  if (curChannel == ChatChannel::RECRUITMENT || !HasReached(CampaignUtils::STAGE_UNLOCK_MODE_ARENA)) return;
  AskForProfile(data.senderId, *object.FindAbove<BaseUI>());
}

void ChatInfoLoader::ClickBtContent() {
  if (curChannel != ChatChannel::RECRUITMENT) return UIManager::Instance()->ShowTooltips(ChatRichText(data.content));
  const std::string& guildId = data.guildRecruitment.value().guildId;
  if (PlayerGuild::Get() && PlayerGuild::Get()->id == guildId) return;
  DBService::Instance()->dbGuild.SearchGuildById(
      guildId, BehindWait(WhileOpen(*object.FindAbove<BaseUI>(), [](bool, const std::optional<GuildInfo>& guild) {
        if (!guild) return;
        OpenUI<PopupGuildForApply>(UIKey::GUILD_APPLY,
                                   [guild](PopupGuildForApply& popup) { popup.Open(*guild, true); });
      })));
}
