// Numbers, times and colours as players read them.
#pragma once
#include <string>

#include "core/ids/messages.h"
#include "engine/base/date_time.h"

std::string ToStringRate(float fraction, ColorText color = ColorText::NONE);  // 0.125: 12.5%
std::string ToShortString(std::int64_t number);                               // 12,345   1.23M   12,3 Mio.
std::string GetColorHexCode(const std::string& color);                        // "ember": FF6A55, for texts
std::string ToRomanNumeral(int number);                                       // I to VI; empty for others

std::string GetFormattedTimerShort(TimeSpan span);  // 49:05:09: hours, minutes, seconds
std::string GetFormattedTimerLong(TimeSpan span);   // 2 Days 1 Hour, in the player's language
std::string TimeAgo(TimeSpan passed);               // 3h ago, in the player's language; nothing before a second
std::string ToStringTimer(TimeSpan span);           // 59:59   01:00:00: for less than a day
std::string ToStringTimerTwo(TimeSpan span);        // 01d 00h   05h 10m   00m 59s; not used yet
std::string ToStringDDMMYYYY(DateTime date);        // 24/12/2024; not used yet
