// Heroes and turrets as cards, in the lists where the player picks them: content/cells/hero_card.json,
// turret_card.json. Each shows the player's own one, or how he would come to a player who lacks him.
#pragma once
#include "core/ui/dot.h"
#include "engine/ui/bar.h"
#include "views/cells/cell_look.h"

std::string TierSprite(Tier tier);  // the sign "SR"

class CardUnit : public Component {
public:
  void SetDot(Dot dot) { ShowDot(*notify, dot); }

  std::string paper = "ui/card";  // in the colour of the unit's quality
  FIELDS(paper, look, level, star, faction, notify, highlight)
  void OnCreate() override;

protected:
  Ref<Puppet> look;
  Ref<Text> level;
  std::vector<Ref<Image>> star;
  Ref<Image> faction;
  Ref<Object> notify, highlight;
  Action tapped;  // without one, the card lets taps through

  void Show(const CellLook& shown, int shownLevel);
};

class CardHeroSmall : public CardUnit {
public:
  // Hides itself when the game has no such hero. An outfit shows when it is asked for and worn.
  void Init(HeroID id, std::function<void(HeroID)> clickAction = nullptr, bool showOutfitAvatar = false);
  void Select(bool on) { highlight->SetShown(on); }
  void SetHpPercent(float share);  // shows the bar, and at 0 that he is dead; a tap tells it if nothing else does

  HeroID heroId{};
  FIELDS_OF(CardUnit, tier, hp, dead)

private:
  Ref<Image> tier;
  Ref<Bar> hp;
  Ref<Object> dead;
};

class CardTurret : public CardUnit {
public:
  void Init(TurretID id, std::function<void(TurretID)> clickAction = nullptr);
  void Highlight(bool on) { highlight->SetShown(on); }

  TurretID turretId{};
  FIELDS_OF(CardUnit, turretName)

private:
  Ref<Text> turretName;
};
