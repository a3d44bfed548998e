// A hero in turn-based battles. His table's "turnBasedSkills" say what he can do, his model in
// content/models/duel/heroes/ how it looks; what no other hero does is his kit (hero_kit_tb.h). Without a kit he is a
// plain BaseHeroTB.
#pragma once
#include "battle_turnbased/controller/base_mode_tb.h"
#include "engine/effects/camera_shake.h"
#include "heroes_turnbased/base/skill_tb.h"

// Where he casts his ultimate.
ENUM(CastPlace, OWN, BEFORE_TARGET, CENTRE)

class BaseHeroTB : public BaseUnitTB {
public:
  void Init(const SlotDataTB& slot, bool isInTeamA, BaseModeTB& battle) override;

  // Of his skills the last one that fits; none while it is locked.
  const BaseSkillData* FindSkill(bool (*fits)(const BaseSkillData&)) const;

  float TakeDamage(const ProcessedAttackDataTB& hit, bool isShown) override;

  FIELDS_OF(BaseUnitTB, castPlace, bulletUltimate, isFromSky, flightSeconds, sfxUltimateRelease, sfxUltimateImpact,
            impactSkill, shake)

protected:
  UnitsTB skillTargets;  // of the ultimate that he casts

  // ---- for kits
  virtual UnitsTB GetActiveSkillTargets() const;  // as his ultimate's table says
  virtual Routine CastSkill();                    // his energy is paid; the turn goes on when this has ended
  UnitsTB Pick(PickTB how, int count) const;      // of the living enemies
  AttackDataTB SkillAttack(const AnySkillTB& skill, float damageMultiply);  // with all that its table leaves on victims
  Wait Launch(const UnitsTB& targets);                                      // his ultimate's bullets, until they hit
  void HitAll(const UnitsTB& targets, const AttackDataTB& attack);          // with sound, shake and impacts

  void HealWeakest(int count, float healMultiply);  // allies, by a share of his attack

  AttackDataTB GetNormalAttackData() override;
  void ReleaseNormalAttack() override;

  float flightSeconds = .35f;
  std::string bulletUltimate;  // a model; none: his ultimate hits at once
  std::string sfxUltimateRelease, sfxUltimateImpact, impactSkill = "effects/hit";
  ShakeKind shake = ShakeKind::MEDIUM;

private:
  SkillTB<UltimateTB> ultimate{*this};
  SkillTB<AttackPassiveTB> attackPassive{*this};
  SkillTB<LowHpPassiveTB> lowHpPassive{*this};
  bool isLowHpPassiveUsed = false;
  CastPlace castPlace = CastPlace::OWN;
  bool isFromSky = false;

  Routine UseUltimate() override;
  Wait GoToCast();
  void UseLowHpPassive();
  void ReleaseSkill();
};
