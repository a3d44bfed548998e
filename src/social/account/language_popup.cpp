// Chooses the language of all texts.
#include "core/audio_tag.h"
#include "core/languages.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"

namespace {
class CellLanguage : public Component {
public:
  FIELDS(labelOn, labelOff)
  void Load(const std::string& name) { labelOn->text = labelOff->text = name; }

private:
  Ref<Text> labelOn, labelOff;
};
COMPONENT(CellLanguage)

class PopupLanguage : public BaseUI {
public:
  FIELDS_OF(BaseUI, btConfirm, languages)

  void OnCreate() override {
    btConfirm->clicked.Connect(*this, [this] { Choose(); });
  }

  void OnEnable() override {
    const Ref<LocalizeManager> texts = LocalizeManager::Instance();
    languages->Show<CellLanguage>(AllLanguages(), [&](CellLanguage& cell, const Language& language) {
      cell.Load(language.ownName);
      if (texts && language.id == texts->CurLanguage()) cell.object.Get<Toggle>().Set(true);
    });
  }

private:
  Ref<Button> btConfirm;
  Ref<Cells> languages;

  void Choose() {
    LanguageID chosen = LocalizeManager::Instance()->CurLanguage();
    int index = 0;
    for (const Language& language : AllLanguages())
      if (languages->At<Toggle>(index++).IsOn()) chosen = language.id;
    Close();
    controller->Close();
    if (chosen == LocalizeManager::Instance()->CurLanguage()) return;
    LocalizeManager::Instance()->ChooseLanguage(chosen);
    UIManager::Instance()->ShowToastMessage("Change language successful");
  }
};
COMPONENT(PopupLanguage)
}  // namespace
