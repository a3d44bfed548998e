// Texts in the player's language. A text's key is the text itself, in English, and what a language lacks shows in
// English.
//   Localize("Not enough gold")      Localize("{0} reached level {1}", hero.name, hero.level)
// Labels of layouts translate themselves. Every build finds the keys in code and content (tools/collect_texts); the
// other languages stand in content/texts/.
#pragma once
#include <map>
#include <type_traits>

#include "core/ids/profile.h"
#include "core/singleton.h"
#include "engine/base/format.h"
#include "engine/paint/text_order.h"

using TextsByKey = std::map<std::string, std::string>;

std::string Localize(const std::string& text);

// A value as it stands in a sentence, whatever way its letters run. Numbers get the marks of its language.
template <class Value>
auto InSentence(const Value& value) {
  if constexpr (std::is_convertible_v<const Value&, std::string_view>)
    return KeptApart(value);
  else
    return FormatValue(value).ForPlayers();
}
template <class... Values>
  requires(sizeof...(Values) > 0)
std::string Localize(const std::string& text, const Values&... values) {
  return Format(Localize(text), InSentence(values)...);
}

class LocalizeManager : public Singleton<LocalizeManager> {
public:
  std::string GetLocalizeText(const std::string& key, bool isToUpper = false) const;
  bool HasKey(const std::string& text) const { return defaultDictionary.contains(text); }

  LanguageID CurLanguage() const { return curLanguage; }
  void LoadNewLanguage(LanguageID language);  // for now only
  void ChooseLanguage(LanguageID language);   // the player's own choice: it is kept, and all labels follow

  static std::string FileOf(LanguageID language);  // "texts/7-German"
  static std::string CodeOf(LanguageID language);  // as devices name it: "de"

  FIELDS()
  void OnCreate() override;

private:
  LanguageID curLanguage = LanguageID::English;
  TextsByKey defaultDictionary, curDictionary;
  void ReadDefaultDictionary();
};
