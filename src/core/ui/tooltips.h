// A bubble beside what the finger has tapped. It stays while the finger that called it is held, and goes at the next
// release. That tap reaches whatever it was meant for, also through the bubble. In a battle it goes by itself, too:
// nobody has time to put it away.
#pragma once
#include <functional>

#include "core/ui/base_ui.h"

class Tooltips : public BaseUI {
public:
  void Show(const std::string& content, TextAlign align);

  // Of what changes meanwhile, as a fighter does: it is told anew all the time, beside his picture and whatever else
  // belongs to him, and goes by itself after some seconds or when there's nothing more to tell.
  using Teller = std::function<std::string()>;
  void Follow(const Teller& teller, const std::vector<Ref<Object>>& shown);

  // Or was until this tap. One beside a window then only puts the bubble away.
  bool IsThere() const { return object.Shown() || hidden == Time::real; }

  FIELDS_OF(BaseUI, bgText, textContent)
  void OnCreate() override;
  void OnDisable() override { hidden = Time::real; }
  void OnFrame() override;

private:
  Ref<Image> bgText;
  Ref<Text> textContent;
  Ref<Touchable> caller;             // what was tapped
  bool isShowDone = false;           // not while the tap that called it is still being told
  std::vector<Ref<Object>> subject;  // what it tells of, must not cover, and goes with
  Teller tell;
  double closesAt = 0, hidden = -1;  // real time
  void Place();
  float HeightFor(float half, float most, float finger) const;
};
