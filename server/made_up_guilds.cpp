// The made-up players in guilds: their own, and those of players.
#include <algorithm>

#include "accounts.h"
#include "data/modes/guild_database.h"
#include "made_up_deeds.h"
#include "made_up_players.h"

namespace {
const TimeSpan kAnswerTime = TimeSpan::OfMinutes(1);

GuildLog Joined(const std::string& name, DateTime time) { return {time, name, int(GuildLogAction::Join)}; }

const MadeUpPlayer* SomeoneWithoutGuild(ServerDatabase& db, Random random) {
  constexpr int kTries = 20;
  for (int i = 0; i < kTries; ++i) {
    const MadeUpPlayer& player = MadeUpPlayer::All()[std::size_t(random.Index(int(MadeUpPlayer::All().size())))];
    if (!ServerGuild::Of(db, player.id) && !db.Has("SELECT 1 FROM applications WHERE playerId = ?1", player.id))
      return &player;
  }
  return nullptr;
}

// Three come to a new guild, later one every few hours, while it has room to spare for players.
void SendApplicants(const ServerGuild& guild, DateTime now) {
  constexpr int kMostWaiting = 3, kMostFilled = 24;
  const GuildInfo head = guild.Head();
  if (MadeUpPlayer::Find(head.leaderId)) return;
  const MadeUpRhythm applicants{head.id, "applicants", head.createdAt + kAnswerTime, TimeSpan::OfMinutes(317), 4};
  for (const auto& [number, time] : applicants.TakeDue(guild.db, now)) {
    for (int count = number == 0 ? kMostWaiting : 1; count > 0; --count) {
      if (guild.ApplicantIds().size() >= kMostWaiting || guild.MemberIds().size() >= kMostFilled) return;
      const MadeUpPlayer* player = SomeoneWithoutGuild(guild.db, ChanceOfText(head.id, number * kMostWaiting + count));
      if (!player) return;
      if (head.isAutoAccept) {
        guild.Join(player->id, time);
        guild.AddToLog({Joined(player->name, time)});
      } else {
        guild.Apply(player->id, time);
      }
    }
  }
}

// At his visit each checks in and fights the boss. Nobody can see what lies before yesterday.
void LetMembersVisit(const ServerGuild& guild, DateTime now) {
  const MadeUpTable& table = MadeUpTable::Get();
  const auto members = guild.db.All<std::tuple<std::string, DateTime>>(
      "SELECT playerId, joined FROM members WHERE guild = ?1", guild.number);
  std::vector<GuildLog> log;
  for (const DateTime day : {now.AddDays(-1), now}) {
    for (const auto& [id, joined] : members) {
      const MadeUpPlayer* player = MadeUpPlayer::Find(id);
      const std::optional<DateTime> visit = player ? player->VisitOn(day) : std::nullopt;
      if (!visit || joined.StartOfDay() > day) continue;
      const DateTime time = std::max(*visit, joined + kAnswerTime);  // who is new shows up at once
      if (time > now || !guild.CheckIn(id, time)) continue;          // not yet, or done already
      Random random = player->ChanceOf("orbs", time.UnixMilliseconds());
      const int orbs = random.Whole(table.orbs.at(0), table.orbs.at(1));
      guild.AddOrbs(orbs, time);
      guild.AddExp(GuildDatabase::EXP_CHECK_IN + orbs);
      log.push_back({time, player->name, int(GuildLogAction::DealDamageGuildBoss),
                     int(float(orbs * table.damageOfOrb) * random.Range(0.8f, 1.2f))});
    }
  }
  guild.AddToLog(std::move(log));
}
}  // namespace

void FoundFirstGuilds(ServerCall& call) {
  constexpr int kLogos = 12;
  if (call.db.Has("SELECT 1 FROM guilds LIMIT 1")) return;
  Random random = ChanceOfText("guilds");
  std::vector<std::string> ids;
  for (const MadeUpPlayer& player : MadeUpPlayer::All()) ids.push_back(player.id);
  random.Shuffle(ids);
  std::size_t taken = 0;
  int count = 0;
  for (const MadeUpGuild& made : MadeUpTable::Get().guilds) {
    const DateTime founded = call.now.AddDays(-200 + count);
    const ServerGuild guild = ServerGuild::Found(call.db, {.createdAt = founded,
                                                           .name = made.name,
                                                           .logoId = count++ % kLogos,
                                                           .leaderId = ids.at(taken++),
                                                           .isAutoAccept = made.isAutoAccept,
                                                           .description = made.description,
                                                           .notice = made.notice,
                                                           .exp = made.exp});
    for (int member = 1; member < made.members; ++member) guild.Join(ids.at(taken++), founded);
  }
}

void CatchUpWithApplications(ServerCall& call) {
  for (const auto& [number, time] : call.db.All<std::tuple<std::int64_t, DateTime>>(
           "SELECT guild, time FROM applications WHERE playerId = ?1 AND time <= ?2 ORDER BY time", call.player,
           call.now - kAnswerTime)) {
    const ServerGuild guild(call.db, number);
    if (!MadeUpPlayer::Find(guild.LeaderId()) || guild.IsFull()) continue;
    guild.Join(call.player, time + kAnswerTime);
    return guild.AddToLog({Joined(ProfileOf(call.db, call.player, call.now).userName, time + kAnswerTime)});
  }
}

void CatchUpWithGuild(const ServerGuild& guild, DateTime now) {
  SendApplicants(guild, now);
  LetMembersVisit(guild, now);
}
