// What a player sees around a battle in real time: the castle's HP and MP, what was earned, how much of the stage has
// come, and the way to pause. It only shows what castle, mode and controller know.
#pragma once
#include "core/ids.h"
#include "core/singleton.h"
#include "engine/engine.h"
#include "engine/ui/bar.h"

class AreaControlTurret;
class BaseMode;
class BaseUnit;
class ButtonActiveSkill;
class PopupPause;
struct TeamData;

class UIGamePlay : public Singleton<UIGamePlay> {
public:
  void Pause();  // does nothing once the battle has ended
  void Resume();
  void SetProgressSpawn(float rate);  // the share of the enemies that have come; a moving bar ends its way first

  Ref<Object> skillAims;    // of all skills that are being dragged (skill_aim_view.h)
  Ref<Object> cancelSkill;  // the wall, where they are dropped to think again
  Ref<Object> groupCastleInfo;

  bool IsTurretSkillReady() const;
  int CountSkillsAtRest() const;
  bool AreAllSkillsLeft() const;                                         // with all MP
  void PointAtMp() { txRemainingMp->object.Get<Clips>().Play("bump"); }  // they don't suffice

  FIELDS(txGems, txGoldCollected, icGold, txModeInfo, plateMode, txModeName, colorStage, colorModeHard,
         colorBossHunting, txTime, groupTime, groupGold, uiWorldBoss, icPowerUp, btPause, popupPause, progressSpawn,
         icBoss, uiWarningBoss, btRescue, areaControlTurret, btAuto, btRecharge, txCostGemRechargeMp, hp, txRemainingHp,
         mp, txRemainingMp, shield, castleSkills, skillButton, skillAims, cancelSkill, AS(groupCastleInfo, "wall"))
  void OnCreate() override;
  void OnLateFrame() override;

private:
  Ref<Text> txGems, txGoldCollected, txModeInfo, txModeName, txTime, txRemainingHp, txRemainingMp, txCostGemRechargeMp;
  Ref<Clips> icGold;   // coins fly there
  Ref<Object> icBoss;  // one waits at the stage's end
  Ref<Object> plateMode, groupTime, groupGold, uiWorldBoss, icPowerUp;
  Ref<Object> uiWarningBoss;
  Ref<Object> btRescue;
  Ref<Bar> progressSpawn, hp, mp, shield;
  Ref<Cells> castleSkills;
  std::vector<Ref<ButtonActiveSkill>> skillButton;  // by the line-up's slots; the last one is the turret's
  Ref<Button> btPause, btAuto, btRecharge;
  Ref<AreaControlTurret> areaControlTurret;
  Ref<PopupPause> popupPause;
  Color colorStage, colorModeHard, colorBossHunting;
  Ref<BaseMode> mode;  // none until everybody is there
  int countRechargeMp = 0, countEnemyDie = 0;
  bool isProgressMoving = false, knowsSkills = false;
  float spawned = 0;

  void Initialize();
  int CampaignStage() const;  // 0 in all other battles
  void ShowStage();
  void ShowModeName();
  void ShowPartsOfMode();
  void CreateSkillButtons();
  void CreateButtonSkill(const BaseUnit& unit, std::size_t slot, const std::string& color);
  void HideUntilTheirLessons(const TeamData& team);
  static void HideUntilLesson(ButtonActiveSkill& button, TutorialType lesson);
  void LetAimByHandAtFirst();
  void UpdateCastle();
  void ShowCastleSkills();
  void WarnOfBoss();
  void ToggleAutoFire();
  bool HasSkill() const;
  void TellOfAuto() const;
  void ShowAutoFire();
  void RechargeMp();
  void Back();
  bool MayPause() const;  // the first stages are lessons, which hold the battle themselves
};
