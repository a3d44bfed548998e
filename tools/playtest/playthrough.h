// One script being played. It keeps what outlives the game's process: the store, the clocks, the log.
#pragma once
#include <chrono>
#include <map>

#include "engine/platform/store_file.h"
#include "game_process.h"
#include "script.h"

struct Unmet : std::runtime_error {  // the game did not do what the script expects
  Unmet(const std::string& expected, const std::string& saw)
      : std::runtime_error("expected " + expected + ", saw " + saw) {}
};

class Playthrough {
public:
  Playthrough();
  ~Playthrough();
  Playthrough(const Playthrough&) = delete;
  bool Play(const std::filesystem::path& file);  // prints why when it fails

  // ---- the game
  void Start();  // at its first scene
  void Close();
  void Kill();
  bool HasStarted() const { return game != nullptr; }
  PlayNews Ask(PlayOrder order);                              // the answer may be a failure
  PlayNews Do(PlayOrder order, const std::string& expected);  // a failure is an Unmet

  // ---- what the script has set
  int seed = 1;
  Vec2 screen{720, 1280};
  double timeLimit = 30;  // real seconds for the whole script
  StoreMap saves;         // for the store, at the start
  std::vector<std::string> allowedErrors;
  std::filesystem::path scriptFolder;  // of the current line

  void SetDeviceClock(DateTime date);
  DateTime deviceClock, serverClock;

  // ---- what has happened
  std::vector<std::string> log;
  std::map<std::string, std::string> notes;
  StoreMap Stored() const;

private:
  std::filesystem::path folder;
  std::unique_ptr<GameProcess> game;
  std::chrono::steady_clock::time_point began = std::chrono::steady_clock::now();
  std::string unexpectedError;
  double played = 0;

  double TimeLeft() const;
  double TimeTaken() const;
  void Hear(const PlayNews& news);
  void Run(const ScriptLine& line);
  void PrintScreen();
};
