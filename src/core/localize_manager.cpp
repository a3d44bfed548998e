#include "core/localize_manager.h"

#include <algorithm>

#include "core/debug_custom.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/languages.h"
#include "core/translator_note.h"
#include "engine/base/content_files.h"
#include "engine/base/text_map.h"
#include "engine/base/utf8.h"
#include "engine/paint/fonts.h"
#include "engine/platform/device.h"
#include "engine/platform/loading.h"
#include "engine/platform/store.h"

COMPONENT(LocalizeManager)

namespace {
constexpr char kStoredLanguage[] = "LocalizeLanguage";
constexpr char kSpelling[] = "texts/spelling";  // mends English texts, whose keys stay what translators know

const Language& Find(LanguageID id) {
  const auto found = std::ranges::find(AllLanguages(), id, &Language::id);
  return found == AllLanguages().end() ? AllLanguages().front() : *found;
}

LanguageID DeviceLanguage() {
  const std::string device = ThisDevice().Language().substr(0, 2);
  const auto found = std::ranges::find(AllLanguages(), device, &Language::device);
  return found == AllLanguages().end() ? LanguageID::English : found->id;
}

TextsByKey ReadTexts(const std::string& file) { return ReadTextMap(ReadContent(file), ContentName(file)); }
}  // namespace

std::string Localize(const std::string& text) {
  const Ref<LocalizeManager> manager = LocalizeManager::Instance();
  return manager ? manager->GetLocalizeText(text) : WithoutNote(text);
}

std::string LocalizeManager::FileOf(LanguageID language) {
  return Format("texts/{0}-{1}", int(language), NameOf(language));
}

std::string LocalizeManager::CodeOf(LanguageID language) { return Find(language).device; }

void LocalizeManager::OnCreate() {
  ReadDefaultDictionary();
  const int stored = PlayerStore().Int(kStoredLanguage, int(DeviceLanguage()));
  LoadNewLanguage(LanguageID(stored));
}

void LocalizeManager::ReadDefaultDictionary() {
  if (!HasContent(FileOf(LanguageID::English))) return LogError("Default language text file not found");
  defaultDictionary = ReadTexts(FileOf(LanguageID::English));
  for (const std::string& file : ContentIn("texts/more"))  // keys that stand neither in code nor in content
    for (const auto& [key, text] : ReadTexts(file))
      if (!defaultDictionary.try_emplace(key, text).second) DebugCustom::LogWarning("Exists key=" + key);
}

void LocalizeManager::LoadNewLanguage(LanguageID language) {
  curLanguage = LanguageID::English;
  curDictionary = HasContent(kSpelling) ? ReadTexts(kSpelling) : TextsByKey();
  if (language != LanguageID::English) {
    const std::string file = FileOf(language);
    DebugCustom::LogFormat("LoadLanguage={0}, Path={1}", NameOf(language), file);
    if (HasContent(file)) {
      curDictionary = ReadTexts(file);
      curLanguage = language;
    } else {
      DebugCustom::LogError("Language JSON file not found!");
    }
  }
  const Language& shown = Find(curLanguage);
  SetTextLanguage(shown.font);
  SpeakAround(shown.device);
  SetNumberMarks(shown.marks);
}

void LocalizeManager::ChooseLanguage(LanguageID language) {
  LoadNewLanguage(language);
  PlayerStore().Set(kStoredLanguage, int(curLanguage));
  PostEvent(EventID::ChangeLanguage);
}

std::string LocalizeManager::GetLocalizeText(const std::string& key, bool isToUpper) const {
  const auto found = curDictionary.find(key);
  const bool isKnown = found != curDictionary.end() && !found->second.empty();
  if (!isKnown && !key.empty() && !HasKey(key)) DebugCustom::LogError("New words not translate=" + key);
  const std::string shown = isKnown ? found->second : WithoutNote(key);
  return isToUpper ? ToUpper(shown, curLanguage == LanguageID::Turkish) : shown;
}
