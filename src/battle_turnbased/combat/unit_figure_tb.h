// How a unit of a turn-based battle looks, moves and sounds: its figure on the field, with the ring at its feet and the
// bar over its head. It only shows. What happens and to whom is the unit's to decide (base_unit_tb.h).
//   figure->PlaySfx("sfx_rage");
//   enemy->figure->SpawnImpact("effects/fire_burst");
//   co_await figure->RunTo(*enemy);
#pragma once
#include "battle/flash_limit.h"
#include "engine/animation/clips.h"
#include "engine/animation/puppet.h"
#include "engine/sound/speaker.h"

class BaseModeTB;
class BaseUnitTB;
class StatusBarTB;
struct ProcessedAttackDataTB;

class UnitFigureTB : public Component {
public:
  Ref<Puppet> puppet;
  Ref<Clips> clips;

  void Init(BaseUnitTB& shown, BaseModeTB& battle);

  void PlayAnimationIdle();
  void PlayAnimationTakeHit(float hpShare = 0);  // unless it is busy; what costs many HP throws it back
  void PlayAnimationDie();
  void PlayAnimationReady();  // a hop before its turn
  void PlayAnimationCheer();  // until it does something else or its turn ends; for ever once its side has won
  Wait PlayUntil(const std::string& clip, std::string_view mark, float speed = 1);
  void PlaySfx(const std::string& sound);  // "" for none, as with effects
  void ShowAttack();                       // its sound, and the flash at its muzzle

  // ---- what befalls it
  void FlashColor(Color color);
  void SpawnImpact(const std::string& effect) const;
  void ShowTextDamage(const ProcessedAttackDataTB& hit) const;

  // ---- moves. They go on in the time of the battle, also when the unit falls.
  Wait RunTo(Vec2 place, float seconds = kRun);
  Wait RunTo(const BaseUnitTB& enemy, float seconds = kRun);  // where it can strike him
  Wait BackToPosition();
  void StandInPosition();  // at once
  void DrawInFrontOf(const BaseUnitTB& other);
  void DrawByPosition();
  void Throw(const std::string& model, Vec2 from, Vec2 to, float seconds, float height = 0);
  Vec2 Muzzle() const;

  // ---- from its model. Bullets are models, too; without one its normal attack hits at once.
  std::string bullet, sfxAttack, fxShot, impactNormal = "effects/hit";
  std::string bulletUltimate, sfxUltimateRelease, sfxUltimateImpact, impactSkill = "effects/hit";
  float attackVolume = 1;
  float runsUpTo = 10;  // how high on the field: who is tall strikes from below, and his bar stays in sight
  FIELDS(puppet, ring, bar, bullet, sfxAttack, attackVolume, runsUpTo, fxShot, impactNormal, bulletUltimate,
         sfxUltimateRelease, sfxUltimateImpact, impactSkill)

  void OnCreate() override;
  void OnLateFrame() override;

private:
  void TellOnTap();  // on him and on his bar

  static constexpr float kRun = .15f;

  Ref<BaseUnitTB> unit;
  Ref<BaseModeTB> mode;
  Ref<Speaker> speaker;
  Ref<Image> ring;  // in its side's colour
  Ref<StatusBarTB> bar;
  Vec2 ownPlace;         // on the field
  Vec2 ownScale;         // of its puppet, where there is room for it
  float headTop = 0;     // over its feet, likewise
  int sortingOrder = 0;  // a greater one is drawn in front
  bool isLit = false;    // above the shade: whoever casts, and whom he strikes
  std::optional<Flash> hitFlash;
  FlashLimit flashLimit;
  bool isRigid = false;  // ice or stone: no blow moves it
  bool hasFlashedFrozen = false;

  Routine FlashRoutine(Color color);
  void ShowCrowdControl();
  void GiveWayToActor();
  Vec2 PlaceOnField() const;
  void FollowPlace();
  void FitBetweenNeighbours();
};
