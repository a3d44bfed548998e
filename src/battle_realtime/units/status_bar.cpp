#include "battle_realtime/units/status_bar.h"

COMPONENT(StatusBar)

namespace {
constexpr float kSlideSeconds = .5f;
constexpr float kShownSeconds = 4;  // however many hits follow

const char* SpriteOf(EffectBarType type) {
  switch (type) {
    case EffectBarType::BUFF_ATTACK: return "ui/status?color=moss&g=⚔️";
    case EffectBarType::BUFF_CRIT: return "ui/status?color=moss&g=🎯";
    case EffectBarType::BUFF_DEFENSE: return "ui/status?color=moss&g=🛡️";
    case EffectBarType::BUFF_SPEED: return "ui/status?color=moss&g=👟";
    case EffectBarType::DEBUFF_ATTACK: return "ui/status?color=ember&g=⚔️";
    case EffectBarType::DEBUFF_DEFENSE: return "ui/status?color=ember&g=🛡️";
    case EffectBarType::DEBUFF_SPEED: return "ui/status?color=ember&g=👟";
  }
  return "";
}
}  // namespace

void StatusBar::Reset() {
  object.Show();
  Stop(slide);
  mainProgress->fill = visualProgress->value = 1;
  healthBar->Hide();
  staysInSight = false;
  SetNarrow(false);
  effect->object.Hide();
}

void StatusBar::Deactive() { object.Hide(); }

void StatusBar::UpdateHealthBar(float percent) {
  mainProgress->fill = percent;
  if (!object.Shown()) {  // its enemy has vanished for a moment
    visualProgress->value = percent;
    return;
  }
  if (!healthBar->Shown()) {
    healthBar->Show();
    timerHide = 0;
  }
  Stop(slide);
  slide = Start(Slide(percent));
}

void StatusBar::ShowRank(bool isCaptain) {
  constexpr float kCaptainsSize = 1.6f;
  captain->SetShown(isCaptain);
  healthBar->SetShown(isCaptain);
  staysInSight = isCaptain;
  object.scale = Vec2{1, 1} * (isCaptain ? kCaptainsSize : 1);
}

void StatusBar::SetNarrow(bool isNarrow) {
  healthBar->scale.x = isNarrow ? .6f : 1;
  effect->object.scale = Vec2{1, 1} * (isNarrow ? .7f : 1);
}

void StatusBar::OnFrame() {
  timerHide += Time::frame;
  if (timerHide >= kShownSeconds && healthBar->Shown() && !staysInSight) healthBar->Hide();
}

Routine StatusBar::Slide(float percent) {
  const float start = visualProgress->value;
  for (float time = 0; time < kSlideSeconds; time += Time::frame) {
    visualProgress->value = start + (percent - start) * time / kSlideSeconds;
    co_await NextFrame();
  }
  visualProgress->value = percent;
}

void StatusBar::ActiveEffect(EffectBarType type, bool isActive) {
  if (isActive) effect->sprite = SpriteOf(type);
  effect->object.SetShown(isActive);
}
