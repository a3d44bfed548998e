// Keeps a label's time right: at once, every second, and whenever it is shown again. The label may still be hidden.
// The layout needs nothing for it. What the functions capture must live as long as the label; its screen does.
//   Countdown::Until(*txTime, offerEnds);                                                      "49:05:09"
//   Countdown::Until(*txTime, end, [](TimeSpan left) { return Localize("Ends in: {0}", ToStringTimerTwo(left)); },
//                    [this] { Close(); });
//   Countdown::Show(*txTime, [] { return Localize("Refreshed after {0}", TimeToNextDay()); });
#pragma once
#include "core/shown_numbers.h"
#include "engine/engine.h"

class Countdown : public Component {
public:
  using Wording = std::function<std::string(TimeSpan left)>;

  // By the game's clock, down to zero. `ended` runs once, in the first frame in which the label shows at or after
  // `end`; never inside the call. Each call takes the place of the label's earlier one.
  static void Until(Text& label, DateTime end, Wording wording = GetFormattedTimerShort, Action ended = nullptr);
  static void Show(Text& label, std::function<std::string()> text);  // for times that begin anew by themselves

  void OnEnable() override { Write(); }
  void OnFrame() override;

private:
  std::function<std::string()> text;
  DateTime end;
  Action ended;
  DateTime written;

  void Write();
};
