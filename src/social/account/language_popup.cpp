// Chooses the language of all texts.
#include "core/audio_tag.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"

namespace {
struct LanguageRow {
  LanguageID id;
  const char* name;  // as its speakers write it
};
constexpr LanguageRow kLanguages[] = {
    {LanguageID::English, "English"},  {LanguageID::Vietnamese, "Tiếng Việt"}, {LanguageID::Korean, "한국어"},
    {LanguageID::Russian, "Русский"},  {LanguageID::Chinese, "中文"},          {LanguageID::Japanese, "日本語"},
    {LanguageID::French, "Français"},  {LanguageID::German, "Deutsch"},        {LanguageID::Portuguese, "Português"},
    {LanguageID::Italian, "Italiano"}, {LanguageID::Indonesian, "Indonesia"},  {LanguageID::Thai, "ไทย"},
    {LanguageID::Polish, "Polski"},    {LanguageID::Spanish, "Español"},       {LanguageID::Turkish, "Türkçe"}};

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
    languages->Show<CellLanguage>(kLanguages, [&](CellLanguage& cell, const LanguageRow& row) {
      cell.Load(row.name);
      if (texts && row.id == texts->CurLanguage()) cell.object.Get<Toggle>().Set(true);
    });
  }

private:
  Ref<Button> btConfirm;
  Ref<Cells> languages;

  void Choose() {
    LanguageID chosen = LocalizeManager::Instance()->CurLanguage();
    for (int i = 0; i < int(std::size(kLanguages)); ++i)
      if (languages->At<Toggle>(i).IsOn()) chosen = kLanguages[i].id;
    Close();
    controller->Close();
    if (chosen == LocalizeManager::Instance()->CurLanguage()) return;
    LocalizeManager::Instance()->ChooseLanguage(chosen);
    UIManager::Instance()->ShowToastMessage("Change language successful");
  }
};
COMPONENT(PopupLanguage)
}  // namespace
