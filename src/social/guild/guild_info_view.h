// The first tab of a member: what his guild is, and what its leader has to say.
#pragma once
#include "engine/engine.h"
#include "engine/ui/bar.h"

class ViewGuildInfo : public Component {
public:
  void LoadInfo();

  FIELDS(txGuildName, icLogo, txGuildId, btCopyId, txMembers, txLevel, txLevelProgress, imgLevelProgress, txThisLevel,
         barEnd, txNextLevel, btSettings, txGuildNotice, objNoNotice, btGuildLog, btGuildChat, btTopGuild)
  void OnCreate() override;
  void OnEnable() override;

private:
  Ref<Text> txGuildName, txGuildId, txMembers, txLevel, txLevelProgress, txThisLevel, txNextLevel, txGuildNotice;
  Ref<Image> icLogo;
  Ref<Bar> imgLevelProgress;
  Ref<Object> objNoNotice, barEnd;
  Ref<Button> btCopyId, btSettings, btGuildLog, btGuildChat, btTopGuild;
};
