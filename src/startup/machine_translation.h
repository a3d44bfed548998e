// Chat messages in a language that the player reads, from a service outside.
#pragma once
#include <functional>

#include "core/singleton.h"

class MachineTranslation : public Singleton<MachineTranslation> {
public:
  // Into the language of the device, or the one named; "" when that fails.
  using Translated = std::function<void(const std::string& text)>;
  void Translate(const std::string& text, const Translated& callback);
  void Translate(const std::string& text, const std::string& languageCode, const Translated& callback);
  bool HasApiKey() const { return !translateApiKey.empty(); }  // else the Translator of outside/ is asked
  bool IsTranslating() const { return isTranslating; }

  // As that service names languages: "TH". The device says "th", "pt-BR".
  static std::string Get2LetterISOCodeFromSystemLanguage(const std::string& deviceLanguage);

  FIELDS(translateUrl, translateApiKey)

private:
  std::string translateUrl, translateApiKey;  // the key is never logged
  bool isTranslating = false;
};
