// Fills what the languages lack by machine.
#include <cstdio>
#include <fstream>
#include <stdexcept>
#include <thread>

#include "core/localize_manager.h"
#include "core/translator_note.h"
#include "engine/base/content_files.h"
#include "engine/base/program_help.h"
#include "engine/base/text_map.h"
#include "engine/platform/http.h"
#include "engine/platform/store.h"
#include "startup/machine_translation.h"

namespace {
constexpr char kHelp[] = R"(translate_texts [LANGUAGE]
Fills what the languages in content/texts/ still lack by machine, for people to read over. Without a name such as
German: all but Vietnamese, which is left to people. It needs the translation service's key in
content/config/languages.json.
)";

void ReplaceAll(std::string& text, std::string_view from, std::string_view to) {
  for (std::size_t at = 0; (at = text.find(from, at)) != std::string::npos; at += to.size())
    text.replace(at, from.size(), to);
}

// The service puts spaces into tags and places, and translates some of them.
std::string Cleaned(std::string text, LanguageID language) {
  for (const auto& [from, to] : std::initializer_list<std::pair<const char*, const char*>>{
           {"color = ", "color="}, {"< ", "<"}, {" >", ">"}, {"</ ", "</"}, {" :", ":"}, {"{ ", "{"}, {" }", "}"}})
    ReplaceAll(text, from, to);
  if (language == LanguageID::Japanese) {
    ReplaceAll(text, "{0} {0}", "{0} </color>");
    ReplaceAll(text, " color>", " </color>");
    ReplaceAll(text, "</color></color>", "</color>");
  }
  if (language == LanguageID::Indonesian) ReplaceAll(text, "<color=kuning>", "<color=yellow>");
  return text;
}

void Fill(MachineTranslation& manager, LanguageID language) {
  const std::string file = LocalizeManager::FileOf(language);
  TextsByKey texts = ReadTextMap(ReadContent(file), ContentName(file));
  std::printf("Begin-%s\n", NameOf(language).c_str());
  int waiting = 0, count = 0;
  for (const auto& [key, english] : ReadTextMap(ReadContent(LocalizeManager::FileOf(LanguageID::English)), "English")) {
    if (!texts[key].empty()) continue;
    ++waiting;
    manager.Translate(WithoutNote(key),
                      MachineTranslation::Get2LetterISOCodeFromSystemLanguage(LocalizeManager::CodeOf(language)),
                      [&, key = key](const std::string& translated) {
                        --waiting;
                        count += !translated.empty();
                        texts[key] = Cleaned(translated, language);
                      });
    while (waiting > 0) {  // one at a time: services refuse many at once
      StepHttp(0.01f);
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
  }
  Dictionary<std::string> written;
  for (const auto& [key, text] : texts)
    if (!text.empty()) written[key] = text;
  std::ofstream(ContentFolder() + "/" + file + ".json") << ToText(written, true) << "\n";
  std::printf("Done-%s-%d\n", NameOf(language).c_str(), count);
}
}  // namespace

int main(int count, char** words) try {
  if (AsksForHelp(count, words, kHelp)) return 0;
  OpenPlayerStore(std::filesystem::temp_directory_path() / "translate_texts");
  MachineTranslation& manager = Object::Instantiate("config/languages").Get<MachineTranslation>();
  if (!manager.HasApiKey()) throw std::runtime_error("content/config/languages.json has no translateApiKey");
  for (const auto& [id, name] : NamesOf(LanguageID()).All())
    if (count > 1 ? name == words[1] : id > int(LanguageID::Vietnamese))
      Guarded(name.c_str(), [&, id = id] { Fill(manager, LanguageID(id)); });
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
