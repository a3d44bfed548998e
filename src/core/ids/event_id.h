// What is told on the game's event bus, and what is posted with it. The numbers follow the order.
// Some are not used yet.
#pragma once
#include <string>
#include <vector>

#include "core/ids.h"

template <class T>
class Ref;
class BaseUnit;
struct GuildInfo;
struct HardCCTakenData;
struct LevelUpData;
struct OfferPackageData;
struct ProcessedAttackData;
struct ProcessedAttackDataTB;
enum class GameMode : int;
enum class PoolBallType : int;
enum class SubscriptionPackID : int;

// An event without its type, for whoever only wants to know that it happens.
struct AnyEvent {
  int number = 0;
  const char* name = "";
};
template <class... Posted>
struct Event : AnyEvent {};

struct EventID {
#define EVENT(Name, ...) static constexpr Event<__VA_ARGS__> Name = {{__LINE__ - kNone, #Name}}
  static constexpr int kNone = __LINE__ + 1;
  EVENT(None);
  EVENT(MasterInfoReconnect);
  EVENT(NewDay);
  EVENT(NewWeek);
  EVENT(NewMonth);
  EVENT(NewYear);
  EVENT(ClosePopupIdleRewards);
  EVENT(ChangeLanguage);
  EVENT(ClosePopupHeroInfo);
  EVENT(EvolveHero);
  EVENT(BeginBattle, GameMode);
  EVENT(SpinStart);
  EVENT(SpinEnd, int);
  EVENT(CollectIdleRewards);
  EVENT(OpenChest, int);
  EVENT(ExchangeGold);
  EVENT(CompleteMission);
  EVENT(ClaimMissionReward);
  EVENT(CompleteAchievement);
  EVENT(AdjustGold, int);
  EVENT(AdjustGem, int);
  EVENT(BuyPremiumSuccess);
  EVENT(BuyOfferSuccess, const OfferPackageData*);
  EVENT(BuyBundleCampaignSuccess);
  EVENT(TimeOutOffer, const OfferPackageData*);
  EVENT(BuyKeyGemstoneRoyaleSuccess);
  EVENT(BuyElementShopDone);
  EVENT(BattlePassInfoChange);
  EVENT(BuyPackageGokuSuccess);
  EVENT(BuyPackageMonthly);
  EVENT(BuyRemoveAdDone);
  EVENT(BuyBattlePassMaze);
  EVENT(BuySubscription, SubscriptionPackID);
  EVENT(BuyPackageSale);
  EVENT(BuyOutfitSuccess);
  EVENT(ClickCardOutfit);
  EVENT(EquipOutfit);
  EVENT(UnequipOutfit);
  EVENT(ReceiveVipPoint, int);
  EVENT(ClaimVipRewards);
  EVENT(ReceiveAccountExp, int);
  EVENT(LevelUp, LevelUpData);
  EVENT(ChangeAvatar);
  EVENT(ChangeName);
  EVENT(ChangeFrame);
  EVENT(InitModeDone);
  EVENT(EndGame, bool);
  EVENT(UseActiveSkill, int);
  EVENT(CollectGold, float);
  EVENT(ToggleAutoFire, bool);
  EVENT(EnemyDie, Ref<BaseUnit>);
  EVENT(EnemyDieByAttacker, ProcessedAttackData);
  EVENT(EnemyTakeDamage, ProcessedAttackData);
  EVENT(CastleTakeDamage);
  EVENT(BeginTimer);
  EVENT(RescueDone);
  EVENT(SeraphinaReduceCooldown, float);
  EVENT(BeginBattleTB);
  EVENT(EndGameTB, bool);
  EVENT(HeroTakeDamageTB, ProcessedAttackDataTB);
  EVENT(HeroDieTB, ProcessedAttackDataTB);
  EVENT(HeroUseUltimateTB, int);
  EVENT(HeroTakeHardCC, HardCCTakenData);
  EVENT(HeroReceiveHeal, int);
  EVENT(BeginTutorial, TutorialType);
  EVENT(CompleteTutorial, TutorialType);
  EVENT(ReloadSceneLogin);
  EVENT(BeginDragHero);
  EVENT(EndDragHero);
  EVENT(ClosePopupGemstone);
  EVENT(RecoverTalentPoint, int);
  EVENT(GetFacebookAvatarDone);
  EVENT(LinkFacebookDone);
  EVENT(UseRewardChoice);
  EVENT(BuyTicketArenaDone);
  EVENT(ChangeSummonWishlist);
  EVENT(EquipGear, GearID);
  EVENT(UnequipGear, GearID);
  EVENT(ReplaceGear, GearID);
  EVENT(ForgeGear, GearID);
  EVENT(SellGear, GearID);
  EVENT(UnlockArtifact);
  EVENT(UpgradeUniversalArtifact);
  EVENT(EquipArtifact);
  EVENT(UnequipArtifact);
  EVENT(OpenArtifactUpgrade);
  EVENT(LevelUpArtifact);
  EVENT(DismantleArtifact);
  EVENT(SummonArtifact);
  EVENT(ClaimArtifactGuarantee);
  EVENT(EnhanceSignatureItem);
  EVENT(DismantleHeroFragment);
  EVENT(CreateGuild);
  EVENT(JoinGuild);
  EVENT(RequestJoinGuild);
  EVENT(ViewGuildForApply, GuildInfo);
  EVENT(ViewTopGuild);
  EVENT(ViewChangeLogo);
  EVENT(GuildNotFound);
  EVENT(AcceptMemberJoinGuild, std::string);
  EVENT(SummerPoolAddedBall, std::vector<PoolBallType>);
  EVENT(EventItemChanged);
  EVENT(CardBingoFlipDone);
  EVENT(CardBingoExchangePrize);
  EVENT(CardPairingFlipDone);
  EVENT(CardPairingExchangePrize);
  EVENT(BingoBlockAnimateDone);
  EVENT(SummonHeroEvolution);
  EVENT(PlayerChanged);
#undef EVENT
};
