// Everything that is sold for money, and what each product pays. A feature lists its own, in a file of its folder:
//
//   const ProductKind kHornPacks([](Catalogue& catalogue) {
//     for (const HornPack& pack : *GameData::staticData.hornPacks)
//       catalogue.Add(pack.product, pack.priceUSD, [&pack](const Purchase& purchase) { PayHorns(pack, purchase); });
//   });
//
// Paying needs no screen: the store may confirm days later, or for a code that the player has redeemed. What was paid
// is saved afterwards. tests/products_test.cpp tries every product that is listed.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "engine/base/date_time.h"
#include "engine/base/json_text.h"
#include "engine/base/json_values.h"

struct Purchase {
  // What the buyer's screen has said that it is for. None when no screen asked: it has to pay something fair then too.
  template <class T>
  std::optional<T> Purpose() const;

  // The store may confirm late. What may be bought so often a day, or a week, isn't used up by an older purchase.
  bool IsOfToday() const;
  bool IsOfThisWeek() const;

  std::string productId, purpose;
  std::string copy;        // of the purpose, in case one is damaged
  DateTime day;            // on which it was asked for; none for a code
  std::string owner = "";  // whose account asked for it, if he has logged out since
};

// Asked by the one who sells and pays, so no screen has to, whatever it still shows.
struct SaleTerms {
  std::function<bool(const Purchase&)> isUsedUp = nullptr;    // the player can't buy it again: nothing is charged
  std::function<bool(const Purchase&)> isTooEarly = nullptr;  // the store keeps what it has confirmed until it is not
  bool isHadOnce = false;  // a second one would bring nothing: who has bought it on two phones gets gems for that
};
bool IsDateUnknown(const Purchase&);  // `isTooEarly` of what would end, or begin, by the phone's clock

class Catalogue {
public:
  using Pay = std::function<void(const Purchase&)>;
  struct Entry {
    float priceUSD = 0;
    Pay pay;
    SaleTerms terms;
  };

  static const std::map<std::string, Entry>& Products();  // by id
  static const Entry* Find(const std::string& productId);

  // Each id once: where several goods share one, the purchase's purpose tells them apart.
  void Add(const std::string& productId, float priceUSD, Pay pay, SaleTerms terms = {});

private:
  std::map<std::string, Entry> products;
};

struct ProductKind {
  explicit ProductKind(void (*list)(Catalogue&));
};

template <class T>
std::optional<T> Purchase::Purpose() const {
  std::optional<T> damaged;
  for (const std::string& text : {purpose, copy}) {
    if (!JsonAt(text, "")) continue;
    std::vector<std::string> problems;
    T read = FromText<T>(text, productId, Reading::SAVE, &problems);
    if (problems.empty()) return read;
    if (!damaged) damaged = std::move(read);
  }
  return damaged;
}

void ToastPurchaseSuccess();  // for what pays without the reward popup
