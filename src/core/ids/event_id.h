// What is told on the game's event bus. The numbers follow the order.
#pragma once
#include "engine/base/enums.h"

ENUM(EventID, None, MasterInfoReconnect, NewDay, NewWeek, NewMonth, NewYear, ClosePopupIdleRewards, ChangeLanguage,
     ClosePopupHeroInfo, EvolveHero, BeginBattle, SpinStart, SpinEnd, CollectIdleRewards, OpenChest, ExchangeGold,
     CompleteMission, ClaimMissionReward, CompleteAchievement, AdjustGold, AdjustGem, BuyPremiumSuccess,
     BuyOfferSuccess, BuyBundleCampaignSuccess, TimeOutOffer, BuyKeyGemstoneRoyaleSuccess, BuyElementShopDone,
     BattlePassInfoChange, BuyPackageGokuSuccess, BuyPackageMonthly, BuyRemoveAdDone, BuyBattlePassMaze,
     BuySubscription, BuyPackageSale, BuyOutfitSuccess, ClickCardOutfit, EquipOutfit, UnequipOutfit, ReceiveVipPoint,
     ClaimVipRewards, ReceiveAccountExp, LevelUp, ChangeAvatar, ChangeName, ChangeFrame, InitModeDone, EndGame,
     UseActiveSkill, CollectGold, ToggleAutoFire, EnemyDie, EnemyDieByAttacker, EnemyTakeDamage, CastleTakeDamage,
     BeginTimer, RescueDone, SeraphinaReduceCooldown, BeginBattleTB, EndGameTB, HeroTakeDamageTB, HeroDieTB,
     HeroUseUltimateTB, HeroTakeHardCC, HeroReceiveHeal, BeginTutorial, CompleteTutorial, ReloadSceneLogin,
     BeginDragHero, EndDragHero, ClosePopupGemstone, RecoverTalentPoint, GetFacebookAvatarDone, LinkFacebookDone,
     UseRewardChoice, BuyTicketArenaDone, ChangeSummonWishlist, EquipGear, UnequipGear, ReplaceGear, ForgeGear,
     SellGear, UnlockArtifact, UpgradeUniversalArtifact, EquipArtifact, UnequipArtifact, OpenArtifactUpgrade,
     LevelUpArtifact, DismantleArtifact, SummonArtifact, ClaimArtifactGuarantee, EnhanceSignatureItem,
     DismantleHeroFragment, CreateGuild, JoinGuild, RequestJoinGuild, ViewGuildForApply, ViewTopGuild, ViewChangeLogo,
     GuildNotFound, AcceptMemberJoinGuild, SummerPoolAddedBall, EventItemChanged, CardBingoFlipDone,
     CardBingoExchangePrize, CardPairingFlipDone, CardPairingExchangePrize, BingoBlockAnimateDone, SummonHeroEvolution)
