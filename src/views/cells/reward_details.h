// What a cell tells of a reward that is more than a line of text.
#pragma once
#include "data/reward.h"

std::string TextAbout(const RewardData& reward);            // its name, and what it is for
std::string TextAboutReceived(const RewardData& reward);    // without what it would be for who had it already
void TellOfArtifact(const RewardArtifactDetail& artifact);  // or of its fragments

// The collection of all outfits, and the one that it shows when it opens.
struct ViewedOutfit {
  static inline HeroID viewingHeroId{};
  static inline int viewingOutfitId = 0;
};
void OpenOutfitCollection(const RewardOutfitDetail& viewed);
