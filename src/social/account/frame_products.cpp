// Avatar frames for money.
#include "data/profile/avatar_frame.h"
#include "data/user_data.h"
#include "purchases/catalogue.h"

namespace {
const ProductKind kFrameProducts([](Catalogue& catalogue) {
  for (const AvatarFrameData& frame : *GameData::staticData.avatarFrames) {
    if (frame.productId.empty()) continue;
    catalogue.Add(frame.productId, frame.priceUsd, [&frame](const Purchase&) {
      User().profile.UnlockFrame(int(frame.id));
      ToastPurchaseSuccess();
    });
  }
});
}  // namespace
