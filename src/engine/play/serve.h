// The game's side of a playthrough: it plays what the playtest tool orders, frame after frame and without a window.
#pragma once

void ConnectPlaytest(int socket);  // from here on the tool hears all that is logged, and answers all requests
void ServePlaytest();              // plays until it is told to close or the tool is gone
