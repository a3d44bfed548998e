// The upgrade tab of the home screen: pages for heroes, turrets, the castle and talents.
#include "core/home_arrival.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/user_data.h"
#include "progression/upgrade_view.h"
#include "startup/tutorial/tutorial_controller.h"
#include "views/unlock_toast.h"

namespace {
bool IsLocked(MenuUpgradeType page) {
  return page == MenuUpgradeType::TALENT && !HasReached(CampaignUtils::STAGE_UNLOCK_TALENT);
}

class MenuUpgrade : public BaseUI {
public:
  FIELDS_OF(BaseUI, tabHeroes, tabTurrets, tabCastle, tabTalents, viewHeroes, viewTurrets, viewCastle, viewTalents)

  void OnBuilt() override {  // the home screen asks what waits here before it is first shown
    pages = {{MenuUpgradeType::HEROES, {tabHeroes, viewHeroes}},
             {MenuUpgradeType::TURRETS, {tabTurrets, viewTurrets}},
             {MenuUpgradeType::CASTLE, {tabCastle, viewCastle}},
             {MenuUpgradeType::TALENT, {tabTalents, viewTalents}}};
  }
  void OnCreate() override {
    for (const auto& [type, page] : pages)
      page.tab->changed.Connect(*this, [this, type = type](bool isOn) {
        if (isOn && type != Current()) Choose(type);
      });
  }

  void OnEnable() override {
    if (IsLocked(Current())) Current() = MenuUpgradeType::HEROES;
    tabTalents->object.Part("lock").SetShown(IsLocked(MenuUpgradeType::TALENT));
    ShowCurrent();
    CheckNotify();
  }

  void CheckNotify() override {
    for (const auto& [type, page] : pages) ShowDot(page.tab->object.Part("notify"), WaitingOn(type));
  }
  Dot Waiting() const override {
    return Strongest(pages, [this](const auto& page) { return WaitingOn(page.first); });
  }

private:
  struct Page {
    Ref<Toggle> tab;
    Ref<UpgradeView> view;
  };
  Ref<Toggle> tabHeroes, tabTurrets, tabCastle, tabTalents;
  Ref<UpgradeView> viewHeroes, viewTurrets, viewCastle, viewTalents;
  std::map<MenuUpgradeType, Page> pages;

  Dot WaitingOn(MenuUpgradeType page) const { return IsLocked(page) ? Dot::NONE : pages.at(page).view->Waiting(); }
  static MenuUpgradeType& Current() { return ThisRun<HomeArrival>().upgradePage; }

  void Choose(MenuUpgradeType page) {
    if (IsLocked(page)) {
      ShowToastMessageUnlock(CampaignUtils::STAGE_UNLOCK_TALENT);
    } else {
      Current() = page;
      TutorialController::Next();
    }
    ShowCurrent();
  }

  void ShowCurrent() {
    for (const auto& [type, page] : pages) page.view->object.SetShown(type == Current());
    pages.at(Current()).tab->Set(true);
  }
};
COMPONENT(MenuUpgrade)
}  // namespace
