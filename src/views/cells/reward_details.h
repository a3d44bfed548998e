// What a cell tells of a reward that is more than a line of text.
#pragma once
#include "data/reward.h"

std::string TextAbout(const RewardData& reward);            // its name, and what it is for
std::string TextAboutReceived(const RewardData& reward);    // without what it would be for who had it already
std::string TextHeld(const RewardData& fragments);          // is their unit his, and how many does it take next
void TellOfArtifact(const RewardArtifactDetail& artifact);  // or of its fragments

// A hero's fragments open his page, whose arrows lead to the others among the choices.
void TellOfChoice(const RewardData& reward, const std::vector<RewardData>& choices);

// The collection of all outfits, and the one that it shows when it opens.
struct ViewedOutfit {
  static inline HeroID viewingHeroId{};
  static inline int viewingOutfitId = 0;
};
void OpenOutfitCollection(const RewardOutfitDetail& viewed);
