// What a player has waited for before the program began.
#pragma once

float LoadedBefore();  // the share of the title's bar that is full by then: on a page the game's files come first
