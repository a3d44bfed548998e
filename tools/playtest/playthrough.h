// One script being played. It keeps what outlives the game's process: the store, the clocks, the server, the log.
#pragma once
#include <chrono>
#include <map>

#include "engine/platform/store_file.h"
#include "game_process.h"
#include "script.h"
#include "stand_in_server.h"

struct Unmet : std::runtime_error {  // the game did not do what the script expects
  Unmet(const std::string& expected, const std::string& saw)
      : std::runtime_error("expected " + expected + ", saw " + saw) {}
};

// Where a picture of this name goes: in one folder for all scripts, build/pictures.
std::filesystem::path PictureFile(const std::filesystem::path& name);

class Playthrough {
public:
  Playthrough();
  ~Playthrough();
  Playthrough(const Playthrough&) = delete;
  bool Play(const std::filesystem::path& file);  // prints why when it fails

  // ---- the game
  void Start(const std::string& scene = "");  // at its first scene, or at this one
  void Close();
  void Kill();
  void TurnTo(const std::string& phone);  // its name is its player's; the other games stand still
  bool HasStarted() const { return game != nullptr; }
  PlayNews Ask(PlayOrder order);                              // the answer may be a failure
  PlayNews Do(PlayOrder order, const std::string& expected);  // a failure is an Unmet

  // ---- what the script has set
  int seed = 1;
  Vec2 screen{720, 1280};
  StoreMap saves;         // for the store, at the start
  std::string recording;  // the file that gets what the next game sounds like
  std::vector<std::string> allowedErrors;
  std::string TextOrFile(const std::string& text) const;  // "@body.json" is what stands in that file beside the script

  void SetTimeLimit(double seconds);  // real ones, from now on
  StandInServer server;
  void SetDeviceClock(DateTime date);
  void SetService(const std::string& name, const std::string& answer);
  DateTime deviceClock, serverClock;

  // ---- what has happened
  std::vector<std::string> log;
  std::map<std::string, std::string> notes;
  StoreMap Stored() const;
  void CheckLog() const;  // an error in it is an Unmet

private:
  std::filesystem::path phones, folder;  // of all phones' saves, and of this one's
  std::filesystem::path scriptFolder;    // that of the current line
  std::unique_ptr<GameProcess> game;
  std::map<std::filesystem::path, std::unique_ptr<GameProcess>> otherGames;  // by their folders
  std::chrono::steady_clock::time_point limitBegan;
  double timeLimit = 0, secondsGiven = 0;  // a busy machine gets more
  std::string unexpectedError;
  std::map<std::string, std::string> services;  // what they answer, also after a restart
  double played = 0;

  double TimeLeft() const;
  [[noreturn]] void FailLate() const;
  void Hear(const PlayNews& news);
  void Run(const ScriptLine& line);
  void ShowScreen(const std::filesystem::path& script);
};
