#include "server_store.h"

#include "engine/base/log.h"

namespace fs = std::filesystem;

namespace {
constexpr const char* kRemoteConfig = "remoteConfig";

template <class Thing>
bool IsSame(const Thing& one, const Thing& other) {
  return one == other;
}
// Rewards can't be compared, and there are few codes.
bool IsSame(const GiftcodeData& one, const GiftcodeData& other) { return ToText(one) == ToText(other); }
}  // namespace

// ---- rows
template <class Thing>
template <class Add>
void ServerRows<Thing>::Read(const SqlDatabase& database, Add add) {
  SqlStatement row(database, "SELECT place, id, text FROM things WHERE kind = ?1 ORDER BY rowid");
  row.Bind(1, kind);
  while (row.Step()) {
    const std::string place = row.Text(0), id = row.Text(1);
    Guarded("a row of the local server", [&] {
      const Thing thing = FromText<Thing>(row.Text(2), kind + " " + id, Reading::SAVE);
      rows[{place, id}] = {thing};
      add(place, id, thing);
    });
  }
}

template <class Thing>
void ServerRows<Thing>::Keep(const SqlDatabase& database, const std::string& place, const std::string& id,
                             const Thing& thing) {
  const auto [row, isNew] = rows.try_emplace({place, id});
  row->second.isKept = true;
  if (!isNew && IsSame(row->second.thing, thing)) return;
  const std::string text = ToText(thing);
  SqlStatement put(database,
                   "INSERT INTO things VALUES (?1, ?2, ?3, ?4) "
                   "ON CONFLICT (kind, place, id) DO UPDATE SET text = excluded.text");
  put.Bind(1, kind);
  put.Bind(2, place);
  put.Bind(3, id);
  put.Bind(4, text);
  put.Step();
  row->second.thing = thing;
}

template <class Thing>
void ServerRows<Thing>::RemoveOthers(const SqlDatabase& database) {
  for (auto row = rows.begin(); row != rows.end();) {
    if (std::exchange(row->second.isKept, false)) {
      ++row;
      continue;
    }
    SqlStatement remove(database, "DELETE FROM things WHERE kind = ?1 AND place = ?2 AND id = ?3");
    remove.Bind(1, kind);
    remove.Bind(2, row->first.first);
    remove.Bind(3, row->first.second);
    remove.Step();
    row = rows.erase(row);
  }
}

// ---- the file
ServerStore::ServerStore(fs::path file) : file(std::move(file)) {}

void ServerStore::Open() {
  std::error_code ignored;  // what can't be made can't be opened either, and that is told
  fs::create_directories(file.parent_path(), ignored);
  database.emplace(file, SqlUse::WRITE);
  // Requests are answered between two frames, which can't wait for the disk.
  database->Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL");
  database->Run(
      "CREATE TABLE IF NOT EXISTS things (kind TEXT, place TEXT, id TEXT, text TEXT, PRIMARY KEY (kind, place, id))");
}

ServerData ServerStore::Load() {
  if (file.empty()) return {};
  try {
    Open();
    return Read();
  } catch (const SqlError& error) {
    LogError("data of the local server: " + std::string(error.what()));
    database.reset();
    if (error.IsDamage()) Guarded("new data of the local server", [&] { PutAside(), Open(); });
  }
  return {};  // a file that is only out of reach may be whole: nothing is written over it
}

ServerData ServerStore::Read() {
  ServerData data;
  using Text = const std::string&;
  accounts.Read(*database, [&](Text, Text id, auto& account) { data.accounts[id] = account; });
  arenaPlayers.Read(*database, [&](Text place, Text id, auto& player) { data.arenas[place][id] = player; });
  bossPlayers.Read(*database, [&](Text place, Text id, auto& player) { data.bossRankings[place][id] = player; });
  guilds.Read(*database, [&](Text, Text, auto& guild) { data.guilds.push_back(guild); });
  giftcodes.Read(*database, [&](Text, Text, auto& code) { data.giftcodes.push_back(code); });
  settings.Read(*database, [&](Text, Text, auto& text) { data.remoteConfig = text; });
  return data;
}

void ServerStore::PutAside() {
  isKnown = false;
  for (const std::string part : {"-wal", "-shm", ""})  // a left-over -wal would be played into the new file
    if (fs::exists(file.string() + part)) fs::rename(file.string() + part, file.string() + ".damaged" + part);
}

void ServerStore::Save(const ServerData& data) {
  if (!database) return;
  try {
    database->Run("BEGIN");
    Write(data);
    database->Run("COMMIT");
    isKnown = true;
  } catch (const SqlError& error) {
    isKnown = false;
    LogError("The local server can't write " + file.string() + ": " + error.what());
    try {
      database->Run("ROLLBACK");
    } catch (const SqlError&) {  // after some failures it is done already
    }
  }
}

void ServerStore::Write(const ServerData& data) {
  const auto withAll = [&](auto step) {
    step(accounts), step(arenaPlayers), step(bossPlayers), step(guilds), step(giftcodes), step(settings);
  };
  if (!isKnown) {
    database->Run("DELETE FROM things");
    withAll([](auto& rows) { rows.Forget(); });
  }
  for (const auto& [id, account] : data.accounts) accounts.Keep(*database, "", id, account);
  for (const auto& [place, players] : data.arenas)
    for (const auto& [id, player] : players) arenaPlayers.Keep(*database, place, id, player);
  for (const auto& [place, players] : data.bossRankings)
    for (const auto& [id, player] : players) bossPlayers.Keep(*database, place, id, player);
  for (const ServerGuild& guild : data.guilds) guilds.Keep(*database, "", guild.id, guild);
  for (const GiftcodeData& code : data.giftcodes) giftcodes.Keep(*database, "", code.code, code);
  if (!data.remoteConfig.empty()) settings.Keep(*database, "", kRemoteConfig, data.remoteConfig);
  withAll([&](auto& rows) { rows.RemoveOthers(*database); });
}
