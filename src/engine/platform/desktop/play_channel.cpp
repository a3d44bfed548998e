/*
 * Sends and receives lines of text over a socket. Bytes gather in `received` until a line is
 * whole, so lines that came together are handed out one by one without a new read. After
 * `isClosed` nothing more is sent or read, but whole lines still come out.
 */
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>

#include "engine/play/protocol.h"

PlayChannel::~PlayChannel() { close(socket); }

void PlayChannel::SendLine(std::string line) {
  line += '\n';
  for (std::size_t sent = 0; sent < line.size() && !isClosed;) {
    const ssize_t count = send(socket, line.data() + sent, line.size() - sent, MSG_NOSIGNAL);
    if (count > 0)
      sent += std::size_t(count);
    else if (errno != EINTR)
      isClosed = true;
  }
}

bool PlayChannel::WaitForData() const {
  pollfd wanted{.fd = socket, .events = POLLIN, .revents = 0};
  while (true) {
    int milliseconds = -1;
    if (timeLimit) {
      const auto left = *timeLimit - std::chrono::steady_clock::now();
      // Rounded up, as .4 ms cut to 0 would give up before the limit. A limit in the past gives 0;
      // -1 waits without end.
      milliseconds = int(std::max<std::int64_t>(0, std::chrono::ceil<std::chrono::milliseconds>(left).count()));
    }
    const int ready = poll(&wanted, 1, milliseconds);
    if (ready >= 0 || errno != EINTR) return ready > 0;
  }
}

std::optional<std::string> PlayChannel::ReceiveLine() {
  while (true) {
    if (const std::size_t end = received.find('\n'); end != received.npos) {
      std::string line = received.substr(0, end);
      received.erase(0, end + 1);
      return line;
    }
    if (isClosed || !WaitForData()) return {};
    char part[65536];
    const ssize_t count = recv(socket, part, sizeof part, 0);
    if (count > 0)
      received.append(part, std::size_t(count));
    else if (count == 0 || errno != EINTR)
      isClosed = true;
  }
}
