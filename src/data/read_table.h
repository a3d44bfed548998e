// All tables at once take longer than a frame. Whoever shows something meanwhile reads one after the other.
#pragma once
#include <cstddef>

bool ReadTable(std::size_t number);  // of StaticGameData, from 0 on; false: there are no more
