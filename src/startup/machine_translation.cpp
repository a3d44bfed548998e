/*
 * Translates a text into a given language, or the device's, and hands the result to a callback.
 * With an API key it posts the text to a web service and reads the JSON answer; without one it
 * passes the text to Translator. Both ways end in the same callback, which clears isTranslating
 * and then tells the caller.
 */
#include "startup/machine_translation.h"

#include "engine/base/json_text.h"
#include "engine/base/utf8.h"
#include "engine/objects/model.h"
#include "engine/platform/device.h"
#include "engine/platform/http.h"
#include "startup/outside/translator.h"

COMPONENT(MachineTranslation)

namespace {
// All other languages get English.
constexpr std::string_view kKnownCodes =
    " AF AR EU BY BG CA ZH CS DA NL EN ET FO FI FR DE EL IW HU IS IN IT JA KO LV LT NO PL PT RO RU SH SK SL ES SV TH "
    "TR "
    "UK VI ";

// The service has older names for some.
std::string ServiceCode(const std::string& code) {
  if (code == "ID") return "IN";
  if (code == "BE") return "BY";
  if (code == "HE") return "IW";
  if (code == "NB" || code == "NN") return "NO";
  if (code == "SR" || code == "HR" || code == "BS") return "SH";
  return code;
}

// These three types are nested like the answer's JSON, data.translations[].translatedText, so
// their field names must stay equal to its keys.
struct Translation {
  std::string translatedText;
  FIELDS(translatedText)
};
struct TranslationData {
  std::vector<Translation> translations;
  FIELDS(translations)
};
struct TranslationAnswer {
  TranslationData data;
  FIELDS(data)
};

// A failed request, unreadable JSON and an empty list all give an empty text, so callers have one
// case to handle.
std::string TranslationOf(const HttpAnswer& answer) {
  if (answer.failure != HttpFailure::NONE) {
    LogError("no translation: " + (answer.status ? std::to_string(answer.status) : "no answer"));
    return "";
  }
  try {
    const auto translations = FromText<TranslationAnswer>(answer.body).data.translations;
    return translations.empty() ? "" : translations.front().translatedText;
  } catch (const std::exception&) {
    return "";
  }
}
}  // namespace

std::string MachineTranslation::Get2LetterISOCodeFromSystemLanguage(const std::string& deviceLanguage) {
  // Without a hyphen, find gives npos and the whole code is kept. "sr-Latn" becomes SR, then SH;
  // "hi-IN" becomes HI, which isn't in the list, and ends as EN.
  const std::string code = ServiceCode(ToUpper(deviceLanguage.substr(0, deviceLanguage.find('-'))));
  return code.size() == 2 && kKnownCodes.find(" " + code + " ") != std::string_view::npos ? code : "EN";
}

void MachineTranslation::Translate(const std::string& text, const Translated& callback) {
  Translate(text, Get2LetterISOCodeFromSystemLanguage(ThisDevice().Language()), callback);
}

void MachineTranslation::Translate(const std::string& text, const std::string& languageCode,
                                   const Translated& callback) {
  // Answered at once, before isTranslating is set, as nothing would clear it.
  if (text.empty()) return callback("");
  isTranslating = true;
  const auto tell = [manager = Ref(*this), callback](const std::string& translated) {
    // Cleared before the callback, which may itself start another translation. The caller gets his
    // answer even if this component has gone.
    if (manager) manager->isTranslating = false;
    callback(translated);
  };
  if (!HasApiKey()) return Service<Translator>().Translate(text, languageCode, tell);
  HttpRequest request{.method = "POST",
                      .address = translateUrl + "/language/translate/v2?key=" + PercentEncoded(translateApiKey)};
  request.SetMultipart(
      {{"Content-Type", "application/json; charset=utf-8"}, {"target", languageCode}, {"format", "text"}, {"q", text}});
  SendHttp(request, [tell](const HttpAnswer& answer) { tell(TranslationOf(answer)); });
}
