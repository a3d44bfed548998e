#include "core/ui/base_ui.h"

#include "core/audio_tag.h"
#include "core/ui/animation_popup_ui.h"
#include "core/ui/ui_manager.h"
#include "engine/draw/screen_change.h"
#include "engine/ui/widget_sound.h"

COMPONENT(BaseUI)  // for screens that only show something

void BaseUI::Close() {
  if (!Stays()) return;
  if (isPlaySfxClose) PlayWidgetSound(AudioTag::SFX_CLOSE);
  if (mainView && isPlayAnimationClose)
    mainView->PlayAnimationClose([this] { FinishClosing(); });
  else
    FinishClosing();
}

void BaseUI::FinishClosing() {
  const Group* const group = object.Find<Group>();
  if (!group || group->alpha > 0) FadeFromHere();  // else its panel has faded with it
  object.Hide();
  if (isLoadFromResources) UIManager::Instance()->HideUI(*this);
}

void BaseUI::Back() {
  if (isBackable) return Close();
  UIManager::Instance()->Refuse("Tap a button to go on.");
}

bool BaseUI::IsClosing() const { return mainView && mainView->IsClosing(); }

bool BaseUI::IsInSight() const {
  const Group* const group = object.Find<Group>();
  return !group || group->alpha >= 1;
}

Routine BaseUI::PaintNext(std::string model) {
  constexpr float kInFrame = 1;  // milliseconds
  const std::vector<std::string> sprites = SpritesOf(ModelTemplate(model));
  const Ref<UIManager> screens = UIManager::Instance();
  // What shows first goes first: one large picture keeps a slow phone busy for half a second.
  while (!IsInSight() || (screens && (screens->IsDark() || screens->IsOpening()))) co_await NextFrame();
  while (!PaintAhead(sprites, kInFrame)) co_await NextFrame();
  LeaveOnDisk();
}

void BaseUI::Initialize(BaseUI& owner) {
  controller = owner;
  Initialize();
}
