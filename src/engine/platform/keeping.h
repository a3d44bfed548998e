// How long this device keeps what he has won while he is away. An iPhone's browser deletes what a page has kept after
// seven days of use without a visit, unless the page is on the home screen. Only over https can it be put there.
#pragma once

enum class Keeping { FOR_GOOD, A_WEEK, A_WEEK_UNLESS_ON_HOME_SCREEN };
Keeping KeepingHere();
