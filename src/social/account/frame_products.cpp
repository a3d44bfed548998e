// Avatar frames for money.
#include "data/profile/avatar_frame.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "purchases/catalogue.h"

namespace {
const ProductKind kFrameProducts([](Catalogue& catalogue) {
  for (const AvatarFrameData& frame : *GameData::staticData.avatarFrames) {
    if (frame.productId.empty()) continue;
    catalogue.Add(frame.productId, frame.priceUsd,
                  [&frame](const Purchase&) {
                    ItemUtils::Receive(WithVipPoints({RewardData(RewardFrameDetail{frame.id}, 1)}, frame.priceUsd),
                                       "buy_frame");
                    ToastPurchaseSuccess();
                  },
                  {.isUsedUp = [&frame](const Purchase&) { return User().profile.IsAcquiredFrame(int(frame.id)); }});
  }
});
}  // namespace
