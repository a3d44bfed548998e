#include "battle_realtime/units/castle.h"

#include "data/items/item_utils.h"
#include "player_fixture.h"

namespace {
class CastleInBattle : public PlayerTest {};

TEST_F(CastleInBattle, FillsItsMpForGemsThatThePlayerHas) {
  auto& castle = Object::Instantiate("models/battle/castle").Get<BaseCastle>();
  castle.Init(0);
  castle.Renew();
  user.campaign.currentStageId = 205;
  ItemUtils::Receive(ItemType::GEM, 100, "test");
  const int gems = ItemUtils::GetQuantityHave(ItemType::GEM);

  EXPECT_FALSE(castle.RechargeMp()) << "full";
  castle.AdjustMp(-50);
  EXPECT_TRUE(castle.RechargeMp());
  EXPECT_EQ(castle.MpPercent(), 1);
  EXPECT_EQ(ItemUtils::GetQuantityHave(ItemType::GEM), gems - 20);
}
}  // namespace
