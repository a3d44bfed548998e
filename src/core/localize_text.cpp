// Shows a label of a layout in the player's language. Every label gets one by itself; a layout names it only to add
// something:   "LocalizeText": { "isUpperCharacters": true }
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/translator_note.h"

namespace {
constexpr float kAfterChange = 0.2f;  // seconds

class LocalizeText : public Component {
public:
  bool isUpperCharacters = false;
  FIELDS(isUpperCharacters)

  void TakeKeyOf(Text& label) {
    defaultTextKey = label.text;
    label.text = shown = WithoutNote(defaultTextKey);
  }

  void OnEnable() override {
    Listen(EventID::ChangeLanguage, *this, [this] { After(kAfterChange, [this] { Reload(); }); });
    Reload();
  }

private:
  std::string defaultTextKey, shown;

  // What code has written meanwhile is in the player's language already, or a name.
  void Reload() {
    Text& label = object.Get<Text>();
    const Ref<LocalizeManager> manager = LocalizeManager::Instance();
    if (!manager || label.text != shown || !manager->HasKey(defaultTextKey)) return;
    label.text = shown = manager->GetLocalizeText(defaultTextKey, isUpperCharacters);
  }
};
COMPONENT(LocalizeText)

void TranslateLabel(Text& label) {
  if (label.text.empty() || label.isPlain) return;
  LocalizeText* translation = label.object.Find<LocalizeText>();
  if (!translation) translation = &label.object.Add<LocalizeText>();
  translation->TakeKeyOf(label);
}
const bool isHeard = (Text::onBuilt = TranslateLabel, true);
}  // namespace
