#include "core/languages.h"

namespace {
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

constexpr Language kLanguages[] = {{LanguageID::English, "English", "en"},
                                   {LanguageID::Vietnamese, "Tiếng Việt", "vi", "en", kVietnamese},
                                   {LanguageID::Korean, "한국어", "ko", "ko", kKorean},
                                   {LanguageID::Russian, "Русский", "ru", "en", kRussian},
                                   {LanguageID::Chinese, "中文", "zh", "zh", kChinese},
                                   {LanguageID::Japanese, "日本語", "ja", "ja", kJapanese},
                                   {LanguageID::French, "Français", "fr", "en", kFrench},
                                   {LanguageID::German, "Deutsch", "de", "en", kGerman},
                                   {LanguageID::Portuguese, "Português", "pt", "en", kPortuguese},
                                   {LanguageID::Italian, "Italiano", "it", "en", kItalian},
                                   {LanguageID::Indonesian, "Indonesia", "id", "en", kIndonesian},
                                   {LanguageID::Thai, "ไทย", "th", "en", kThai},
                                   {LanguageID::Polish, "Polski", "pl", "en", kPolish},
                                   {LanguageID::Spanish, "Español", "es", "en", kSpanish},
                                   {LanguageID::Turkish, "Türkçe", "tr", "en", kTurkish}};
}  // namespace

std::span<const Language> AllLanguages() { return kLanguages; }
