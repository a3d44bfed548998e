// One page of the upgrade tab. Taps inside it may change what another page shows, so each loads anew when it opens.
#pragma once
#include "core/ui/base_ui.h"

class UpgradeView : public BaseUI {
public:
  Dot Waiting() const override = 0;
};
