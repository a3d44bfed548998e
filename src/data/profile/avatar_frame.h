// Frames around the player's avatar.
#pragma once
#include "core/ids/profile.h"
#include "data/static_table.h"

struct AvatarFrameData {
  AvatarFrameId id = AvatarFrameId::DEFAULT;
  std::string image;        // a sprite
  std::string description;  // its title, in English
  float priceUsd = 0;
  bool isAvailablePurchase = false;
  std::string productId;  // in the store; none when it can only be won
  std::string wonIn;      // in English
  FIELDS(id, image, description, priceUsd, isAvailablePurchase, productId, wonIn)

  std::string GetTitle() const;  // in the player's language
};

struct StaticAvatarFrameData : StaticTable<AvatarFrameData, &AvatarFrameData::id> {
  StaticAvatarFrameData() : StaticTable("tables/avatar_frames") {}
};
