// Gift codes: three from the beginning, and what operators add. Players may type them in any case.
#include "accounts.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "data/goods/giftcode_data.h"
#include "server_call.h"

namespace {
void KeepGift(ServerDatabase& db, const GiftcodeData& gift) {
  db.Run("INSERT OR REPLACE INTO giftcodes VALUES (?1, ?2)", gift.code, ToText(gift));
}

void AddFirstGifts(ServerCall& call) {
  if (call.db.Has("SELECT 1 FROM giftcodes LIMIT 1")) return;
  const auto add = [&](const char* code, std::vector<RewardData> rewards) {
    KeepGift(call.db,
             {.code = code, .limitUses = 100'000, .expiryDate = call.now.AddDays(365), .rewards = std::move(rewards)});
  };
  add("welcome", {{ItemType::GEM, 300}, {ItemType::GOLD, 20'000}});
  add("fellmarch", {{ItemType::TICKET_SPIN, 5}, {ItemType::TICKET_ARENA, 5}});
  add("keepthewalls", {RewardData(RewardHeroFragmentDetail{HeroID::MINA}, 30)});
}

GiftcodeData UnusedGift(ServerCall& call, const std::string& code) {
  AddFirstGifts(call);
  const auto text = call.db.One<std::string>("SELECT text FROM giftcodes WHERE code = ?1", code);
  Require(text.has_value(), "no such gift code", 404);
  Require(!call.db.Has("SELECT 1 FROM usedGiftcodes WHERE playerId = ?1 AND code = ?2", call.player, code),
          "this gift code was used");
  return FromText<GiftcodeData>(*text);
}

void UseGift(ServerCall& call) {
  GiftcodeData gift = UnusedGift(call, call.Form("code"));
  Require(call.now <= gift.expiryDate, "this gift code has expired");
  Require(gift.limitUses <= 0 || gift.totalUses < gift.limitUses, "this gift code is used up");
  ++gift.totalUses;
  KeepGift(call.db, gift);
  call.db.Run("INSERT INTO usedGiftcodes VALUES (?1, ?2)", call.player, gift.code);
  if (gift.isUnblock) SetBlocked(call.db, call.player, false);
}

void PublishGift(ServerCall& call) {
  const auto gift = call.Body<GiftcodeData>();
  Require(!gift.code.empty(), "a gift code needs a code");
  RequireText("a gift code", gift.code, 64);
  RequireWithin("totalUses", gift.totalUses, 0, 1'000'000'000);
  AddFirstGifts(call);
  KeepGift(call.db, gift);
}

const ServerRoutes kGiftcodeRoutes({
    // Also one that has expired: the game tells the player so.
    {"GET", "/v2/giftcode/{}", [](ServerCall& call) { return ToText(UnusedGift(call, call.Part(0))); },
     CallerMust::JUST_LOG_IN},
    {"POST", "/v2/giftcode/used", UseGift, CallerMust::JUST_LOG_IN},
    {"POST", "/backdoor/v2giftcode/", PublishGift, CallerMust::OPERATE, kMostSaveBytes},
});
}  // namespace
