#include "engine/play/play_transport.h"

#include "engine/objects/clock.h"

void PlayTransport::Send(HttpId id, const HttpRequest& request) {
  PlayRequest asked{.method = request.method, .address = request.address, .body = request.body};
  for (const auto& [name, value] : request.headers) asked.headers.push_back(name + ": " + value);
  const PlayReply reply = ask(asked).value_or(PlayReply{});
  const HttpFailure failure = reply.status == 0 ? HttpFailure::CONNECTION : HttpFailure::NONE;
  coming[id] = {Time::real + reply.delay, {.status = reply.status, .body = reply.body, .failure = failure}};
}

void PlayTransport::Step() {
  std::erase_if(coming, [](const auto& one) {
    const auto& [id, answer] = one;
    const bool isDue = Time::Reached(Time::real, answer.due);
    if (isDue) AnswerHttp(id, answer.answer);
    return isDue;
  });
}
