// What the playtest tool and a game that plays for it say to each other: lines of JSON over a socket. Each order is
// answered by one DONE or FAILED; what the game logs and asks comes in between.
#pragma once
#include <chrono>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/date_time.h"
#include "engine/base/json_text.h"

ENUM(PlayTask, START, WAIT, UNTIL, TAP, TOUCH, DRAG, TYPE, BACK, SLEEP, LOOK, CHOICES, DESCRIBE, PICTURE, RECORD,
     SET_CLOCK, SET_SERVICE, QUIT)

struct PlayOrder {
  PlayTask task = PlayTask::START;
  std::string widget, target;  // target: where a drag ends
  std::string text;            // to type; a picture's or a recording's file; what a service answers
  std::string service;         // "store.buy"
  double seconds = 0;          // to play, or to wait for a widget
  double limit = 30;           // real seconds that this may take
  Vec2 from;                   // of a drag without a widget
  Vec2 pixels;                 // a place, a way, or the screen's size
  DateTime date;               // of the device
  int seed = 1;
  FIELDS(task, widget, target, text, service, seconds, limit, from, pixels, date, seed)
};

ENUM(PlayUse, TAP, DRAG, TYPE)

struct PlayChoice {  // something that a finger can reach
  std::string screen, name;
  PlayUse use = PlayUse::TAP;
  Vec2 pixel;
  FIELDS(screen, name, use, pixel)
};

ENUM(PlayNewsKind, DONE, FAILED, NOTE, ERROR, REQUEST)

struct PlayNews {
  PlayNewsKind kind = PlayNewsKind::DONE;
  std::string text;                // what was asked for, what went wrong, a line of the log, a PlayRequest
  std::vector<std::string> texts;  // that a widget shows
  std::vector<PlayChoice> choices;
  std::int64_t played = 0;  // milliseconds of play since the last news
  FIELDS(kind, text, texts, choices, played)
};

// What the game asks of a server; it waits for the PlayReply before it plays on.
struct PlayRequest {
  std::string method, address, body;
  std::vector<std::string> headers;  // "Content-Type: text/plain"
  FIELDS(method, address, body, headers)
};
struct PlayReply {
  int status = 0;  // 0: no connection
  std::string body;
  double delay = 0;  // seconds of play until it arrives
  FIELDS(status, body, delay)
};

// One end of the socket. Each platform has its own.
class PlayChannel {
public:
  explicit PlayChannel(int socket) : socket(socket) {}
  ~PlayChannel();
  PlayChannel(const PlayChannel&) = delete;

  template <class T>
  void Send(const T& message) {
    SendLine(ToText(message));
  }
  template <class T>
  std::optional<T> Receive() {  // waits; nothing when the other end is gone or the time is up
    const auto line = ReceiveLine();
    return line ? std::optional(FromText<T>(*line, "playtest", Reading::CONTENT)) : std::nullopt;
  }
  void SetTimeLimit(std::chrono::steady_clock::time_point end) { timeLimit = end; }
  bool IsClosed() const { return isClosed; }

private:
  void SendLine(std::string line);
  std::optional<std::string> ReceiveLine();
  bool WaitForData() const;

  int socket;
  std::string received;  // not handed out yet
  bool isClosed = false;
  std::optional<std::chrono::steady_clock::time_point> timeLimit;
};
