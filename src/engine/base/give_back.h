// A list keeps its memory for what it may hold next, after clear() and `= {}` as well. What is large and done with
// gives it back: a phone ends pages that take much.
#pragma once

template <class List>
void GiveBack(List& list) {
  list = List();
}
