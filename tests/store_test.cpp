#include "engine/platform/store.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>

#include "engine/base/log.h"

namespace fs = std::filesystem;

namespace {
class StoreTest : public testing::Test {
protected:
  StoreTest() {
    std::string name = (fs::temp_directory_path() / "store_test_XXXXXX").string();
    folder = mkdtemp(name.data());
    SetLogListener([this](LogKind kind, const std::string&) { errors += kind == LogKind::ERROR; });
  }
  ~StoreTest() override {
    SetLogListener(nullptr);
    fs::remove_all(folder);
  }

  fs::path folder;
  int errors = 0;
};

constexpr int kRecords = 17;
std::string RecordKey(int record) { return "data_user_" + std::to_string(record); }

// All records of one save begin with its number; the longest has 100 KB, as in the game.
void SaveRecords(Store& store, int number) {
  const SaveTogether all(store);
  for (int i = 0; i < kRecords; ++i)
    store.Set(RecordKey(i), std::to_string(number) + std::string(std::size_t(5000 + i * 95'000 / 16), 'x'));
}
// The number of the save that all records come from, or -1 when they are of different ones
int SavedNumber(const StoreValues& store) {
  const int number = std::atoi(store.Text(RecordKey(0)).c_str());
  for (int i = 1; i < kRecords; ++i)
    if (std::atoi(store.Text(RecordKey(i)).c_str()) != number) return -1;
  return number;
}

// Runs a step in a process of its own; its exit status is the answer.
template <class Step>
pid_t StartProcess(Step step) {
  const pid_t child = fork();
  if (child == 0) _exit(step());
  return child;
}
int ExitStatus(pid_t child) {
  int status = 0;
  waitpid(child, &status, 0);
  return WIFEXITED(status) ? WEXITSTATUS(status) : -WTERMSIG(status);
}

TEST_F(StoreTest, ValuesOutliveTheProgram) {
  const std::string text = std::string("\xE0\xB8\x81 \"quoted\" '; DROP TABLE entries; --") + '\0' + "end";
  {
    Store store(folder);
    store.Set("level", 1);
    store.Set("level", 7);
    store.Set("volume", 0.1f);
    store.Set("data_b", text);
    store.Set("data_a", "");
    store.Set("gone", 1);
    store.Delete("gone");
    EXPECT_EQ(ReadStore(folder).Int("level"), 7);  // another process sees it at once
  }
  Store store(folder);
  EXPECT_EQ(store.Int("level"), 7);
  EXPECT_EQ(store.Float("level"), 7);
  EXPECT_EQ(store.Float("volume"), 0.1f);
  EXPECT_EQ(store.Text("data_b"), text);
  EXPECT_EQ(store.Text("level", "none"), "none");
  EXPECT_EQ(store.Int("gone", -1), -1);
  EXPECT_TRUE(store.Has("data_a"));
  EXPECT_EQ(store.Keys("data_"), (std::vector<std::string>{"data_a", "data_b"}));

  store.DeleteAll();
  EXPECT_TRUE(ReadStore(folder).Keys().empty());
  EXPECT_EQ(errors, 0);
}

TEST_F(StoreTest, AKillLosesNothingThatWasSaved) {
  int lastSaved = 0;
  for (int round = 0; round < 5; ++round) {
    int saved[2];
    ASSERT_EQ(pipe(saved), 0);
    const pid_t game = StartProcess([&] {
      Store store(folder);
      for (int number = lastSaved + 1;; ++number) {
        SaveRecords(store, number);
        if (write(saved[1], &number, sizeof number) < 0) return 1;
      }
    });
    close(saved[1]);
    ASSERT_GT(read(saved[0], &lastSaved, sizeof lastSaved), 0);
    usleep(useconds_t(round * 4000));
    kill(game, SIGKILL);
    EXPECT_EQ(ExitStatus(game), -SIGKILL);
    while (read(saved[0], &lastSaved, sizeof lastSaved) > 0) {
    }
    close(saved[0]);

    // The save that was cut off is there as a whole or not at all.
    const int seenByOthers = SavedNumber(ReadStore(folder));
    const int found = SavedNumber(Store(folder));
    EXPECT_TRUE(found == lastSaved || found == lastSaved + 1) << found << " instead of " << lastSaved;
    EXPECT_EQ(seenByOthers, found);
    lastSaved = found;
  }
  EXPECT_EQ(errors, 0);
}

TEST_F(StoreTest, AReadOnlyFolderIsReadAndTheGameGoesOn) {
  SaveRecords(*std::make_unique<Store>(folder), 5);
  fs::permissions(folder, fs::perms(0555));
  std::error_code ignored;  // the tests' own folder is private, the process below is a stranger to it
  fs::permissions(folder.parent_path(), fs::perms::group_exec | fs::perms::others_exec, fs::perm_options::add, ignored);
  const pid_t game = StartProcess([&] {
    if (getuid() == 0 && setuid(65534) != 0) return 1;  // root may write everywhere
    Store store(folder);
    if (SavedNumber(store) != 5) return 2;
    SaveRecords(store, 6);
    if (SavedNumber(store) != 6 || store.IsSaved() || errors == 0) return 3;
    return 0;
  });
  EXPECT_EQ(ExitStatus(game), 0);
  fs::permissions(folder, fs::perms(0755));
  EXPECT_EQ(SavedNumber(Store(folder)), 5);
}

TEST_F(StoreTest, AFullDiskKeepsTheLastSaveAndLaterOnesTryAgain) {
  Store store(folder);
  SaveRecords(store, 1);

  rlimit before{};
  getrlimit(RLIMIT_FSIZE, &before);
  const auto oldHandler = std::signal(SIGXFSZ, SIG_IGN);
  const rlimit full{fs::file_size(folder / "player.db-wal"), before.rlim_max};
  setrlimit(RLIMIT_FSIZE, &full);
  for (int number = 2; number < 8; ++number) SaveRecords(store, number);
  setrlimit(RLIMIT_FSIZE, &before);
  std::signal(SIGXFSZ, oldHandler);

  EXPECT_FALSE(store.IsSaved());
  EXPECT_EQ(SavedNumber(store), 7);
  EXPECT_EQ(errors, 1);
  const int onDisk = SavedNumber(ReadStore(folder));
  EXPECT_TRUE(onDisk >= 1 && onDisk < 7) << onDisk;
  store.Flush();
  EXPECT_TRUE(store.IsSaved());
  EXPECT_EQ(SavedNumber(ReadStore(folder)), 7);
}

// What a kill leaves on a phone that has no room for another byte.
TEST_F(StoreTest, AKilledGameStartsAgainOnAFullDisk) {
  const pid_t killed = StartProcess([&] {
    Store store(folder);
    SaveRecords(store, 1);
    return kill(getpid(), SIGKILL);
  });
  EXPECT_EQ(ExitStatus(killed), -SIGKILL);
  const fs::path unfinished = folder / "player.backup.db.new";
  std::ofstream(unfinished) << "half";

  const pid_t next = StartProcess([&] {
    std::signal(SIGXFSZ, SIG_IGN);
    const rlimit full{0, RLIM_INFINITY};
    setrlimit(RLIMIT_FSIZE, &full);
    const Store store(folder);
    return SavedNumber(store) == 1 && !store.IsUnreadable() && !fs::exists(unfinished) ? 0 : 1;
  });
  EXPECT_EQ(ExitStatus(next), 0);
  Store store(folder);
  SaveRecords(store, 2);
  EXPECT_TRUE(store.IsSaved());
}

TEST_F(StoreTest, ADamagedFileIsKeptAndItsValuesCarriedOver) {
  const auto overwrite = [](std::streamoff from, std::size_t length) {
    return [=](const fs::path& file) {
      std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(from) << std::string(length, '\x5A');
    };
  };
  const std::pair<const char*, std::function<void(const fs::path&)>> damages[] = {
      {"no header", overwrite(0, 100)},
      {"no table", overwrite(16384, 16384)},
      {"a hole in the middle", overwrite(20 * 16384, 5 * 16384)},
      {"cut off", [](const fs::path& file) { fs::resize_file(file, fs::file_size(file) / 2); }},
      {"emptied", [](const fs::path& file) { fs::resize_file(file, 0); }}};
  int damaged = 0;
  for (const auto& [name, damage] : damages) {
    SCOPED_TRACE(name);
    SaveRecords(*std::make_unique<Store>(folder), 10 + damaged);
    Store(folder).KeepBackup();
    damage(folder / "player.db");
    errors = 0;
    {
      Store store(folder);
      EXPECT_EQ(SavedNumber(store), 10 + damaged);
      EXPECT_GT(errors, 0);
      store.Set("after", damaged);
      EXPECT_TRUE(store.IsSaved());
    }
    ++damaged;
    EXPECT_TRUE(fs::exists(folder / ("player.damaged-" + std::to_string(damaged) + ".db")));
    errors = 0;
    EXPECT_EQ(Store(folder).Int("after"), damaged - 1);
    EXPECT_EQ(errors, 0);
  }
}

TEST_F(StoreTest, ReadsWhatADamagedFileStillHoldsWithoutABackup) {
  SaveRecords(*std::make_unique<Store>(folder), 3);
  fs::remove(folder / "player.backup.db");
  std::fstream(folder / "player.db", std::ios::in | std::ios::out | std::ios::binary).seekp(20 * 16384)
      << std::string(16384, '\x5A');
  const Store store(folder);
  EXPECT_GE(store.Keys("data_user_").size(), std::size_t(kRecords - 2));
}

TEST_F(StoreTest, AWrongByteAnywhereCostsAtMostItsOwnValue) {
  constexpr int kValues = 300;
  const std::string text(300, 'x');
  const fs::path file = folder / "player.db", kept = folder / "kept";
  {
    Store store(folder);
    const SaveTogether all(store);
    for (int i = 0; i < kValues; ++i) store.Set(std::to_string(i), text);
  }
  fs::copy_file(file, kept);
  constexpr std::uintmax_t kPage = 16384;  // the first one lists the tables: without it all comes from the backup
  for (std::uintmax_t place = kPage; place < fs::file_size(kept); place += 499) {
    fs::copy_file(kept, file, fs::copy_options::overwrite_existing);
    std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(std::streamoff(place)) << '#';
    const Store store(folder);
    int whole = 0;
    for (int i = 0; i < kValues; ++i) whole += store.Text(std::to_string(i)) == text;
    EXPECT_GE(whole, kValues - 1) << "byte " << place;
  }
}

TEST_F(StoreTest, SavesTwiceWhatAnOlderVersionHasSavedOnce) {
  SaveRecords(*std::make_unique<Store>(folder), 1);
  SqlDatabase(folder / "player.db", SqlUse::WRITE).Run("DROP TABLE copies");
  Store(folder).Set("gold", 5);
  const Store store(folder);
  EXPECT_EQ(SavedNumber(store), 1);
  for (int i = 0; i < kRecords; ++i) EXPECT_EQ(store.CopyOf(RecordKey(i)), store.Text(RecordKey(i)));
}

TEST_F(StoreTest, AFileThatWasDeletedUnderTheGameIsWrittenAnew) {
  Store store(folder);
  SaveRecords(store, 1);
  fs::remove_all(folder);
  EXPECT_FALSE(store.IsSaved());
  store.Set("gold", 5);
  EXPECT_TRUE(store.IsSaved());
  EXPECT_EQ(SavedNumber(ReadStore(folder)), 1);
  EXPECT_EQ(ReadStore(folder).Int("gold"), 5);
}

TEST_F(StoreTest, AFileThatCanNotBeOpenedBeginsNoNewGame) {
  fs::create_directory(folder / "player.db");
  EXPECT_THROW(OpenPlayerStore(folder), std::runtime_error);
  ClosePlayerStore();
}

TEST_F(StoreTest, ASecondGameLeavesTheStoreToTheFirst) {
  Store first(folder);
  first.Set("gold", 100);
  {
    Store second(folder);
    EXPECT_TRUE(second.IsTaken());
    second.Set("gold", 5);
    second.DeleteAll();
  }
  EXPECT_EQ(ReadStore(folder).Int("gold"), 100);
  first.Set("gold", 101);
  EXPECT_EQ(ReadStore(folder).Int("gold"), 101);
}
}  // namespace
