// The server believes nothing that it is sent. What breaks a limit is refused with a reason.
#pragma once
#include <cstdint>
#include <stdexcept>
#include <string>

struct ServerRefusal : std::runtime_error {  // its text is for the game: "guild's name exists"
  explicit ServerRefusal(const std::string& message, int status = 400) : runtime_error(message), status(status) {}
  int status;
};

inline constexpr std::size_t kMostAddressBytes = 1024;
inline constexpr std::size_t kMostRequestBytes = 16 * 1024;
inline constexpr std::size_t kMostSaveBytes = 512 * 1024;

void Require(bool isSo, const std::string& orElse, int status = 400);
void RequireWithin(std::string_view what, std::int64_t number, std::int64_t least, std::int64_t most);
void RequireShallow(const std::string& json);  // reading goes down once for each bracket
void RequireText(std::string_view what, const std::string& text, int mostLetters);  // whole letters, and line breaks

// Names are put into the game's own sentences, so they hold no tags.
std::string PlainName(const std::string& name);
void RequireFace(const std::string& name, int level, int avatarId, int frameId);  // all that lists show of a player
