// What lasts until the game ends or another player's save takes over, and is never saved. Each subject is a struct of
// its own, in the header of whom it belongs to:
//   ThisRun<HomeArrival>().homeNavigation = HomeNavigation::OPEN_ARENA;
#pragma once
#include "engine/objects/object.h"

template <class Subject>
struct RunValues : Component {
  Subject subject;
};

Object& KeeperOfRun();        // holds them all; made at first use
void BeginRunForNewPlayer();  // who must not see what the last one did

template <class Subject>
Subject& ThisRun() {
  static Ref<RunValues<Subject>> values;
  if (!values) values = KeeperOfRun().Add<RunValues<Subject>>();
  return values->subject;
}
