// All tables of the game: GameData::staticData.items->GetData(ItemType::GOLD). Who asks includes the table's header.
// A table is read when it is first asked for, so a test reads only what it uses; the game reads all while it starts.
#pragma once
#include "engine/base/content_files.h"

// A table reads itself in its constructor, or is a FIELDS class that names its file: kFile = "tables/castle_costs".
template <class Table>
class StaticData {
public:
  const Table* operator->() const { return &**this; }
  const Table& operator*() const {
    static const Table& table = *Make();  // stays until the program ends: so do the pointers to its rows
    return table;
  }

private:
  static const Table* Make() {
    if constexpr (requires { Table::kFile; })
      return new Table(LoadContent<Table>(Table::kFile));
    else
      return new Table;
  }
};

struct StaticGameData {
  StaticData<struct StaticCampaignData> campaign;
  StaticData<struct StaticUnitData> units;
  StaticData<struct GuildBossData> guildBoss;
  StaticData<struct StaticItemData> items;
  StaticData<struct StaticAccountLevelData> accountLevels;
  StaticData<struct StaticHeroLevelUpCostData> heroLevelUpCost;
  StaticData<struct StaticTurretLevelUpCostData> turretLevelUpCost;
  StaticData<struct StaticCastleLevelUpCostData> castleLevelUpCost;
  StaticData<struct StaticDailyMissionData> dailyMissions;
  StaticData<struct StaticWeeklyMissionData> weeklyMissions;
  StaticData<struct StaticLogin30DayData> login30Days;
  StaticData<struct StaticAchievementData> achievements;
  StaticData<struct StaticOfferPackageData> offerPackages;
  StaticData<struct StaticBundleCampaignData> campaignBundles;
  StaticData<struct StaticPackageSaleData> packageSteps;
  StaticData<struct StaticEventPackageData> eventPackages;
  StaticData<struct StaticMoneyPackData> moneyPacks;
  StaticData<struct StaticIdleRewardsProductData> idleRewardsProducts;
  StaticData<struct StaticItemProductData> itemProducts;
  StaticData<struct StaticChestProductData> chestProducts;
  StaticData<struct StaticSelectivePackageData> selectivePackages;
  StaticData<struct LevelInvestmentData> levelInvestment;
  StaticData<struct BattlePassData> battlePass;
  StaticData<struct StaticPremiumPlanData> premiumPlans;
  StaticData<struct StaticSubscriptionData> subscriptions;
  StaticData<struct RemoveAdsData> removeAds;
  StaticData<struct DataPackageCampaignGem> campaignGems;
  StaticData<struct Login8DayCalendar> login8Days;
  StaticData<struct StaticTokenShopData> tokenShops;
  StaticData<struct StaticSpinData> spins;
  StaticData<struct StaticGemstoneData> gemstones;
  StaticData<struct StaticTalentData> talents;
  StaticData<struct StaticFactionData> factions;
  StaticData<struct FactionBonusDataTB> factionBonusTB;
  StaticData<struct StaticAttributeData> attributes;
  StaticData<struct StaticGearData> gears;
  StaticData<struct StaticVipData> vip;
  StaticData<struct StaticAvatarFrameData> avatarFrames;
  StaticData<struct StaticArtifactData> artifacts;
  StaticData<struct StaticSignatureItemData> signatureItems;
  StaticData<struct StaticRelicData> relics;
  StaticData<class StaticEventData> events;
  StaticData<struct EventHeroEvolutionData> eventEvolutionData;
  StaticData<struct RoomyCardGameData> roomyCardGame;
  StaticData<struct ArenaSeasonData> arenaSeason;
  StaticData<struct GuildDatabase> guildDatabase;
  StaticData<struct WorldBossSeasonData> worldBossSeason;
  StaticData<struct DungeonData> dungeon;
  StaticData<struct TowerData> tower;
  StaticData<struct ModeMazeData> maze;
  StaticData<struct OutfitCollectionBonusData> outfitCollectionBonus;

  static void Load();  // reads them all
};
