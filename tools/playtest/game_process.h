// One start of the real program, steered over a socket.
#pragma once
#include <sys/types.h>

#include <filesystem>
#include <functional>

#include "engine/play/protocol.h"

struct GameCrashed : std::runtime_error {
  using runtime_error::runtime_error;
};

class GameProcess {
public:
  struct World {                                // around the game
    std::function<void(const PlayNews&)> hear;  // all that it says
    std::function<PlayReply(const PlayRequest&)> serve;
  };
  GameProcess(const std::filesystem::path& saveFolder, const std::filesystem::path& logFile, World world);
  ~GameProcess() { Kill(); }
  GameProcess(const GameProcess&) = delete;

  // Waits for the answer; the order's limit says how long. Throws a GameCrashed when the game is gone or hangs.
  PlayNews Do(const PlayOrder& order);
  void Close(double limit);  // as a player does; the store is closed when it returns
  void Kill();               // at once, wherever it stands

private:
  std::optional<PlayChannel> channel;
  pid_t process = 0;
  World world;
  std::filesystem::path logFile;
  std::optional<PlayNews> Hear();  // waits for what it says next; nothing when it is gone or late
  std::string HowItEnded();
  int WaitForEnd();
};
