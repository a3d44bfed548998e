#include "battle_realtime/bosses/charge_trigger.h"

COMPONENT(ChargeTrigger)
