#include "battle_realtime/bosses/charge_trigger.h"

#include "battle_realtime/bosses/base_boss.h"

COMPONENT(ChargeTrigger)

void ChargeTrigger::Begin(float times) {
  pace = times;
  object.Show();
}

void ChargeTrigger::OnFrame() { object.Parent()->Get<BaseBoss>().RunDown(pace); }
