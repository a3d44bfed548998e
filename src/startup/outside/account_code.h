// The code by which a player finds his account on any device: "K7QF-2M9X-4TPA-8WHD". Whoever has it has the account. So
// only he and the game server's login are told it, and it is never logged.
#pragma once
#include <string>

std::string NewAccountCode();
std::string AccountCodeOf(const std::string& name);  // always the same, and as hard to guess as the name is

// As it is written above, whatever he has typed between its signs. "" for a slip: a wrong sign, or two that have
// changed places, never make another code.
std::string ReadAccountCode(const std::string& typed);

// What is made of a code can't be read back, and neither of these tells the other.
std::string PlayerOfCode(const std::string& code);  // names him in his saves, on all his devices
std::string LockOfCode(const std::string& code);    // by which a server knows the code again
