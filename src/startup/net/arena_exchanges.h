// Where the player's arena record and the game server meet.
#pragma once
#include <functional>

#include "data/modes/player_arena_data.h"
#include "data/records/user_challenge_data.h"
#include "data/user_data.h"

std::string GetCurrentLeagueStringArena();  // as the server names the one that he plays in now
std::string SeasonOfLastMatch();            // the one that is on may have begun since; before his first match it counts

void CheckArena();                                          // after loading: a match that was left counts as lost
void ChargeQuitPenalty(const std::function<void()>& done);  // once, however often it is asked for
void SaveTeamArena(const SavedTeamTB& team);                // here and on the server, where others fight against it

// Another player's profile, from the game server or from the last two minutes. None when it can't be had.
void GetArenaDataById(const std::string& id, std::function<void(const PlayerArenaData*)> answer);
