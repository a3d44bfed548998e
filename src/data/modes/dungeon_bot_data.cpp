#include "data/modes/dungeon_bot_data.h"

#include "core/ids/artifacts.h"

DungeonBotData::DungeonBotData(const SlotDataTB& slot)
    : id(slot.heroData.id),
      quality(slot.heroData.quality),
      level(slot.heroData.level),
      index(slot.slotIndex),
      gears(slot.heroData.gears),
      artifact(slot.heroData.artifact),
      signatureItemLevel(slot.heroData.signatureItemLevel),
      bonusAttackTB(slot.heroData.bonusAttackTB),
      bonusHpTB(slot.heroData.bonusHpTB),
      hpRemaining(slot.heroData.hpRemaining) {}

BattleHeroData DungeonBotData::GetBattleHeroData() const {
  BattleHeroData hero;
  hero.id = id;
  hero.quality = quality;
  hero.level = level;
  hero.gears = gears;
  if (artifact && artifact->id != ArtifactID::None) hero.artifact = artifact;
  hero.signatureItemLevel = signatureItemLevel;
  hero.bonusAttackTB = bonusAttackTB;
  hero.bonusHpTB = bonusHpTB;
  hero.hpRemaining = hpRemaining;
  return hero;
}
