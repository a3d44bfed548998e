/*
 * Plays a widget's sound through the game's own player if one is set, else from one shared source,
 * where a name without a sound is skipped.
 */
#include "engine/ui/widget_sound.h"

#include "engine/sound/sound.h"

namespace {
std::function<void(const std::string&)>& Player() {
  static auto& player = *new std::function<void(const std::string&)>;
  return player;
}
}  // namespace

void PlayWidgetSound(const std::string& name) {
  static SoundSource& source = *new SoundSource;
  if (name.empty()) return;
  if (Player())
    Player()(name);
  else if (HasSound(name))
    source.PlayOnce(name);
}

void SetWidgetSounds(std::function<void(const std::string& name)> play) { Player() = std::move(play); }
