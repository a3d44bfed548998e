// A column of buttons at a side of the campaign tab: features and offers. It folds to its first one, and stays
// as the player left it. Only a lesson that points at one of them opens it for as long as it lasts.
#pragma once
#include "engine/engine.h"

class FeatureButton;

class GroupFeatureButtons : public Component {
public:
  void Refresh();  // who shows, the dots and countdowns, and the arrows

  FIELDS(arrowShow, arrowHide, notifyShow)
  void OnBuilt() override;
  void OnCreate() override;

private:
  Ref<Button> arrowShow, arrowHide;
  Ref<Object> notifyShow;
  std::vector<Ref<FeatureButton>> buttons;
  std::string FoldedKey() const { return "folded_" + object.name; }
  void Fold(bool isFolding);
};
