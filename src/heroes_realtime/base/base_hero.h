// A hero on the castle's wall: he shoots at the nearest enemy in his reach, and casts his active skill when its button
// is pressed. His model in content/models/battle/heroes/ says what he shoots and how he casts; what no other hero does
// is his kit (hero_kit.h). Without a kit he is a plain BaseHero.
#pragma once
#include "battle_realtime/combat/base_player.h"
#include "data/units/battle_data.h"

class BaseHero : public BasePlayer {
public:
  int Outfit() const { return battleData.outfitId; }
  void Init(int unitId) override;  // as the player's team has him
  void Active(Vec2 place) override;
  void OnFrame() override;
  void UseActiveSkill(Vec2 point) override;  // nothing while he still casts
  void Stun() override;

  FIELDS_OF(BasePlayer, isAiming, isFacingSkill, isSkillLed, animSkill, releaseSeconds, castSeconds, isSkillTold)

protected:
  BattleHeroData battleData;
  Vec2 skillDestination;  // where the player has aimed
  bool isPlayingSkill = false;

  int slotIndex = -1;  // on the wall, from the left

  // ---- for kits
  virtual void BeginCast() {}  // what shows from the button on
  virtual void CastSkill() {}  // what the skill does when the hero releases it
  void CompleteSkill();        // for those whose casts last as long as their skills
  // He turns there and raises his weapon, in one of five poses: up to so many degrees from up for all but the lowest.
  using Poses = std::array<float, 4>;
  void FaceTo(Vec2 point, const Poses& poses = {10, 25, 60, 75});
  void Vanish();  // from the wall, until Reappear; he neither aims nor shoots while he casts
  void Reappear();
  // And shows them as long as they last, unless told otherwise.
  void GiveBuffs(BaseUnit& ally, const AnyKitSkill& skill, std::optional<float> shownSeconds = {});
  FactionType Faction() const;
  Vec2 SkillHeading() const;  // one unit from his feet to where the player has aimed; up when that is himself
  float WallY() const;        // the turret's line, from which skills go up the lane
  // Whether he shoots more than one volley this time: by that chance, but not twice within half a second of real time,
  // which may begin some seconds later.
  bool RollVolleys(float rate, float countsAfter = 0);

  void OnAnimationEventExecute(const ClipMark& mark) override;
  void OnAnimationComplete(const std::string& clip) override;
  void LoadStaticModifiers() override;
  Stats CalculateCurrentStats() const override;
  const std::vector<SkillLevels>& Skills() const override;

private:
  bool isAiming = false;           // his weapon points at its target: guns and bows do, not what is thrown or swung
  bool isFacingSkill = false;      // he turns to where he casts, though that is no direction from him
  bool isSkillLed = false;         // another press moves the aim of the skill that he casts
  std::string animSkill = "cast";  // none: the skill goes off at once, and he shoots on
  float releaseSeconds = .5f;      // from the button to CastSkill
  float castSeconds = 1;           // ... to the end of the cast; he does not shoot until then
  bool isSkillTold = true;         // to the battle: some heroes gain by the skills that are used
  double lastTimeAttack = 0, lastTimeVolleys = 0;

  void Attack();
  void Cast();
};
