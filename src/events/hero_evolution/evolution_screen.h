// The screen of a featured hero: cells/evolution_screen, named for each hero by ui/ui_event_hero_evolution_<his id>.
// The popups in it learn their hero from here.
#pragma once
#include "core/ui/base_ui.h"
#include "engine/ui/bar.h"
#include "events/hero_evolution/evolution_rules.h"

class LEventHeroEvolution : public BaseUI {
public:
  HeroID heroId{};
  Ref<BaseUI> popupShop;
  static LEventHeroEvolution& Around(const Component& part);
  EvolutionRules Rules() const { return EvolutionRules(heroId); }

  void Back() override;
  void CheckNotify() override;

  FIELDS_OF(BaseUI, heroId, popupShop, popupSummon, btBack, btInfo, btScroll, btShop, objNotifySummon, notifyHero,
            txTimeLeft, icFaction, txHeroName, figure, imgProgress, heroCells, elements)
  void OnCreate() override;
  void OnEnable() override;

private:
  Ref<BaseUI> popupSummon;
  Ref<Button> btBack, btInfo, btScroll, btShop;
  Ref<Object> objNotifySummon, notifyHero;
  Ref<Text> txTimeLeft, txHeroName;
  Ref<Image> icFaction;
  Ref<Puppet> figure;
  Ref<Bar> imgProgress;
  Ref<Cells> heroCells, elements;

  void ShowHero();
  void Reload();
  void ShowCurrentStep();
};

std::string EvolutionEndsIn(HeroID heroId);  // empty when his weeks are over
