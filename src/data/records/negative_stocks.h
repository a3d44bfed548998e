// No play leads to less than nothing, but a damaged or edited save may hold it, and it would eat what is earned next.
#pragma once

class UserData;

void ClearNegativeStocks(UserData& user);  // not the events' currencies: those may be owed
