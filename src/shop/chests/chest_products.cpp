// Chests for money are opened as soon as the store has confirmed.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "data/game_data.h"
#include "data/goods/chest_product.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/rules/chest_utils.h"
#include "purchases/catalogue.h"
#include "shop/chests/chest_button.h"
#include "views/cells/cell_reward.h"
#include "views/opened_chests.h"

namespace {
void PayChests(const ChestProductData& sold) {
  std::vector<RewardData> rewards = ChestUtils::GetRandomRewards(sold.chest, sold.times);
  rewards.insert(rewards.begin(), {ItemType::VIP_POINT, VipUtils::GetVipPointByPrice(sold.priceUSD)});
  ItemUtils::Receive(rewards, IsHeroChest(sold.chest) ? "open_chest_hero" : "open_chest_gear");
  // The store may confirm when he has left, or when he turns over what other chests held.
  const bool isAtChests = FindShown<ChestButton>() && !FindShown<OpenedChestsScreen>();
  isAtChests ? ShowOpenedChests({sold.chest, sold.times, rewards}) : ShowRewards(Shorten(rewards));
  if (IsHeroChest(sold.chest)) PostEvent(EventID::OpenChest, sold.times);
}

const ProductKind kChestProducts([](Catalogue& catalogue) {
  for (const ChestProductData& sold : *GameData::staticData.chestProducts)
    catalogue.Add(sold.product, sold.priceUSD, [&sold](const Purchase&) { PayChests(sold); });
});
}  // namespace
