// Shows any reward. A tap tells more about it.
//   Ref<Cells> rewards;      with { "Cells": { "file": "cells/reward" } }
//   rewards->Show<CellReward>(stage.rewards);
#pragma once
#include "core/ui/popup_reward.h"
#include "views/cells/cell_picture.h"

class CellReward : public CellPicture {
public:
  void Load(const RewardData& reward, bool isClickable = true);
  void Load(const CellLook& what, const std::string& caption);  // no item, but a right: a tap tells no more
  void SetNotify(bool on) { notify->SetShown(on); }
  const RewardData& Reward() const { return reward; }

  FIELDS_OF(CellPicture, amount, notify)
  void OnCreate() override;

private:
  Ref<Text> amount;
  Ref<Object> notify;
  RewardData reward;
  void OnClick();
};

constexpr float kCelebrated = 1.5f;  // seconds for which what is rare can't be tapped away

// The popup with all that the player has received.
void ShowRewards(const std::vector<RewardData>& rewards, PopupReward::Options options = {});
