// The document store in which the chat's rooms lie, each a collection of messages. Only ChatManager asks it.
#pragma once
#include <functional>

#include "core/services/service.h"
#include "data/modes/chat_message.h"

class ChatStore {
public:
  virtual ~ChatStore() = default;

  // Answers once, with whether the store has taken it.
  virtual void Add(const std::string& /*collection*/, const ChatMessage&, std::function<void(bool isKept)> done) {
    done(false);
  }

  struct Query {
    std::string collection;
    std::string newestBy;  // a field of the messages
    int limit = 0;
  };
  using Snapshot = std::function<void(const std::vector<ChatMessage>& added)>;
  using Registration = std::shared_ptr<void>;

  // Tells of the newest messages, also when there are none, and then of each later one, once. Never inside this call,
  // and only as long as the registration is kept.
  [[nodiscard]] virtual Registration Listen(const Query&, Snapshot) { return nullptr; }
};

// Keeps the rooms in our game server, whichever one the game asks.
std::unique_ptr<ChatStore> MakeChatStoreStandIn();
