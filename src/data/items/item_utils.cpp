#include "data/items/item_utils.h"

#include "data/user_data.h"

std::vector<RewardData> ItemUtils::Receive(const std::vector<RewardData>& rewards, const std::string&,
                                           const ReceiveOptions&) {
  UserData& user = GameData::userData;
  for (const RewardData& reward : rewards)
    if (reward.type == ItemType::EXP || reward.type == ItemType::VIP_POINT)
      user.profile.Receive(reward.type, reward.quantity);
    else
      user.items.Receive(reward.type, reward.quantity);
  return rewards;
}
