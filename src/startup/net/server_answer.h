// What the game server answers, and what those who ask are told of it:
//   [](bool isSuccess) { ... }                        // DoneCallback
//   [](bool isSuccess, const GuildInfo& guild) { ... }  // DataCallback<GuildInfo>; an empty answer gives an empty one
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
  bool IsSuccess() const { return status == WebStatus::SUCCESS; }
  std::string Message() const;  // why the server refused: "guild's name exists"

  // Nothing when the request failed or the answer makes no sense: half an answer must change no record.
  template <class T>
  std::optional<T> Read() const {
    if (!IsSuccess()) return std::nullopt;
    if (body.empty()) return T{};
    std::optional<T> data;
    ReadGuarded([&] { data = FromText<T>(body, "answer", Reading::ANSWER); });
    return data;
  }

private:
  void ReadGuarded(const std::function<void()>& read) const;
};

using DoneCallback = std::function<void(bool isSuccess)>;
using MessageCallback = std::function<void(bool isSuccess, const std::string& message)>;  // why it was refused
template <class T>
using DataCallback = std::function<void(bool isSuccess, const T& data)>;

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
      tell(data.has_value(), data ? *data : T{});
    };
  }
  void operator()(const ServerAnswer& answer) const {
    if (done) done(answer);
  }

private:
  std::function<void(const ServerAnswer&)> done;
};
