// Keeps the server's data in one SQLite file: a row for each thing (a player, his place in an arena, a guild ...),
// whose text is its JSON. It remembers what stands there, so nobody has to tell what a request changed.
#pragma once
#include <map>
#include <optional>

#include "engine/platform/sql.h"
#include "server_data.h"

// The rows of one kind. A thing is found by its place, such as an arena, and its id there.
template <class Thing>
class ServerRows {
public:
  explicit ServerRows(const char* kind) : kind(kind) {}
  template <class Add>
  void Read(const SqlDatabase& database, Add add);  // add(place, id, thing)
  void Keep(const SqlDatabase& database, const std::string& place, const std::string& id, const Thing& thing);
  void RemoveOthers(const SqlDatabase& database);  // all that was not kept since the last time
  void Forget() { rows.clear(); }

private:
  struct Row {
    Thing thing;
    bool isKept = false;
  };
  std::string kind;
  std::map<std::pair<std::string, std::string>, Row> rows;
};

class ServerStore {
public:
  explicit ServerStore(std::filesystem::path file);  // without a name nothing is kept
  ServerData Load();                                 // a damaged file is put aside
  void Save(const ServerData& data);                 // all that changed or nothing; what fails is tried again next time

private:
  void Open();
  ServerData Read();
  void PutAside();
  void Write(const ServerData& data);

  std::filesystem::path file;
  std::optional<SqlDatabase> database;
  bool isKnown = true;  // what stands in the file
  ServerRows<ServerAccount> accounts{"account"};
  ServerRows<ServerArenaPlayer> arenaPlayers{"arena"};
  ServerRows<PlayerWorldBossData> bossPlayers{"boss"};
  ServerRows<ServerGuild> guilds{"guild"};
  ServerRows<GiftcodeData> giftcodes{"giftcode"};
  ServerRows<std::string> settings{"setting"};
};
