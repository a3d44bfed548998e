// What something costs. It is red as long as the player has less of that, also when he gets or spends some meanwhile. A
// button on which it stands doesn't hear hasty taps, nor who taps on when it takes something else than before.
//   ShowPrice(*txPrice, ItemType::GEM, 300);
#pragma once
#include "core/ids/items.h"
#include "engine/engine.h"

inline constexpr char kCantPay[] = "ember+20";  // the colour of all prices that are too high

void ShowPrice(Text& label, ItemType item, std::int64_t price);
void ShowPrice(Text& label, ItemType item, std::int64_t price, const std::string& text);  // in other words than "300"

void RefuseForLackOf(ItemType item);  // says which, and what brings more
