/*
 * Keeps the hero teams saved for each game mode and lists the arena's team hero by hero. Teams are
 * read through GetSavedTeamTB, which drops heroes that can no longer play and stores the shorter
 * team, so even a read can change the record. While a mode's TeamCarry is fresh, SaveTeamTB also
 * notes the team as the first one, which SendBackFirstTeam later puts back.
 */
#include "data/records/team_carry.h"
#include "data/records/user_artifact_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_hero.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"

namespace {
TurnBasedHeroData ForServer(const UserHero& hero, int slot) {
  TurnBasedHeroData data{.id = HeroID(hero.id),
                         .quality = Quality(int(hero.quality)),
                         .level = hero.level,
                         .index = slot,
                         .outfitId = hero.usingOutfit,
                         .gemstones = hero.addedGemstones,
                         .gears = hero.gears,
                         .signatureItemLevel = hero.signatureLevel};
  if (const UserArtifact* artifact = hero.GetEquippedArtifact()) {
    data.artifactId = artifact->sourceId;
    data.artifactLevel = artifact->GetLevel();
  }
  return data;
}

SavedTeamTB Strongest() {
  SavedTeamTB team;
  for (const UserHero* hero : User().heroes.GetHighestLevelHeroes(TeamDataTB::kPlaces))
    team[int(team.size())] = HeroID(hero->id);
  return team;
}
}  // namespace

SavedTeamTB UserChallengeData::GetSavedTeamTB(GameMode mode) {
  SavedTeamTB* saved = savedTeamTB.Find(mode);
  if (!saved) return {};
  const std::optional<TeamCarry> carry = TeamCarry::Of(mode);
  SavedTeamTB team;
  // Slots are kept, not closed up: if the hero in slot 1 of 0, 1 and 2 is gone, 0 and 2 remain.
  for (const auto& [slot, hero] : *saved)
    if (UserHero::Table().Find(hero) && (!carry || carry->IsAlive(hero))) team[slot] = hero;
  // The new team holds only entries of the saved one, so equal sizes mean that none was dropped.
  if (team.size() != saved->size()) {
    *saved = team;
    isDataChanged = true;
  }
  return team;
}

bool UserChallengeData::SaveTeamTB(GameMode mode, const SavedTeamTB& team) {
  if (const std::optional<TeamCarry> carry = TeamCarry::Of(mode); carry && carry->IsFresh()) {
    firstTeamTB[mode] = team;
    isDataChanged = true;
  }
  // With A and B saved and B dead, saving A alone returns false: GetSavedTeamTB has already cut
  // the team to A.
  if (HaveSameEntries(team, GetSavedTeamTB(mode))) return false;
  savedTeamTB[mode] = team;
  isDataChanged = true;
  return true;
}

void UserChallengeData::SendBackFirstTeam(GameMode mode) {
  if (!savedTeamTB.Has(mode) || TeamCarry::Of(mode)->IsFresh()) return;
  const SavedTeamTB* first = firstTeamTB.Find(mode);
  savedTeamTB[mode] = first ? *first : Strongest();  // older saves know none
  isDataChanged = true;
}

// ---- the arena's team, which others fight against
std::vector<TurnBasedHeroData> UserChallengeData::GetLastPlayedArenaTeamData() {
  const UserHeroData& heroes = User().heroes;
  SavedTeamTB team = GetSavedTeamTB(GameMode::ARENA);
  if (team.empty()) {
    team = Strongest();
    // Saved so that later calls keep to this team, even when stronger heroes have come.
    SaveTeamTB(GameMode::ARENA, team);
  }
  std::vector<TurnBasedHeroData> all;
  for (const auto& [slot, id] : team)
    if (const UserHero* hero = heroes.Find(id)) all.push_back(ForServer(*hero, slot));
  return all;
}
