// The way into a battle of the campaign, of the stage that DynamicValue names: over the screen on which the team is
// chosen, as soon as there is a choice.
#pragma once

void BeginCampaignBattle();
