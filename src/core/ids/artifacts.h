// What a hero wears beside his gear. The numbers are stored.
#pragma once
#include "core/ids.h"

IDS(ArtifactID, None,
    // common
    MoorLantern = 1, HeatherCharm, CrowFeather, PeatDrum,
    // rare
    EmberCrown = 11, OakenHeart, StormFork, TidalConch,
    // rarest
    ChaliceOfDawn = 21, MirrorOfDusk,
    // fragments that fit every artifact of a tier
    UniversalR = 1000, UniversalSR, UniversalSSR)
