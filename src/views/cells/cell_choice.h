// A thing in the player's stock that waits for a tap: content/cells/choice.json.
#pragma once
#include "views/cells/cell_picture.h"

class CellChoice : public CellPicture {
public:
  void Load(const RewardData& thing, Action newTapped);              // its quantity is how many there are
  void SetCaption(const std::string& text) { amount->text = text; }  // instead of the quantity
  void MarkWorn();                                                   // somebody has it on
  void Highlight(bool on) { highlight->SetShown(on); }
  void SetNotify(bool on) { notify->SetShown(on); }

  FIELDS_OF(CellPicture, amount, highlight, notify)
  void OnCreate() override;

private:
  Ref<Text> amount;
  Ref<Object> highlight, notify;
  Action tapped;
  RewardData thing;
};
