// The ids of all that the game grows by. Who only passes one on needs no more than this; their names stand in
// core/ids/heroes.h and so on, so that a new hero rebuilds only what names heroes.
#pragma once
#include "engine/base/enums.h"

#define EACH_ID(Do)                                                                                             \
  Do(ArtifactID) Do(AvatarFrameId) Do(EnemyID) Do(GameEvent) Do(GearID) Do(GearSetID) Do(GemstoneID) Do(HeroID) \
      Do(ItemType) Do(OfferPackageID) Do(RelicID) Do(TalentID) Do(TurretID) Do(TutorialType)

#define DECLARE_ID(Name) \
  enum class Name : int; \
  const EnumNames& NamesOf(Name);
EACH_ID(DECLARE_ID)
#undef DECLARE_ID

// Names them, as ENUM does: IDS(HeroID, NONE, DALTON, PAVEL)
#define IDS(Name, ...)                                                    \
  enum class Name : int { __VA_ARGS__ };                                  \
  [[maybe_unused]] inline EnumNames ListNames(Name) {                     \
    return EnumNames(#Name, #__VA_ARGS__, [] { EnumValue __VA_ARGS__; }); \
  }
