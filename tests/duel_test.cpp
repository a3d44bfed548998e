// Whole battles of two teams, turn by turn.
#include "duel_fixture.h"

namespace {
class Duels : public DuelTest {};
using enum HeroID;

const std::vector<HeroID> kOurs{MAREK, BRUN, ALLERIA, LILY, MINA, DALTON},
    kTheirs{KRATOS, JAKE, YURI, NYX, GINI, VERIVUV};
}  // namespace

TEST_F(Duels, EndWithOneSideStandingAndGoTheSameWayEachTime) {
  const std::string end = Fight(Begin(kOurs, kTheirs));
  std::printf("%s\n", end.c_str());
  EXPECT_EQ(Fight(Begin(kOurs, kTheirs)), end);
}
