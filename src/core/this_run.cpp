#include "core/this_run.h"

namespace {
Ref<Object> keeper;
}

Object& KeeperOfRun() {
  if (!keeper) {
    keeper = Object::Create("DynamicValue");
    keeper->Keep();
  }
  return *keeper;
}

void BeginRunForNewPlayer() {
  if (keeper) keeper->Destroy();
}
