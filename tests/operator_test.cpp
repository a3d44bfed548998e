// The operators' client against the game server.
#include "../tools/backdoor_api.h"
#include "core/ids/items.h"
#include "server_fixture.h"

namespace {
class Operators : public ServerTest {};
}  // namespace

TEST_F(Operators, MakeAGiftCodeThatPlayersFindAndKeepTheirSecret) {
  standIn.game.operatorHeader = "X-Operator: sesame";
  const BackdoorAPI api{.headerKey = "X-Operator",
                        .headerValue = "sesame",
                        .isTest = true,
                        .doMain = "nowhere://",
                        .doMainTest = DBService::kOwnServer,
                        .code = "SORRY",
                        .expiryDate = 4'102'444'800'000,
                        .rewards = {{ItemType::GEM, 70}},
                        .jsonNewData = "half a sa",
                        .isRemoveAds = true};
  ExpectError("jsonNewData is no save");
  bool isKept = false;
  api.SendPost(api.DoMain() + api.GIFTCODE, ToText(api.GetGiftcodeData()), [&](bool is, auto&) { isKept = is; });
  LogIn("ada");
  EXPECT_TRUE(isKept);
  EXPECT_FALSE(HasLogged("sesame"));

  std::optional<GiftcodeData> gift;
  DBService::Instance()->dbUtility.InputGiftcode("Sorry", [&](bool, const auto& found) { gift = found; });
  PlayWithServer(0.2);
  ASSERT_TRUE(gift);
  EXPECT_EQ(gift->code, "sorry");
  EXPECT_EQ(gift->expiryDate, DateTime(2100, 1, 1));
  EXPECT_TRUE(gift->isRemoveAds && gift->rewards.size() == 1 && !gift->newData);
}
