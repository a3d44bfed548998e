// The game's side of a playthrough: it plays what the playtest tool orders, frame after frame and without a window.
#pragma once

// Obeys until it is told to close or the tool is gone. The first scene may be loaded before.
void ServePlaytest(int socket);
