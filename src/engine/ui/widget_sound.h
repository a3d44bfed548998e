// The sounds of buttons and toggles.
#pragma once
#include <functional>
#include <string>

void PlayWidgetSound(const std::string& name);  // nothing for an empty name

// The game may play them its own way; null: plainly.
void SetWidgetSounds(std::function<void(const std::string& name)> play);
