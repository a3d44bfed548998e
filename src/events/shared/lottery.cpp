/*
 * Draws lottery numbers, tells how each one stands and shows the drawn ones as cards. The
 * functions keep nothing themselves: it all follows from the map of received numbers that the
 * caller passes in.
 */
#include "events/shared/lottery.h"

#include "core/audio_tag.h"
#include "engine/ui/widget_sound.h"

COMPONENT(PopupLotteryCards)

namespace {
class LotteryCard : public Component {
public:
  void Initialize(int number) { txNumber->text = Format("{0}", number); }
  FIELDS(txNumber)

private:
  Ref<Text> txNumber;
};
COMPONENT(LotteryCard)
}  // namespace

int DrawLotteryNumber(std::vector<int> numbers, const OrderedMap<int, bool>& received,
                      const std::vector<LotteryHoldBack>& holdBacks) {
  constexpr int kNone = 0;
  for (const LotteryHoldBack& held : holdBacks)
    if (received.size() < held.needed) numbers.at(held.position) = kNone;
  std::erase_if(numbers, [&](int number) { return number == kNone || received.Has(number); });
  return numbers.empty() ? kNone : numbers[std::size_t(chance.Index(int(numbers.size())))];
}

RewardState StateOfNumber(const OrderedMap<int, bool>& received, int number) {
  return StateOfReward(received.ValueOr(number, false), received.Has(number));
}

int CountReadyNumbers(const OrderedMap<int, bool>& received) {
  return int(std::ranges::count_if(received, [](const auto& number) { return !number.second; }));
}

void PopupLotteryCards::Open(const std::vector<int>& numbers) {
  object.Show();
  cards->Show<LotteryCard>(numbers, [](LotteryCard& card, int number) { card.Initialize(number); });
  PlayWidgetSound(AudioTag::SFX_RECEIVE_REWARD);
}
