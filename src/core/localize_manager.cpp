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
constexpr std::int64_t kTenThousand = 10'000, kHundredMillion = 100'000'000;

constexpr NumberMarks kVietnamese{.thousands = ".", .decimal = ",", .units = {"\u00A0tr", "\u00A0tỷ"}};
constexpr NumberMarks kKorean{.units = {"만", "억", kTenThousand, kHundredMillion}};
constexpr NumberMarks kRussian{
    .thousands = kBlank, .decimal = ",", .formOf = FormOfRussian, .units = {"\u00A0млн", "\u00A0млрд"}};
constexpr NumberMarks kChinese{.units = {"万", "亿", kTenThousand, kHundredMillion}};
constexpr NumberMarks kJapanese{.units = {"万", "億", kTenThousand, kHundredMillion}};
constexpr NumberMarks kFrench{.thousands = kBlank,
                              .decimal = ",",
                              .percent = kBlankPercent,
                              .formOf = FormOfFrench,
                              .units = {"\u00A0M", "\u00A0Md"}};
constexpr NumberMarks kGerman{
    .thousands = ".", .decimal = ",", .percent = kBlankPercent, .units = {"\u00A0Mio.", "\u00A0Mrd."}};
constexpr NumberMarks kPortuguese{
    .thousands = ".", .decimal = ",", .formOf = FormOfFrench, .units = {"\u00A0mi", "\u00A0bi"}};
constexpr NumberMarks kItalian{
    .thousands = ".", .decimal = ",", .areArticlesJoined = true, .units = {"\u00A0mln", "\u00A0mld"}};
constexpr NumberMarks kIndonesian{.thousands = ".", .decimal = ",", .units = {"\u00A0jt", "\u00A0M"}};
constexpr NumberMarks kThai{.units = {"\u00A0ล้าน", "\u00A0พันล้าน"}};
constexpr NumberMarks kPolish{
    .thousands = kBlank, .decimal = ",", .formOf = FormOfPolish, .units = {"\u00A0mln", "\u00A0mld"}};
constexpr NumberMarks kSpanish{.thousands = ".", .decimal = ",", .units = {"\u00A0M", "\u00A0mil\u00A0M"}};
constexpr NumberMarks kTurkish{
    .thousands = ".", .decimal = ",", .isPercentFirst = true, .units = {"\u00A0Mn", "\u00A0Mr"}};

constexpr Language kLanguages[] = {{LanguageID::English, "en"},
                                   {LanguageID::Vietnamese, "vi", "en", kVietnamese},
                                   {LanguageID::Korean, "ko", "ko", kKorean},
                                   {LanguageID::Russian, "ru", "en", kRussian},
                                   {LanguageID::Chinese, "zh", "zh", kChinese},
                                   {LanguageID::Japanese, "ja", "ja", kJapanese},
                                   {LanguageID::French, "fr", "en", kFrench},
                                   {LanguageID::German, "de", "en", kGerman},
                                   {LanguageID::Portuguese, "pt", "en", kPortuguese},
                                   {LanguageID::Italian, "it", "en", kItalian},
                                   {LanguageID::Indonesian, "id", "en", kIndonesian},
                                   {LanguageID::Thai, "th", "en", kThai},
                                   {LanguageID::Polish, "pl", "en", kPolish},
                                   {LanguageID::Spanish, "es", "en", kSpanish},
                                   {LanguageID::Turkish, "tr", "en", kTurkish}};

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
