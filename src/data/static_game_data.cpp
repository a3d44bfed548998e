/*
 * Reads the game's tables by number, so that a caller can go through them one by one or load them
 * all. ReadTable hands the tables to Read, which touches the one at the asked position; that first
 * use makes the table, and it stays for the rest of the run. The includes are needed because
 * making a table takes its complete type, while the header only names it.
 */
#include "data/static_game_data.h"

#include "data/campaign/campaign_map.h"
#include "data/events/game_event_data.h"
#include "data/events/hero_evolution_data.h"
#include "data/events/roomy_card_game_data.h"
#include "data/goods/chest_product.h"
#include "data/goods/gear_data.h"
#include "data/goods/gemstone_data.h"
#include "data/goods/offer_data.h"
#include "data/goods/spin_data.h"
#include "data/items/item_data.h"
#include "data/missions/achievement_data.h"
#include "data/modes/arena_season_data.h"
#include "data/modes/dungeon_data.h"
#include "data/modes/guild_database.h"
#include "data/modes/mode_maze_data.h"
#include "data/modes/tower_floor_data.h"
#include "data/modes/world_boss_season.h"
#include "data/profile/account_level.h"
#include "data/profile/avatar_frame.h"
#include "data/profile/login_days.h"
#include "data/profile/vip_data.h"
#include "data/read_table.h"
#include "data/records/level_investment.h"
#include "data/records/login_8_days.h"
#include "data/records/package_data.h"
#include "data/records/selective_package.h"
#include "data/records/token_shop.h"
#include "data/relics/relic_data.h"
#include "data/talents/talent_data.h"
#include "data/units/artifact_data.h"
#include "data/units/faction_bonus.h"
#include "data/units/factions.h"
#include "data/units/guild_boss_data.h"
#include "data/units/level_up_cost.h"
#include "data/units/outfit_data.h"
#include "data/units/signature_item_data.h"
#include "data/units/static_unit_data.h"

namespace {
// Each member of StaticGameData takes one byte, so its size counts the tables.
template <class... Tables>
bool Read(std::size_t number, const StaticData<Tables>&... tables) {
  // A member that is added to StaticGameData but not passed by ReadTable stops the build here.
  // Only the number is compared, so pass each table once.
  static_assert((sizeof(tables) + ...) == sizeof(StaticGameData), "a table is missing in ReadTable");
  // Counts down to the wanted table and stops there: for 2 it compares 2, 1 and 0, then reads the
  // third. Past the last table nothing matches and the result is false.
  return ((number-- == 0 && (void(*tables), true)) || ...);
}
}  // namespace

// Every table stands here, so that a fault in any of them shows when the game starts and in the check.
bool ReadTable(std::size_t number) {
  // Holds no rows: the tables are statics of StaticData, so this object reaches the same ones as
  // any other.
  const StaticGameData all;
  return Read(number, all.campaign, all.units, all.guildBoss, all.items, all.accountLevels, all.heroLevelUpCost,
              all.turretLevelUpCost, all.castleLevelUpCost, all.dailyMissions, all.weeklyMissions, all.login30Days,
              all.achievements, all.offerPackages, all.campaignBundles, all.packageSteps, all.eventPackages,
              all.moneyPacks, all.idleRewardsProducts, all.itemProducts, all.chestProducts, all.selectivePackages,
              all.levelInvestment, all.battlePass, all.premiumPlans, all.subscriptions, all.removeAds, all.campaignGems,
              all.login8Days, all.tokenShops, all.spins, all.gemstones, all.talents, all.factions, all.factionBonusTB,
              all.attributes, all.gears, all.vip, all.avatarFrames, all.artifacts, all.signatureItems, all.relics,
              all.events, all.eventEvolutionData, all.roomyCardGame, all.arenaSeason, all.guildDatabase,
              all.worldBossSeason, all.dungeon, all.tower, all.maze, all.outfitCollectionBonus);
}

void StaticGameData::Load() {
  // Ends at the first number that has no table. An exception from a table leaves the loop, and
  // those after it stay unread.
  for (std::size_t i = 0; ReadTable(i);) ++i;
}
