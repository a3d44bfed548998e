// Says or asks something; shown by UIManager::ShowNotice:
//   ShowNotice({.content = "Do you want to exit game?", .type = PopupNoticeType::YesNo, .yes = QuitApp});
#pragma once
#include "core/ids/messages.h"
#include "core/ui/base_ui.h"

struct Notice {
  std::string content;
  PopupNoticeType type = PopupNoticeType::Yes;
  bool isBackable = true;
  bool isLocalizeContent = true;  // false: it is in the player's language already
  bool isUnasked = false;         // comes up by itself: for a moment it takes no answer from who plays on
  std::string title = "Notice", labelYes = "Confirm", labelNo = "Cancel";
  Action yes = nullptr, no = nullptr, close = nullptr;  // run when the popup has let go, so they may show the next one
};

class PopupNotice : public BaseUI {
public:
  void Show(Notice shown);

  void Back() override;  // answers with `close`

  static Signal<>& Confirmed();  // any notice was answered with yes

  FIELDS_OF(BaseUI, panel, head, foot, btClose, textTitle, textContent, btnYes, btnNo, textYes, textNo)
  void OnCreate() override;

private:
  Ref<Button> btClose, btnYes, btnNo;
  Ref<Text> textTitle, textContent, textYes, textNo;
  Ref<Image> panel;
  Ref<Object> head, foot;
  Notice notice;
  double heardAt = -1;  // in real time: the last answer, or when a notice came by itself
  void FitPanel();
  bool Answer(Action Notice::* choice);
};
