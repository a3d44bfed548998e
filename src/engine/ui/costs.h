// Stands beside a button that takes money, gems, a ticket or whatever else can't be had back. Such a button doesn't
// hear who taps on and on at one spot: he means what was there before.
//   { "name": "btSpin", "use": "cells/button", "Costs": {} }
#pragma once
#include "engine/objects/object.h"

class Costs : public Component {  // disabled: nothing at the moment
public:
  static void Mark(Object& button, bool isSo = true);
};
