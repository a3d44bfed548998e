#include "data/modes/player_arena_data.h"

#include <algorithm>

#include "core/debug_custom.h"
#include "core/master_info.h"
#include "core/static_value.h"
#include "data/profile/vip_data.h"
#include "data/talents/talent_data.h"
#include "data/units/outfit_data.h"
#include "data/units/static_unit_data.h"

namespace {
bool IsDuplicateSlotIndex(const std::vector<TurnBasedHeroData>& heroes) {
  for (int slot = 0; slot < TeamDataTB::kPlaces; ++slot) {
    if (std::ranges::count(heroes, slot, &TurnBasedHeroData::index) < 2) continue;
    DebugCustom::LogFormat("Duplicate slot index={0}", slot);
    return true;
  }
  return false;
}
}  // namespace

BattleHeroData TurnBasedHeroData::GetBattleHeroData() const {
  BattleHeroData hero;
  hero.id = id;
  hero.quality = quality;
  hero.level = level;
  hero.outfitId = outfitId;
  hero.SetGemstones(gemstones);
  hero.SetGears(gears);
  if (artifactId > 0) hero.artifact = {.id = ArtifactID(artifactId), .level = artifactLevel};
  hero.signatureItemLevel = signatureItemLevel;
  return hero;
}

int PlayerArenaData::GetDailyPlayed() const {
  return dailyPlayed.ValueOr(MasterInfo::GetCurrentDateTime().StartOfDay(), 0);
}

int PlayerArenaData::GetTalentLevels() const {
  std::int64_t sum = 0;
  for (const auto& [talent, reached] : talents) sum += reached;
  return int(sum);
}

TeamDataTB PlayerArenaData::GetTeam() const {
  const StaticGameData& tables = GameData::staticData;
  TeamDataTB team{.otherModifiers = TalentUtils::GetModifierForAlly(TalentUtils::ConvertTalentData(talents)) +
                                    tables.outfitCollectionBonus->GetOwnedModifiers(ownedOutfits)};
  const VipData* vip = tables.vip->Find(VipUtils::GetVipByPoint(vipPoints));
  const bool isByPosition = IsDuplicateSlotIndex(heroes);
  for (int position = 0; position < int(heroes.size()); ++position) {
    const TurnBasedHeroData& stored = heroes[std::size_t(position)];
    const int slot = isByPosition ? position : stored.index;
    if (slot < 0 || slot >= TeamDataTB::kPlaces || !tables.units->heroes.Find(stored.id)) continue;
    BattleHeroData hero = stored.GetBattleHeroData();
    hero.level = std::clamp(hero.level, 1, StaticValue::MAX_LEVEL_UPGRADE_TEAM);
    if (vip) {
      hero.bonusAttackTB += vip->pvpAttackBonus;
      hero.bonusHpTB += vip->pvpHpBonus;
    }
    team.slots.push_back({slot, std::move(hero)});
  }
  return team;
}

int PlayerArenaData::GetTotalCombatPower() const { return int(GetTeam().GetBattlePower()); }
