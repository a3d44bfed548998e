// The made-up players in the chat: a line every hour or two, and their guilds' cards.
#include "chat_rooms.h"
#include "data/profile/vip_data.h"
#include "made_up_deeds.h"
#include "made_up_players.h"

namespace {
ChatMessage MessageBy(const MadeUpPlayer& player, DateTime time) {
  return {.time = time.UnixMilliseconds(),
          .senderId = player.id,
          .senderName = player.name,
          .level = player.level,
          .vip = VipUtils::GetVipByPoint(player.vipPoints),
          .avatarId = player.avatarId};
}

template <class T>
const T& InTurn(const std::vector<T>& all, std::int64_t number) {
  return all.at(std::size_t(number) % all.size());
}

struct ChatLine {
  std::string text, askedBy;  // a player's id, if it is an answer
};
// None: it would answer a question that isn't the last thing that was said there.
std::optional<ChatLine> LineInTurn(ServerCall& call, std::int64_t room, const std::vector<std::string>& lines,
                                   std::int64_t number) {
  constexpr std::string_view kAnswer = "> ";
  const std::string& line = InTurn(lines, number);
  if (!line.starts_with(kAnswer)) return ChatLine{line};
  const auto last =
      call.db.One<std::string>("SELECT text FROM messages WHERE room = ?1 ORDER BY number DESC LIMIT 1", room);
  if (!last) return std::nullopt;
  const auto question = FromText<ChatMessage>(*last);
  if (question.content != InTurn(lines, number - 1)) return std::nullopt;
  return ChatLine{line.substr(kAnswer.size()), question.senderId};
}

void TalkInWorld(ServerCall& call, const MadeUpRhythm::Beat& beat) {
  const auto& everybody = MadeUpPlayer::All();
  const std::optional<ChatLine> line = LineInTurn(call, kWorldRoom, MadeUpTable::Get().worldLines, beat.number);
  if (!line) return;
  ChatMessage message =
      MessageBy(InTurn(everybody, ChanceOfText("world", beat.number).Index(int(everybody.size()))), beat.time);
  message.content = line->text;
  AddMessage(call.db, kWorldRoom, message);
}

void PostCard(ServerCall& call, const MadeUpRhythm::Beat& beat) {
  FoundFirstGuilds(call);
  const auto number = call.db.One<std::int64_t>("SELECT number FROM guilds WHERE name = ?1",
                                                InTurn(MadeUpTable::Get().guilds, beat.number).name);
  if (!number) return;
  const ServerGuild guild(call.db, *number);
  const MadeUpPlayer* leader = MadeUpPlayer::Find(guild.LeaderId());
  if (!leader || guild.IsFull()) return;
  ChatMessage message = MessageBy(*leader, beat.time);
  message.guildRecruitment = GuildRecruitmentData::Of(guild.Head());
  AddMessage(call.db, kRecruitmentRoom, message);
}

// Who is said to have been away for days is silent.
bool IsAbout(const MadeUpPlayer& player, DateTime time) {
  return player.Profile(time).lastDayLogin >= time.StartOfDay().AddDays(-1);
}

void TalkInGuild(ServerCall& call, std::int64_t guild, const MadeUpRhythm::Beat& beat) {
  const std::optional<ChatLine> line = LineInTurn(call, guild, MadeUpTable::Get().guildLines, beat.number);
  if (!line) return;
  std::vector<const MadeUpPlayer*> present;
  for (const std::string& id :
       call.db.All<std::string>("SELECT playerId FROM members WHERE guild = ?1 AND joined <= ?2", guild, beat.time))
    if (const MadeUpPlayer* player = MadeUpPlayer::Find(id);
        player && id != line->askedBy && IsAbout(*player, beat.time))
      present.push_back(player);
  if (present.empty()) return;
  ChatMessage message =
      MessageBy(*InTurn(present, ChanceOfText("guild", beat.number).Index(int(present.size()))), beat.time);
  message.content = line->text;
  AddMessage(call.db, guild, message);
}
}  // namespace

void CatchUpWithRoom(ServerCall& call, std::int64_t room) {
  const auto due = [&](const std::string& owner, int minutes, int most) {
    const MadeUpRhythm talk{owner, "chat", DateTime(2021, 1, 1), TimeSpan::OfMinutes(minutes), most, true};
    return talk.TakeDue(call.db, call.now);
  };
  if (room == kWorldRoom)
    for (const auto& beat : due("world", 83, 10)) TalkInWorld(call, beat);
  else if (room == kRecruitmentRoom)
    for (const auto& beat : due("recruitment", 191, 6)) PostCard(call, beat);
  else
    for (const auto& beat : due(ServerGuild(call.db, room).Id(), 149, 5)) TalkInGuild(call, room, beat);
}
