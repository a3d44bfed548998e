// The way to the guild's screen.
#pragma once

void EnterGuild();  // tells the player what he lacks for it, else opens it
void OpenGuild();   // when the server has told his guild
