// The screens at the end of a fight in dungeon, tower or maze, or against the guild's boss. They come half a second
// after the last blow, and lead back to where the fight was chosen.
#pragma once
#include "core/ids/home.h"
#include "core/ui/base_ui.h"
#include "data/reward.h"

void ShowVictoryTB(const std::vector<RewardData>& rewards);  // which were paid already
void ShowDefeatTB();
void ShowResultGuildBoss(float totalDamage, int orbs, const std::vector<RewardData>& rewards);

// ---- what they share with those after a battle against a player
void OpenResultTB(const Action& open);  // that half second later
void PlayResultTB(const char* result);  // a sound, instead of the music
void GoHomeFromTB(HomeNavigation target);

class DefeatScreenTB : public BaseUI {  // with the ways to grow stronger
public:
  FIELDS_OF(BaseUI, txReason, btGoUpgradeHeroes, btGoUpgradeTalent)
  void OnCreate() override;
  void OnEnable() override;

protected:
  void ShowReason();

private:
  Ref<Text> txReason;  // what the fight knows of why
  Ref<Button> btGoUpgradeHeroes, btGoUpgradeTalent;
};
