// What scripts can say. A new command is a function declared here and a row in commands.cpp.
#pragma once
class Playthrough;
class Words;

void RunCommand(Playthrough& play, Words& words);
void PrintHelp();

using CommandFunction = void(Playthrough& play, Words& words);

// game_commands.cpp: the program, its time, fingers and keys
CommandFunction Seed, ScreenSize, Limit;
CommandFunction Clock, ClockOfDevice, ClockOfServer, Wait, Until, Sleep;
CommandFunction Start, Restart, Kill, Phone;
CommandFunction Tap, Touch, Drag, Swipe, Type, Keys, Back;

// monkey.cpp
CommandFunction Monkey;

// look_commands.cpp: what shows and what was logged
CommandFunction ExpectWidget, ExpectNoWidget, ExpectLog, ExpectNoLog, AllowError;
CommandFunction PrintWidget, PrintScreen, PrintLog, Picture, Record;

// film.cpp
CommandFunction Film;

// store_commands.cpp: what is saved
CommandFunction Save, Note, ExpectSave, ExpectNoSave, ExpectCount, ExpectChanged, PrintSave;

// server_commands.cpp: what servers and other services answer
CommandFunction Server, ServerDelay, ServerDown, ServerUp, ServerAsProgram, ExpectRequest, Service;
