// Answers what the game asks of servers: as the script has said, else as the game server does.
#pragma once
#include <string>
#include <vector>

#include "../../server/local_game_server.h"
#include "../server_process.h"
#include "engine/play/protocol.h"

class StandInServer {
public:
  struct Rule {
    std::string method, path;  // a * in the path stands for any part of it
    int status = 200;
    std::string body;
    bool isOnce = false;
    bool Fits(const PlayRequest& request) const;
  };

  bool isDown = false;
  double delay = 0;  // seconds of play before each answer

  LocalGameServer game;
  std::shared_ptr<ServerProcess> program;  // answers in its place

  PlayReply Answer(const PlayRequest& request);
  void Add(Rule rule) { rules.push_back(std::move(rule)); }  // goes before the older ones
  void Forget(const std::string& method, const std::string& path);
  const std::vector<PlayRequest>& Received() const { return received; }

private:
  PlayReply AnswerAsGameServer(const PlayRequest& request);
  std::vector<Rule> rules;
  std::vector<PlayRequest> received;
};

std::string Describe(const PlayRequest& request);  // "POST /login"
