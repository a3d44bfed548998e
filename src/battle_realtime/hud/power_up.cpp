#include "battle_realtime/hud/power_up.h"

#include "core/audio_tag.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/static_value.h"
#include "data/modes/dynamic_value.h"
#include "engine/ui/widget_sound.h"
#include "views/rewarded_ad.h"

COMPONENT(LPowerUp)

void LPowerUp::OnCreate() {
  btStartNormally->clicked.Connect(*this, [this] { Close(); });
  btWatchAdsPowerUp->clicked.Connect(*this, [this] {
    WatchAdForBonus(*this, "rewarded_power_up", [this] {
      PlayWidgetSound(AudioTag::SFX_POWER_UP);
      DynamicValue::Instance().isPowerUpWatchAds = true;
      Close();
    });
  });
}

void LPowerUp::Open(Action actionConfirm) {
  confirmed = std::move(actionConfirm);
  txDescription->text = Localize(
      "Get a buff that increases all your units <color=#48D33A>{0}</color> Attack and "
      "<color=#48D33A>{1}</color> Crit Rate during battle.",
      ToStringRate(StaticValue::POWER_UP_ADS_ATTACK, ColorText::GREEN),
      ToStringRate(StaticValue::POWER_UP_ADS_CRIT_RATE, ColorText::GREEN));
  PlayWidgetSound(AudioTag::SFX_NOTIFICATION);
}

void LPowerUp::Close() {
  BaseUI::Close();
  if (const Action begin = std::exchange(confirmed, nullptr)) begin();
}
