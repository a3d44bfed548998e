#include "battle/popup_pause.h"

#include "battle/pausable_battle.h"
#include "core/audio_manager.h"

COMPONENT(PopupPause)

void PopupPause::OnCreate() {
  toggleSfx->clicked.Connect(*this, [this] { AudioManager::Instance()->ToggleSfx(toggleSfx->IsOn()); });
  toggleMusic->clicked.Connect(*this, [this] { AudioManager::Instance()->ToggleMusic(toggleMusic->IsOn()); });
  btResume->clicked.Connect(*this, [this] { Close(); });
  btHome->clicked.Connect(*this, [this] { mode->BackToHome(); });
  btReplay->clicked.Connect(*this, [this] { mode->Replay(); });
}

void PopupPause::OnEnable() {
  const Ref<AudioManager> audio = AudioManager::Instance();
  toggleSfx->Set(!audio->IsMuteSfx());
  toggleMusic->Set(!audio->IsMuteMusic());
}

void PopupPause::Open(PausableBattle& paused) {
  mode = paused;
  if (IsClosing()) FinishClosing();  // paused again at once
  mode->Pause();
  btReplay->object.SetShown(mode->MayReplay());
  btHome->object.SetShown(mode->MayLeave());
  object.Show();
}

void PopupPause::Close() {
  if (!object.Shown() || IsClosing()) return;
  mode->Resume();
  BaseUI::Close();
}
