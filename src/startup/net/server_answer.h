// What the game server answers, and what those who ask are told of it:
//   [](bool isSuccess) { ... }                        // DoneCallback
//   [](bool isSuccess, const GuildInfo& guild) { ... }  // DataCallback<GuildInfo>; an empty answer gives an empty one
//   [](ServerResult result, std::optional<int> point) { if (!result.IsAnswered()) ... }  // to tell two failures apart
// Each request is answered exactly once, also when it fails and whatever became of the screen that asked: capture a Ref
// of the screen, never `this`.
#pragma once
#include <functional>
#include <optional>

#include "core/ids/services.h"
#include "engine/base/json_text.h"

struct ServerAnswer {
  WebStatus status = WebStatus::ERROR;
  std::string body;
  bool isSecret = false;  // it holds tokens: no part of it is logged
  int code = 0;           // of HTTP; 0: no answer came
  bool IsSuccess() const { return status == WebStatus::SUCCESS; }
  std::string Message() const;  // why the server refused: "guild's name exists"

  // Nothing when the request failed or the answer makes no sense: half an answer must change no record. A hero, an item
  // or another id of a later version costs only the row of the list that holds it, or else its member.
  template <class T>
  std::optional<T> Read() const {
    if (!IsSuccess()) return std::nullopt;
    if (body.empty() || body == "null") return T{};
    std::optional<T> data;
    std::vector<std::string> unknown;
    ReadGuarded([&] { data = FromText<T>(body, "answer", Reading::ANSWER, &unknown); });
    return data;
  }

private:
  void ReadGuarded(const std::function<void()>& read) const;
};

// As a bool: the data is there. Without it the request has failed and is worth another try, or the server has answered
// what can't be read, and would do so again.
class ServerResult {
public:
  ServerResult(bool isSuccess = false) : isAnswered(isSuccess), isRead(isSuccess) {}
  ServerResult(const ServerAnswer& answer, bool isRead) : isAnswered(answer.IsSuccess()), isRead(isRead) {}
  operator bool() const { return isRead; }
  bool IsAnswered() const { return isAnswered; }

private:
  bool isAnswered, isRead;
};

using DoneCallback = std::function<void(bool isSuccess)>;
using MessageCallback = std::function<void(bool isSuccess, const std::string& message)>;  // why it was refused
template <class T>
using DataCallback = std::function<void(ServerResult result, const T& data)>;

// Any of these, or none.
class AnswerCallback {
public:
  AnswerCallback() = default;
  template <std::invocable<const ServerAnswer&> Whole>
  AnswerCallback(Whole done) : done(std::move(done)) {}
  AnswerCallback(DoneCallback tell) {
    if (tell) done = [tell](const ServerAnswer& answer) { tell(answer.IsSuccess()); };
  }
  AnswerCallback(MessageCallback tell) {
    if (tell) done = [tell](const ServerAnswer& answer) { tell(answer.IsSuccess(), answer.Message()); };
  }
  template <class T>
  AnswerCallback(DataCallback<T> tell) {
    if (!tell) return;
    done = [tell](const ServerAnswer& answer) {
      const std::optional<T> data = answer.Read<T>();
      tell(ServerResult(answer, data.has_value()), data ? *data : T{});
    };
  }
  void operator()(const ServerAnswer& answer) const {
    if (done) done(answer);
  }

private:
  std::function<void(const ServerAnswer&)> done;
};
