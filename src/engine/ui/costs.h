// Stands on a button that takes money, gems, a ticket or whatever else can't be had back, or on something that lies on
// it, as a price does. Such a button doesn't hear who taps on and on at one spot: he means what was there before.
//   { "name": "btBuy", "use": "cells/button", "Costs": {} }
// "Play", "Spin" and the like, which take only what their own game is played with, go without: that is there to be
// spent, as fast as he likes.
#pragma once
#include "engine/objects/object.h"

class Touchable;

class Costs : public Component {  // disabled: nothing at the moment
public:
  static void Mark(Object& marked, bool isSo = true);  // takes back no other mark on the same button
  static bool AreOn(const Touchable& button, bool inMoney = false);
  static bool HaveChanged(const Touchable& button, double since);  // to another currency, say

  bool areMoney = false;  // then he must pause first, however long it has been there
  double changed = -1;    // in Time::real: who tapped before that meant what it took then
  FIELDS(areMoney)
};
