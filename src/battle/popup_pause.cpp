#include "battle/popup_pause.h"

#include "battle/pausable_battle.h"
#include "core/audio_manager.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "views/cells/reward_row.h"

COMPONENT(PopupPause)

void PopupPause::OnCreate() {
  toggleSfx->clicked.Connect(*this, [this] { AudioManager::Instance()->ToggleSfx(toggleSfx->IsOn()); });
  toggleMusic->clicked.Connect(*this, [this] { AudioManager::Instance()->ToggleMusic(toggleMusic->IsOn()); });
  btResume->clicked.Connect(*this, [this] { Close(); });
  btHome->clicked.Connect(*this, [this] { AskToLeave(); });
  btReplay->clicked.Connect(*this, [this] { LeadTo(&PausableBattle::Replay); });
  btLeave->clicked.Connect(*this, [this] { LeadTo(&PausableBattle::BackToHome); });
  btStay->clicked.Connect(*this, [this] { Close(); });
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
  goesOn->SetShown(!mode->StandsStill());
  btReplay->object.SetShown(mode->MayReplay());
  btHome->object.SetShown(mode->MayLeave());
  btHome->object.Part("label").Get<Text>().text = Localize(mode->WayOut());
  question->object.Hide();
  object.Show();
}

void PopupPause::AskToLeave() {
  const std::optional<std::vector<RewardData>> earned = mode->LostByLeaving();
  if (!earned) return LeadTo(&PausableBattle::BackToHome);
  if (mode->HasTakenTicket()) txLoss->text = Localize("You lose what you have earned, and your ticket.");
  lost->Show(*earned);
  lost->object.SetShown(!earned->empty());
  txMore->text = mode->WhyEarnedMore();
  txMore->object.SetShown(!txMore->text.empty());
  question->object.Show();
}

void PopupPause::LeadTo(void (PausableBattle::*way)()) {
  UIManager::Instance()->FadeToLoadScene("", [battle = mode, way] { ((*battle).*way)(); });
}

void PopupPause::Back() { question->object.Shown() ? question->Close() : Close(); }

void PopupPause::Close() {
  if (!object.Shown() || IsClosing()) return;
  mode->Resume();
  BaseUI::Close();
}
