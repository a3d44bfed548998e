#include "core/ui/popup_notice.h"

#include <algorithm>

#include "engine/ui/costs.h"

COMPONENT(PopupNotice)

Signal<>& PopupNotice::Confirmed() {
  static Signal<>& signal = *new Signal<>;
  return signal;
}

void PopupNotice::OnCreate() {
  btnYes->clicked.Connect(*this, [this] {
    if (Answer(&Notice::yes)) Confirmed()();
  });
  btnNo->clicked.Connect(*this, [this] { Answer(&Notice::no); });
  btClose->clicked.Connect(*this, [this] { Answer(&Notice::close); });
}

void PopupNotice::Show(Notice shown) {
  notice = std::move(shown);
  isBackable = notice.isBackable;
  if (notice.isUnasked) heardAt = Time::real;
  textTitle->text = notice.title;
  textContent->text = notice.content;
  textYes->text = notice.labelYes;
  textNo->text = notice.labelNo;
  const bool isQuestion = notice.type == PopupNoticeType::YesNo || notice.type == PopupNoticeType::YesNoClose;
  btnNo->object.SetShown(isQuestion);
  btClose->object.SetShown(notice.type == PopupNoticeType::YesNoClose || notice.type == PopupNoticeType::YesClose);
  Costs::Mark(btnYes->object, isQuestion);
  object.Hide();  // one that shows or closes makes room
  object.Show();
  FitPanel();
}

void PopupNotice::FitPanel() {  // a long text gets a higher one
  constexpr float kLeast = 460, kAroundText = 284;
  panel->size.y = std::max(kLeast, BoxOf(textContent->object).Size().y + kAroundText);
  head->position.y = panel->size.y / 2;
  foot->position.y = -panel->size.y / 2;
}

void PopupNotice::Back() {
  if (!isBackable) return BaseUI::Back();
  if (!IsClosing()) Answer(&Notice::close);
}

// The second of a double tap is no answer to the notice that the first one has brought up in the same place, and a tap
// that was on its way none to one that comes by itself.
bool PopupNotice::Answer(Action Notice::* choice) {
  constexpr double kUnread = .5;  // seconds
  if (Time::real < heardAt + kUnread) return false;
  heardAt = Time::real;
  const Action chosen = notice.*choice;
  Close();
  if (chosen) chosen();
  return true;
}
