// The server only answers, so each listener asks it every second for all after the last number that it was told. Those
// numbers are also what makes a message the newest, whatever field the query names.
#include <algorithm>

#include "startup/net/db_service.h"
#include "startup/outside/chat_store.h"

namespace {
struct RoomNews {
  std::int64_t last = 0;
  std::vector<ChatMessage> messages;
  FIELDS(last, messages)
};

class RoomListener : public std::enable_shared_from_this<RoomListener> {
public:
  RoomListener(ChatStore::Query query, ChatStore::Snapshot snapshot)
      : query(std::move(query)), snapshot(std::move(snapshot)) {}

  void AskFromNowOn() {
    if (Time::real >= nextTry) Ask();
    DBService::Instance()->AfterReal(1, [weak = weak_from_this()] {
      if (const auto self = weak.lock()) self->AskFromNowOn();
    });
  }

  void Ask() {
    if (isAsking || !DBService::IsLoginSuccess()) return;
    isAsking = true;
    const std::string path = PathWith("/chat/{0}?limit={1}&after={2}", query.collection, query.limit, last.value_or(0));
    DBService::Instance()->Poll(path, [weak = weak_from_this()](const ServerAnswer& answer) {
      if (const auto self = weak.lock()) self->Hear(answer.Read<RoomNews>());
    });
  }

  const ChatStore::Query query;

private:
  void Hear(const std::optional<RoomNews>& news) {
    constexpr double kLongestPause = 30;
    isAsking = false;
    pause = news ? 0 : std::clamp(2 * pause, 1., kLongestPause);
    nextTry = Time::real + pause;
    if (!news || (last && news->last <= *last)) return;
    last = news->last;
    snapshot(news->messages);
  }

  ChatStore::Snapshot snapshot;
  std::optional<std::int64_t> last;  // none before the first snapshot
  bool isAsking = false;
  double pause = 0, nextTry = 0;  // real seconds: a server that fails is asked ever more seldom
};

class ChatStoreStandIn : public ChatStore {
public:
  void Add(const std::string& collection, const ChatMessage& message, std::function<void(bool)> done) override {
    const HttpRequest request{
        .method = "POST", .headers = {{"Content-Type", "application/json"}}, .body = ToText(message), .timeout = 10};
    DBService::Instance()->Send(request, PathWith("/chat/{0}", collection),
                                [collection, done, listeners = listeners](const ServerAnswer& answer) {
                                  for (const auto& weak : listeners)  // the sender sees his own words at once
                                    if (const auto one = weak.lock(); one && one->query.collection == collection)
                                      one->Ask();
                                  done(answer.IsSuccess());
                                });
  }

  Registration Listen(const Query& query, Snapshot snapshot) override {
    std::erase_if(listeners, [](const auto& weak) { return weak.expired(); });
    const auto listener = std::make_shared<RoomListener>(query, std::move(snapshot));
    listeners.push_back(listener);
    listener->AskFromNowOn();
    return listener;
  }

private:
  std::vector<std::weak_ptr<RoomListener>> listeners;
};
}  // namespace

std::unique_ptr<ChatStore> MakeChatStoreStandIn() { return std::make_unique<ChatStoreStandIn>(); }
