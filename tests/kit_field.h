// One hero of turn-based battles among dummies, in a battle that does nothing by itself. A row tells it what to do,
// step by step, and what is to be seen of each step.
//
// He is "me", in front, with 1000 attack, 500 defence, 100 speed, 7500 of 10000 HP and no energy; what his passive
// skills add to that for good is left out. Beside him stands a1, behind him a2 and a3; e0 and e1 are the enemy's front,
// e2 to e5 its back (kit_field.cpp has their numbers). Any hit costs a dummy 100 HP, and only what is sure lands on it.
//
// What a step can do, joined by commas. A number in front repeats it; without a name it is about him.
//   new 4 rare back outfit   begins again: with so many perks, less evolved, in the back line, in his outfit
//   attack 50, cast          his turn, with so much energy, else none, or with all of it
//   hit e0 me crit           for 100; e0 strikes him unless others are named. Also: blocked, passive, burn
//   kill e1, heal a1, ult a1, turn e0, begin, round      a death, 10 HP, another's ultimate, the end of a turn, the
//                            beginning of his own, the next round
//   only e1 e2, gone a1, hp me 500, boss e0, put e0 BURN   sets the field without a word
//   crits, wounds 900        hits on dummies are critical, or cost so much
//   targets 6                his ultimate aims at so many
//   draw .39, pick e5        the next number that chance draws, or the next enemy
//   bonus, holds, energy     tells what is added to somebody's stats, what lies on him, or his energy
//
// What is seen, in its order; "all" are e0 to e5, "team" is his. ? * and [2-5] stand for what chance decides.
//   e0 e1: ult 1.5 +350 extra 100 nocrit    his ultimate (or blow, passive): factor, initial and extra damage
//   e0: STUN/2 30%, DEF% -0.1/3 x3          effects: value / turns, their chance, how often they stack
//   e0: BLEED 0.3/2 blow                    what burns or bleeds tells its source, unless that is an ultimate
//   me: -100 (2), +250; e0: -400 passive    HP lost (twice) and gained; damage that comes ready-made
#pragma once
#include "duel_fixture.h"

struct KitRow {
  struct Timing {  // of his first ultimate: seconds from its release to its first hit and to the end of his turn
    float hit, end;
  };
  struct Step {
    std::string does, shows;
  };

  HeroID hero;
  std::optional<Timing> timing;
  std::vector<Step> steps;
};

inline void PrintTo(const KitRow& row, std::ostream* out) { *out << NameOf(row.hero); }

class TurnBasedKit : public DuelTest, public testing::WithParamInterface<KitRow> {
protected:
  TurnBasedKit() { Object::Instantiate("models/camera"); }
};
