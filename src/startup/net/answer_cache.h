// The latest answers to questions that screens ask again and again.
//   if (isForceRenew || !leaderboard.Tell(path, done)) Get(path, leaderboard.Keep(path, done));
#pragma once
#include <memory>

#include "engine/base/device_clock.h"
#include "startup/net/server_answer.h"

template <class T>
class AnswerCache {
public:
  explicit AnswerCache(double seconds) : life(TimeSpan::OfSeconds(seconds)) {}

  // True: the answer is young enough, and was told at once.
  bool Tell(const std::string& question, const DataCallback<T>& done) const {
    const Kept* kept = answers->Find(question);
    if (!kept || DeviceUptime() - kept->asked >= life) return false;
    if (done) done(true, T(kept->data));
    return true;
  }
  // Tells the answer when it comes, and keeps it if it is one.
  DataCallback<T> Keep(const std::string& question, DataCallback<T> done) {
    return [answers = answers, question, asked = DeviceUptime(), done = std::move(done)](ServerResult result,
                                                                                         const T& data) {
      if (result) (*answers)[question] = {asked, data};
      if (done) done(result, data);
    };
  }
  void Forget() { answers = std::make_shared<Dictionary<Kept>>(); }  // also those that are still on their way

private:
  struct Kept {
    TimeSpan asked;
    T data;
  };
  TimeSpan life;
  std::shared_ptr<Dictionary<Kept>> answers = std::make_shared<Dictionary<Kept>>();
};
