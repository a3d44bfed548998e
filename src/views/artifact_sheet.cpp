/*
 * Fills a sheet with an artifact's picture, name, progress and bonuses. Load looks the id up in
 * the artifact table, and what it finds there decides which parts show. The progress bar counts
 * either fragments or levels, each through a method of its own.
 */
#include "views/artifact_sheet.h"

#include <algorithm>

#include "core/localize_manager.h"
#include "data/records/user_artifact_data.h"
#include "data/units/artifact_data.h"
#include "data/units/factions.h"
#include "data/units/unit_quality.h"
#include "data/user_data.h"

COMPONENT(ArtifactSheet)

namespace {
std::string WhatItsFactionGets(const ArtifactData& artifact) {
  // The empty text makes Load hide the note.
  if (!artifact.arenaFactionModifier) return "";
  const FactionData& faction = *GameData::staticData.factions->GetData(artifact.faction);
  return Localize("<color={0}>{1}</color> heroes also get in the arena: {2}", "#" + faction.TextColor(),
                  Localize(faction.factionName), StatsUtils::GetText(*artifact.arenaFactionModifier));
}
}  // namespace

void ArtifactSheet::Load(const RewardArtifactDetail& shown) {
  const RewardData reward(shown);
  // Null means universal fragments: the tier and the note then come from ArtifactUtils, and the
  // bonuses are hidden.
  const ArtifactData* artifact = GameData::staticData.artifacts->Find(shown.id);
  const Tier tier = artifact ? artifact->tier : ArtifactUtils::TierOfUniversal(shown.id);
  cell->Show(LookOf(reward));
  textName->text = reward.GetName();
  textKind->text = artifact ? Localize("{0} artifact", GetTierLabel(tier)) : "";  // else the name says it
  shown.IsFragment() ? ShowFragments(shown.id) : ShowLevel(tier, shown.exp);

  bonuses->object.SetShown(artifact);
  textNote->text = artifact ? WhatItsFactionGets(*artifact) : ArtifactUtils::GetUniversalNote(shown.id);
  textNote->object.SetShown(!textNote->text.empty());
  if (!artifact) return;
  const ArtifactTierData& levels = artifact->GetTierData();
  // With showsNext, level 3 of 10 is compared with 4. At level 10 `next` stays 10, so nothing past
  // the table is asked for.
  const int level = levels.GetLevel(shown.exp), next = showsNext ? std::min(level + 1, levels.GetMaxLevel()) : level;
  const auto told = [=](bool isTurnBased) {
    return StatsUtils::GetText(artifact->GetModifiers(level, FactionType::NONE, isTurnBased),
                               artifact->GetModifiers(next, FactionType::NONE, isTurnBased));
  };
  bonuses->Load(told(false), told(true));
}

void ArtifactSheet::ShowFragments(ArtifactID id) {
  const int held = User().artifacts.GetFragments(id), needed = ArtifactUtils::GetRequiredFragments(id);
  // The bar stops at full while the text goes on: 30 of 20 fills it and reads 30/20.
  progress->value = std::min(float(held) / float(needed), 1.f);
  textProgress->text = Localize("Fragments: {0}/{1}", held, needed);
}

void ArtifactSheet::ShowLevel(Tier tier, int exp) {
  const ArtifactTierData& levels = *GameData::staticData.artifacts->tiers.GetData(tier);
  // Counts whole levels, so level 5 of 20 fills a quarter and experience within a level doesn't
  // move the bar.
  progress->value = float(levels.GetLevel(exp)) / float(levels.GetMaxLevel());
  textProgress->text = Localize("Lv. {0} / {1}", levels.GetLevel(exp), levels.GetMaxLevel());
}
