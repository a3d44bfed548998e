// The one way in which the player gains, pays and counts, whichever record has the item.
//   if (ItemUtils::GetQuantityHave(ItemType::GEM) < price) return ...;
//   ItemUtils::Consume(ItemType::GEM, price, "shop");
//   ItemUtils::Receive(offer.rewards, "shop", {.showPopup = true});
// The last text names the place for statistics.
#pragma once
#include "data/reward.h"

struct ReceiveOptions {
  bool showPopup = false;  // with all that came
  bool playSfx = true;     // of the popup
};

struct ItemUtils {
  static int GetQuantityHave(ItemType type);  // of a plain item
  // Of whatever can be paid with. Gemstones that are set into units don't count; of artifacts, the fragments.
  static int GetQuantityHave(const RewardData& cost);
  static void Receive(ItemType type, int quantity, const std::string& trackingPosition);
  static void Consume(ItemType type, int quantity, const std::string& trackingPosition);  // callers ask first

  // Gives what the rewards stand for and returns that.
  static std::vector<RewardData> Receive(const std::vector<RewardData>& rewards, const std::string& trackingPosition,
                                         const ReceiveOptions& options = {});

  static inline void (*showPopup)(const std::vector<RewardData>& received, bool playSfx) = nullptr;  // the views set it

  // Opens or uses so many, as from the inventory. False: nothing has happened, the player doesn't have them or they
  // give nothing now.
  static bool Use(ItemType type, int count);

  // What rewards stand for now: heroes that the player has become fragments, random things are drawn, hours of idle
  // income become gold. What is the same is added up.
  static std::vector<RewardData> IdentifyItems(const std::vector<RewardData>& rewards);

  // For whoever shows what is still to be had: only what the player has already becomes what he gets in its place.
  static std::vector<RewardData> InsteadOfOwned(std::vector<RewardData> rewards);

  // For whoever shows what he has bought: hours of idle income are worth more by now than they brought then, and
  // heroes, turrets and outfits that he had came as fragments.
  static std::vector<RewardData> AsPaid(std::vector<RewardData> rewards, const std::string& product);
};
