// The switches and the events' schedule that the server tells its games, until an operator publishes others.
#pragma once
#include <string>

#include "engine/base/date_time.h"

std::string MakeRemoteConfig(DateTime now, const std::string& serverAddress);
