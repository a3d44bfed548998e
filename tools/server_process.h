// The program game_server, running for as long as this lives: for tests and measurements over a real socket.
#pragma once
#include <filesystem>
#include <string>

class ServerProcess {
public:
  explicit ServerProcess(const std::filesystem::path& file, int port = 0);  // waits until it listens, or has ended
  ServerProcess(const ServerProcess&) = delete;
  ~ServerProcess();  // kills it at once

  int Id() const { return id; }
  double MostMegabytes() const;  // of memory, so far
  double Milliseconds() const;   // on the processor, so far

  std::string firstLine;  // that it has printed
  std::string address;    // "http://127.0.0.1:41234"; none when it doesn't listen

private:
  int id = 0;
};
