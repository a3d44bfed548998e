// The way to the chat's screen.
#pragma once

void OpenChat();       // in the room that it showed last
void OpenGuildChat();  // in his guild's
