// How the local stand-ins of outside services answer: as a script has said (engine/play/service_answers.h), else as the
// player chooses in a plain dialog, else well and soon.
//   StandInAnswer::Ask("store.buy", product, [=](const std::string& answer) { if (answer == "ok") ... });
#pragma once
#include <functional>
#include <string>

struct StandInAnswer {
  static inline bool hasPlayer = false;  // someone is there to choose

  // Answers once, never inside the call; not at all when the service is silent. `about` is shown in the dialog.
  static void Ask(const std::string& service, const std::string& about,
                  std::function<void(const std::string& answer)> done);

  // What is wrong with "skipped late 5" for this service; "" when nothing is.
  static std::string ProblemOf(const std::string& service, const std::string& answer);
};
