// Numbers that are drawn once each and stand for a prize. The best are held back until enough others have come.
#pragma once
#include "core/ui/base_ui.h"
#include "data/reward_state.h"

struct LotteryHoldBack {
  std::size_t position;  // in the table of prizes
  std::size_t needed;    // numbers that the player must have received before
};

// One of the table's numbers that is not among the received ones; 0 when none can be drawn.
int DrawLotteryNumber(std::vector<int> numbers, const OrderedMap<int, bool>& received,
                      const std::vector<LotteryHoldBack>& holdBacks);

// `received` is by number; false: drawn, and its prize waits.
RewardState StateOfNumber(const OrderedMap<int, bool>& received, int number);
int CountReadyNumbers(const OrderedMap<int, bool>& received);

// Shows what was drawn: cells/popup_lottery_cards.
class PopupLotteryCards : public BaseUI {
public:
  void Open(int number) { Open(std::vector{number}); }
  void Open(const std::vector<int>& numbers);
  FIELDS_OF(BaseUI, cards)

private:
  Ref<Cells> cards;
};
