// Of two saves of one player, as two phones or a phone and the server have them, one may have all of the other. Then
// nobody is asked which one to keep.
#pragma once
#include <string>

// Whoever goes on with the first one misses nothing of the other, but for what was paid for there.
bool HasAllOfSave(const std::string& wholeSave, const std::string& other);
