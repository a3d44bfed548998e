// The gallery of artifacts, and what the player does with one of them there or on a hero's screen.
#pragma once
#include "data/records/user_artifact_data.h"
#include "views/cells/cell_choice.h"

void OpenArtifactGallery();
void OpenArtifactUnlock(ArtifactID fragmentId);
void OpenArtifactUpgrade(int id);  // of the piece
void OpenArtifactWearer(int id);   // who shall wear the piece
void OpenArtifactChange(HeroID hero);

void LoadArtifactCell(CellChoice& cell, const UserArtifact& artifact, Action tapped);  // with its level and wearer
