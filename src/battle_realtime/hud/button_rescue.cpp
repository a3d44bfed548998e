#include "battle_realtime/hud/button_rescue.h"

#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"

COMPONENT(ButtonRescue)

namespace {
constexpr int kMaxRescuePerBattle = 2;
constexpr float kFirstRescueCooldown = 3;
}  // namespace

void ButtonRescue::OnCreate() {
  object.Get<Button>().clicked.Connect(*this, [] {
    if (!GameController::Instance()->mode->isEndMode) OpenUI(UIKey::RESCUE);
  });
  object.Get<Button>().refused.Connect(*this, [this] {
    const auto left = int(std::ceil(cooldownEnds - Time::now));
    if (left > 0) UIManager::Instance()->ShowToastMessage(Localize("Please wait {0} seconds", left), false);
  });
  Listen(EventID::RescueDone, *this, [this] {
    ++countRescued;
    StartCooldown(cooldown);
    CheckAvailable();
  });
}

void ButtonRescue::OnEnable() {
  StartCooldown(kFirstRescueCooldown);
  CheckAvailable();
}

void ButtonRescue::CheckAvailable() {
  const int left = kMaxRescuePerBattle - countRescued;
  textRemaining->text = Format("{0}/{1}", left, kMaxRescuePerBattle);
  if (left <= 0) object.Hide();
}

void ButtonRescue::StartCooldown(float seconds) {
  cooldownLength = seconds;
  cooldownEnds = Time::now + seconds;
}

void ButtonRescue::OnFrame() {
  const float left = std::max(0.f, float(cooldownEnds - Time::now));
  imgCooldown->fill = left / cooldownLength;
  object.Get<Button>().SetInteractable(left <= 0);
}
