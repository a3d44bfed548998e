// A page has no sockets: whoever runs it for the playtest tool carries the lines.
#include <cstdlib>

#include "engine/play/protocol.h"

extern "C" {  // library.js
void TellPlaytest(const char* line);
char* HearPlaytest();  // waits; null when the tool is gone
}

PlayChannel::~PlayChannel() = default;
void PlayChannel::SendLine(std::string line) { TellPlaytest(line.c_str()); }
std::optional<std::string> PlayChannel::ReceiveLine() {
  const std::unique_ptr<char, void (*)(void*)> line(HearPlaytest(), std::free);
  return line ? std::optional<std::string>(line.get()) : std::nullopt;
}
