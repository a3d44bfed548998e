// The first of the home screen's tabs: where the player stands in the campaign, the way into the next battle, and the
// chest that fills while nobody plays.
#pragma once
#include "core/ui/base_ui.h"
#include "engine/ui/bar.h"
#include "engine/ui/input_field.h"

class GroupFeatureButtons;

class MenuCampaign : public BaseUI {
public:
  bool IsBackable() const override { return false; }  // it lies behind all others
  void CheckNotify() override;
  void BeginNextBattle();  // of the stage that is to be won next
  void CollectIdleRewards();

  FIELDS_OF(BaseUI, btNewVersion, featuresLeft, featuresRight, featuresOnSale, events, stage, stages, stars, btBattle,
            btNextMap, btMap, groupAfkRewards, btnChestAfk, imgAfkRewards, chest, chestNotify, chestTime, txTime,
            inputFieldCampaignStage)
  void OnCreate() override;
  void OnEnable() override;

private:
  Ref<GroupFeatureButtons> featuresLeft, featuresRight, featuresOnSale;
  Ref<Object> events;        // their banners
  Ref<Object> stage, stars;  // plates
  Ref<Cells> stages;
  Ref<Button> btNewVersion, btBattle, btNextMap, btMap, btnChestAfk;
  Ref<Object> groupAfkRewards, chestNotify;
  Ref<Image> imgAfkRewards;  // the heap before the chest
  Ref<Clips> chest;
  int liveliness = 1;  // of the chest: it loops anim1 to anim3, and opens with animOpen1 to animOpen3
  Ref<Bar> chestTime;
  Ref<Text> txTime;
  Ref<InputField> inputFieldCampaignStage;  // of developers

  void LoadProgress();
  void LoadStages(const struct CampaignMapData& map);
  void CheckEvents();
  void LoadAfkRewards();
  void GoToNextMap();
  void LoadStageField();
  void PlayStageTest();
};
