#include "core/localize_manager.h"

#include <algorithm>

#include "core/debug_custom.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/translator_note.h"
#include "engine/base/content_files.h"
#include "engine/base/number_marks.h"
#include "engine/base/text_map.h"
#include "engine/base/utf8.h"
#include "engine/paint/fonts.h"
#include "engine/platform/device.h"
#include "engine/platform/store.h"

COMPONENT(LocalizeManager)

namespace {
constexpr char kStoredLanguage[] = "LocalizeLanguage";
constexpr char kSpelling[] = "texts/spelling";  // mends English texts, whose keys stay what translators know

struct Language {
  LanguageID id;
  const char* device;       // as devices name it
  const char* font = "en";  // some write the same characters differently
  NumberMarks marks = {};
};
constexpr char kBlank[] = "\u00A0", kBlankPercent[] = "\u00A0%";  // at which no line ends
constexpr NumberMarks kPoints{.thousands = ".", .decimal = ","};
constexpr Language kLanguages[] = {
    {LanguageID::English, "en"},
    {LanguageID::Vietnamese, "vi", "en", kPoints},
    {LanguageID::Korean, "ko", "ko"},
    {LanguageID::Russian, "ru", "en", {.thousands = kBlank, .decimal = ",", .formOf = FormOfRussian}},
    {LanguageID::Chinese, "zh", "zh"},
    {LanguageID::Japanese, "ja", "ja"},
    {LanguageID::French,
     "fr",
     "en",
     {.thousands = kBlank, .decimal = ",", .percent = kBlankPercent, .formOf = FormOfFrench}},
    {LanguageID::German, "de", "en", {.thousands = ".", .decimal = ",", .percent = kBlankPercent}},
    {LanguageID::Portuguese, "pt", "en", {.thousands = ".", .decimal = ",", .formOf = FormOfFrench}},
    {LanguageID::Italian, "it", "en", {.thousands = ".", .decimal = ",", .areArticlesJoined = true}},
    {LanguageID::Indonesian, "id", "en", kPoints},
    {LanguageID::Thai, "th"},
    {LanguageID::Polish, "pl", "en", {.thousands = kBlank, .decimal = ",", .formOf = FormOfPolish}},
    {LanguageID::Spanish, "es", "en", kPoints},
    {LanguageID::Turkish, "tr", "en", {.thousands = ".", .decimal = ",", .isPercentFirst = true}}};

const Language& Find(LanguageID id) {
  const auto found = std::ranges::find(kLanguages, id, &Language::id);
  return found == std::end(kLanguages) ? kLanguages[0] : *found;
}

LanguageID DeviceLanguage() {
  const std::string device = ThisDevice().Language().substr(0, 2);
  const auto found = std::ranges::find(kLanguages, device, &Language::device);
  return found == std::end(kLanguages) ? LanguageID::English : found->id;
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
