#pragma once

bool TakeWindowEvents();  // hands them on as input; false when the player closes the window
