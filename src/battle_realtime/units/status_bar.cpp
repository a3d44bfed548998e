#include "battle_realtime/units/status_bar.h"

#include "engine/draw/frames.h"

COMPONENT(StatusBar)

namespace {
constexpr float kSlideSeconds = .5f;
constexpr float kShownSeconds = 4;  // however many hits follow

// In a crowd most have hardly been hurt. Their bars are pale, so that it can be seen who is nearly done for.
float OpacityAt(float percent) {
  constexpr float kPalest = .35f, kClearBelow = .75f;
  return std::clamp(std::lerp(kPalest, 1.f, (1 - percent) / (1 - kClearBelow)), kPalest, 1.f);
}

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
  healthBar->Get<Group>().alpha = staysInSight ? 1 : OpacityAt(percent);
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
  healthBar->Get<Group>().alpha = 1;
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
