/*
 * Defines the one save that User() and the records share.
 */
#include "data/user_data.h"

UserData GameData::userData;
