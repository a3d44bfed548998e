#include "data/modes/player_arena_data.h"

BattleHeroData TurnBasedHeroData::GetBattleHeroData() const {
  BattleHeroData hero;
  hero.id = id;
  hero.quality = quality;
  hero.level = level;
  hero.outfitId = outfitId;
  hero.SetGemstones(gemstones);
  hero.SetGears(gears);
  if (artifactId > 0) hero.artifact = {.id = artifactId, .level = artifactLevel};
  hero.signatureItemLevel = signatureItemLevel;
  return hero;
}
