#include "core/ids.h"

#include "core/ids/artifacts.h"
#include "core/ids/enemies.h"
#include "core/ids/game_event.h"
#include "core/ids/gears.h"
#include "core/ids/gemstones.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/ids/offers.h"
#include "core/ids/profile.h"
#include "core/ids/relics.h"
#include "core/ids/talents.h"
#include "core/ids/turrets.h"

#define DEFINE_NAMES(Name)                            \
  const EnumNames& NamesOf(Name) {                    \
    static const EnumNames names = ListNames(Name()); \
    return names;                                     \
  }
EACH_ID(DEFINE_NAMES)
