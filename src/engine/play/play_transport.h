// Takes the network's place in a playthrough: the playtest tool answers every request.
#pragma once
#include <map>

#include "engine/platform/http.h"
#include "engine/play/protocol.h"

class PlayTransport : public HttpTransport {
public:
  using Ask = std::function<std::optional<PlayReply>(const PlayRequest&)>;  // nothing: the tool is gone
  explicit PlayTransport(Ask ask) : ask(std::move(ask)) {}
  void Send(HttpId id, const HttpRequest& request) override;
  void Abandon(HttpId id) override { coming.erase(id); }
  void Step() override;

private:
  struct Answer {
    double due;  // on the clock of real time
    HttpAnswer answer;
  };
  Ask ask;
  std::map<HttpId, Answer> coming;
};
