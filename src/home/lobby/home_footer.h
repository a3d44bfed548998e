// The tabs below the home screen. The raised one is the current one; a tap on another asks for it.
#pragma once
#include "core/ids/home.h"
#include "core/ui/dot.h"

class ButtonFooterHome : public Component {  // one of them
public:
  HomeMenuType type = HomeMenuType::CAMPAIGN;
  bool isComingSoon = false;  // there is nothing behind it yet
  FIELDS(type, isComingSoon)
};

class HomeFooter : public Component {
public:
  Signal<HomeMenuType> chosen;
  Signal<> chosenAgain;                      // the menu that shows already
  std::function<Dot(HomeMenuType)> waiting;  // on the pages of a tab
  void Raise(HomeMenuType menu);
  void CheckNotify();

  void OnCreate() override;

private:
  HomeMenuType raised = HomeMenuType::CAMPAIGN;
  void Choose(const ButtonFooterHome& button);
};
