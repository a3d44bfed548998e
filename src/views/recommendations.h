// Offers that the game shows by itself, after battles and on the home screen.
#pragma once

// Opens the first one that fits, or none: two minutes apart, and each once until the game ends.
void ShowRecommendPopup();
