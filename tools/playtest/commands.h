// What scripts can say. A new command is one function and one row in commands.cpp.
#pragma once
class Playthrough;
class Words;

void RunCommand(Playthrough& play, Words& words);

// Those that look into the store.
void Save(Playthrough& play, Words& words);
void Note(Playthrough& play, Words& words);
void PrintSave(Playthrough& play, Words& words);
void ExpectSave(Playthrough& play, Words& words);
void ExpectNoSave(Playthrough& play, Words& words);
void ExpectCount(Playthrough& play, Words& words);
void ExpectChanged(Playthrough& play, Words& words);
