#include "progression/castle/popup_unlock_hero_slot.h"

#include "core/audio_tag.h"
#include "core/ui/ui_manager.h"
#include "core/widgets/obj_hero_slot.h"
#include "engine/ui/widget_sound.h"
#include "startup/tutorial/tutorial_controller.h"

namespace {
constexpr char kScreen[] = "popup_unlock_hero_slot";

class PopupUnlockHeroSlot : public BaseUI {
public:
  FIELDS_OF(BaseUI, slot, btDone)

  void OnCreate() override {
    btDone->clicked.Connect(*this, [this] { Close(); });
  }

  void Open(int openedSlots) {
    constexpr float kSeen = 2;  // seconds until it may be left
    UIManager::Instance()->ActiveShield(true, kSeen);
    for (int i = 0; i < int(slot.size()); ++i) slot[std::size_t(i)]->SetLock(i >= openedSlots - 1);
    PlayWidgetSound(AudioTag::SFX_NOTIFICATION);
    AtEndOfFrame([this, opened = openedSlots - 1] { slot.at(std::size_t(opened))->BeginUnlock(); });
  }

  void Close() override {
    if (IsClosing()) return;
    BaseUI::Close();
    TutorialController::Next();
  }

private:
  std::vector<Ref<ObjHeroSlot>> slot;
  Ref<Button> btDone;
};
COMPONENT(PopupUnlockHeroSlot)
}  // namespace

void OpenPopupUnlockHeroSlot(int openedSlots) {
  OpenUI<PopupUnlockHeroSlot>(kScreen, [openedSlots](PopupUnlockHeroSlot& popup) { popup.Open(openedSlots); });
}
