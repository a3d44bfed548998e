// While an event runs, battles and missions also pay what it is played with, a few times a day.
//   ItemUtils::Receive(WithEventEarnings(GetWinRewards(), EventSource::WORLD_BOSS), "mode_world_boss");
#pragma once
#include "data/events/game_event_data.h"

// Counts what it adds as earned today: the caller has to give it.
std::vector<RewardData> WithEventEarnings(std::vector<RewardData> rewards, EventSource source);
