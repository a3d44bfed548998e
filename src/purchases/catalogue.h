// Everything that is sold for money, and what each product pays. A feature lists its own, in a file of its folder:
//
//   const ProductKind kHornPacks([](Catalogue& catalogue) {
//     for (const HornPack& pack : *GameData::staticData.hornPacks)
//       catalogue.Add(pack.product, pack.priceUSD, [&pack](const Purchase& purchase) { PayHorns(pack, purchase); });
//   });
//
// Paying needs no screen: the store may confirm days later, in a battle, or for a code that the player has redeemed.
// What was paid is saved afterwards. tests/products_test.cpp tries every product that is listed.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "engine/base/json_text.h"

struct Purchase {
  // What the buyer's screen has said that it is for. None when no screen asked: it has to pay something fair then too.
  template <class T>
  std::optional<T> Purpose() const {
    if (purpose.empty()) return std::nullopt;
    return FromText<T>(purpose, productId, Reading::SAVE);
  }

  std::string productId, purpose;
};

class Catalogue {
public:
  using Pay = std::function<void(const Purchase&)>;
  struct Entry {
    float priceUSD = 0;
    Pay pay;
  };

  static const std::map<std::string, Entry>& Products();  // by id
  static const Entry* Find(const std::string& productId);

  // Each id once: where several goods share one, the purchase's purpose tells them apart.
  void Add(const std::string& productId, float priceUSD, Pay pay);

private:
  std::map<std::string, Entry> products;
};

struct ProductKind {
  explicit ProductKind(void (*list)(Catalogue&));
};

void ToastPurchaseSuccess();  // for what pays without the reward popup
