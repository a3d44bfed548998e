#include <algorithm>

#include "core/localize_manager.h"
#include "core/named_numbers.h"
#include "core/shown_numbers.h"
#include "data/relics/relic_data.h"
#include "engine/base/content_files.h"
#include "engine/base/number_marks.h"
#include "engine/base/text_map.h"
#include "engine/paint/text_painter.h"
#include "engine/platform/device.h"
#include "engine/platform/http.h"
#include "engine/platform/store.h"
#include "engine/ui/text.h"
#include "player_fixture.h"
#include "startup/machine_translation.h"

namespace {
class Languages : public PlayerTest {
protected:
  LocalizeManager& Begin(const std::string& deviceLanguage) {
    auto device = std::make_unique<DeviceStandIn>();
    device->language = deviceLanguage;
    SetDevice(std::move(device));
    if (const auto old = LocalizeManager::Instance()) old->object.Destroy();
    return Object::Instantiate("config/languages").Get<LocalizeManager>();
  }
  void TearDown() override {
    SetDevice(std::make_unique<DeviceStandIn>());
    SetNumberMarks({});
    PlayerTest::TearDown();
  }
};

TEST_F(Languages, FollowTheDeviceUntilThePlayerChooses) {
  struct Case {
    const char *device, *shown, *serviceCode, *number = "1,234.5";
  };
  for (const Case& it : {Case{"en", "Not enough gold", "EN"},
                         {"de", "Nicht genug Gold", "DE", "1.234,5"},
                         {"pt-BR", "Ouro insuficiente", "PT", "1.234,5"},
                         {"zh-CN", "金币不足", "ZH"},
                         {"da", "Not enough gold", "DA"},
                         {"id", "Emas tidak cukup", "IN", "1.234,5"},
                         {"xx", "Not enough gold", "EN"}}) {
    Begin(it.device);
    EXPECT_EQ(Localize("Not enough gold"), it.shown);
    EXPECT_EQ(Format("{0:n1}", 1234.5), it.number);
    EXPECT_EQ(MachineTranslation::Get2LetterISOCodeFromSystemLanguage(it.device), it.serviceCode);
  }
  Begin("th").ChooseLanguage(LanguageID::Turkish);
  EXPECT_EQ(Begin("th").CurLanguage(), LanguageID::Turkish);
  EXPECT_EQ(Localize("Last time backed up data: {0}h ago", 3), "Son yedekleme: 3 sa önce");
  EXPECT_EQ(LocalizeManager::Instance()->GetLocalizeText("Cancel", true), "İPTAL");
}

// A label that code has written is in the player's language already: the German word for poison is a key, too.
TEST_F(Languages, TranslateLabelsOfLayoutsButNotWhatCodeHasWritten) {
  WriteContent("config/languages", R"({ "LocalizeManager": {} })");
  WriteContent("texts/0-English", R"({ "Gift": "Gift", "Guild": "Guild", "Poison": "Poison" })");
  WriteContent("texts/7-German", R"({ "Gift": "Geschenk", "Guild": "Gilde", "Poison": "" })");
  WriteContent("texts/more/server", R"({ "Guild": "Club", "Sent by the server": "Sent by the server" })");
  WriteContent("ui/labels", R"({ "children": [
    { "name": "gift", "Text": { "text": "Gift" } }, { "name": "guild", "Text": { "text": "Guild" }, "LocalizeText": { "isUpperCharacters": true } },
    { "name": "written", "Text": { "text": "Guild" } }, { "name": "player", "Text": { "text": "Gift", "plain": true } },
    { "name": "lacking", "Text": { "text": "Poison" } }, { "name": "number", "Text": { "text": "x3" } } ] })");
  LocalizeManager& manager = Begin("de");
  Object& labels = InstantiateHidden("ui/labels");
  const auto Shown = [&] {
    std::string all;
    for (Object* label : labels.Children()) all += label->Get<Text>().text + " ";
    return all;
  };
  labels.FindPart("written")->Get<Text>().text = "Gift";
  labels.SetParent(nullptr);
  EXPECT_EQ(Shown(), "Geschenk GILDE Gift Gift Poison x3 ");
  manager.ChooseLanguage(LanguageID::English);
  Play(0.3);
  EXPECT_EQ(Shown(), "Gift GUILD Gift Gift Poison x3 ");

  EXPECT_TRUE(HasLogged("Exists key=Guild"));
  EXPECT_EQ(Localize("Sent by the server"), "Sent by the server");
  ExpectError("New words not translate=Unheard of");
  EXPECT_EQ(Localize("Unheard of"), "Unheard of");
  ExpectError("Language JSON file not found!");
  manager.LoadNewLanguage(LanguageID::Thai);
  EXPECT_EQ(manager.CurLanguage(), LanguageID::English);
}

TEST_F(Languages, LetWordsFitTheirNumbers) {
  const struct {
    const char *device, *text;
    std::vector<float> numbers;
    std::string shown;
  } cases[]{
      {"ru",
       "{0} {0|ход|хода|ходов}",
       {1, 21, 2, 24, 5, 11, 12, 0, 1.5},
       "1 ход 21 ход 2 хода 24 хода 5 ходов "
       "11 ходов 12 ходов 0 ходов 1,5 хода "},
      {"pl",
       "{0} {0|tura|tury|tur}",
       {1, 21, 2, 24, 5, 12, 1.5},
       "1 tura 21 tur 2 tury 24 tury 5 tur 12 tur 1,5 tury "},
      {"fr", "{0} {0|tour|tours}", {0, 1, 1.5, 2}, "0 tour 1 tour 1,5 tour 2 tours "},
      {"de", "{0} {0|Zug|Züge}", {0, 1, 1.5, 2}, "0 Züge 1 Zug 1,5 Züge 2 Züge "},
      {"th", "{0} {0|ตา}", {1, 2}, "1 ตา 2 ตา "},
  };
  for (const auto& [device, text, numbers, shown] : cases) {
    Begin(device);
    std::string byPlace, byName;
    for (const float number : numbers) {
      NamedNumbers named(1);
      named.Add("0", number);
      byName += named.PutInto(text) + " ";
      byPlace += WithOwnMarks(Format(text, number)) + " ";
    }
    EXPECT_EQ(byName, shown);
    EXPECT_EQ(byPlace, shown);
  }
}

TEST_F(Languages, GiveNumbersInSentencesTheirMarks) {
  Begin("de");
  EXPECT_EQ(Localize("Lv. {0} / {1}", 12345, 2.5f), "St. 12.345 / 2,5");
  EXPECT_EQ(Localize("{0:00}m {1:00}s", 1, 2), "01m 02s");
}

// A German billion has another number of zeros, and an Indonesian one begins with M.
TEST_F(Languages, ShortenLargeNumbersWithTheirOwnLetters) {
  const struct {
    const char *device, *millions, *billions;
  } cases[]{{"en", "1.28M", "3.50B"},
            {"de", "1,28\u00A0Mio.", "3,50\u00A0Mrd."},
            {"id", "1,28\u00A0jt", "3,50\u00A0M"},
            {"tr", "1,28\u00A0Mn", "3,50\u00A0Mr"},
            {"ja", "128万", "35.00億"}};
  for (const auto& [device, millions, billions] : cases) {
    Begin(device);
    EXPECT_EQ(ToShortString(1'284'000), millions);
    EXPECT_EQ(ToShortString(3'500'000'000), billions);
  }
}

TEST_F(Languages, ShortenLargeNumbersToThreeDigitsBesideAWord) {
  Begin("ru");
  EXPECT_EQ(ToShortString(12'340'000), "12,3\u00A0млн");
  EXPECT_EQ(ToShortString(345'678'901), "346\u00A0млн");
  Begin("en");
  EXPECT_EQ(ToShortString(345'678'901), "345.68M");
}

TEST_F(Languages, FindTheWordForANumberThatIsWrittenAlready) {
  Begin("ru");
  const std::string text = "{0} {0|враг|врага|врагов}";
  EXPECT_EQ(Format(text, Format("{0:n0}", 1002)), "1\u00A0002 врага");
  EXPECT_EQ(Format(text, "много"), "много врагов");
}

TEST_F(Languages, MayHaveNoMarkBetweenThousands) {
  SetNumberMarks({.thousands = ""});
  EXPECT_EQ(NumberIn("12345.5"), 12345.5);
  EXPECT_EQ(Format("{0:n0} {0|foe|foes}", 12345), "12345 foes");
}

TEST_F(Languages, PutThePercentSignWhereItBelongs) {
  for (const auto& [device, shown] :
       {std::pair{"tr", "%50 -%12,5 %7,5"}, {"fr", "50\u00A0% -12,5\u00A0% 7,5\u00A0%"}}) {
    Begin(device);
    EXPECT_EQ(Format("{0:p0} {1:p1} {2}", .5, -.125, ToStringRate(.075f)), shown);
  }
}

TEST_F(Languages, JoinItalianArticlesWithNumbersThatBeginWithAVowel) {
  Begin("it");
  std::string shown;
  for (const char* number : {"5%", "8%", "800%", "11.000", "110%", "1%", "1,5%", "1.000"})
    shown += Format("del {0} ", number);
  EXPECT_EQ(shown, "del 5% dell'8% dell'800% dell'11.000 del 110% dell'1% dell'1,5% del 1.000 ");
  NamedNumbers named(1);
  named.Add("rate", .08f);
  EXPECT_EQ(named.PutInto("Ha il {rate%} di {rate%}", ColorText::GREEN),
            "Ha l'<color=#83CE4C>8%</color> di <color=#83CE4C>8%</color>");
  EXPECT_EQ(Format("I {0} nemici", 8), "Gli 8 nemici");
}

// A relic's card has room for eight lines between its name and its foot, and for less where the name has two.
TEST_F(Languages, KeepRelicsOnTheirCards) {
  constexpr float kRoom = 238, kAir = 2;  // of the lines' own
  LocalizeManager& manager = Begin("en");
  Object& card = Object::Instantiate("cells/relic_card");
  Text &name = card.Part("txName").Get<Text>(), &description = card.Part("txDescription").Get<Text>();
  for (const auto& [id, language] : NamesOf(LanguageID()).All()) {
    manager.LoadNewLanguage(LanguageID(id));
    for (const RelicData& relic : *GameData::staticData.relics) {
      name.text = relic.GetName();
      description.text = relic.GetDescription(relic.GetMaxLevel());
      const float high = description.Size().y;
      EXPECT_LE(high, kRoom) << language << ", " << name.text << ": " << description.text;
      EXPECT_LE(description.object.position.y + high / 2, name.object.position.y - name.Size().y / 2 + kAir)
          << language << ", " << name.text << ": " << description.text;
    }
  }
}

// What code fills in and what colours it: "{0}", "<color=cyan>", "</color>". Word forms are the translator's.
std::vector<std::string> PlacesOf(const std::string& text) {
  std::vector<std::string> places;
  for (std::size_t at = 0; (at = text.find_first_of("{<", at)) != std::string::npos; ++at) {
    const std::string place = text.substr(at, text.find_first_of("}>", at) + 1 - at);
    if (place.find('|') == std::string::npos) places.push_back(place);
  }
  std::ranges::sort(places);
  return places;
}

TEST_F(Languages, KeepThePlacesOfTheirEnglishTexts) {
  int count = 0;
  for (const std::string& file : ContentIn("texts"))
    for (const auto& [key, text] : ReadTextMap(ReadContent(file), ContentName(file))) {
      EXPECT_TRUE(text.empty() || PlacesOf(key) == PlacesOf(text)) << file << ": " << text;
      ++count;
    }
  EXPECT_GT(count, 1000);
}

TEST_F(Languages, EnglishShowsItsSlipsMendedAndNoNotesForTranslators) {
  Begin("en");
  EXPECT_EQ(Localize("Block [a blow]"), "Block");
  EXPECT_EQ(Localize("User ID is coppied"), "User ID is copied");
}

TEST_F(Languages, EnglishCountsOneInTheSingular) {
  NamedNumbers numbers(1);
  numbers.Add("short", 1);
  numbers.Add("long", 1.5f);
  EXPECT_EQ(numbers.PutInto("{short} seconds, {long} seconds", ColorText::NONE), "1 second, 1.5 seconds");
}

class TranslationService : public HttpTransport {
public:
  explicit TranslationService(std::vector<HttpRequest>& requests) : requests(requests) {}
  void Send(HttpId id, const HttpRequest& request) override {
    requests.push_back(request);
    AnswerHttp(id, answer);
  }
  HttpAnswer answer;

private:
  std::vector<HttpRequest>& requests;
};

TEST_F(Languages, OfChatMessagesComeFromAServiceThatHasAKey) {
  WriteContent("config/languages",
               R"({ "LocalizeManager": {},
 "MachineTranslation": { "translateUrl": "https://words.test", "translateApiKey": "secret&key" } })");
  WriteContent("texts/0-English", "{}");
  std::vector<HttpRequest> requests;
  auto made = std::make_unique<TranslationService>(requests);
  TranslationService& service = *made;
  SetHttpTransport(std::move(made));
  MachineTranslation& manager = Begin("da").object.Get<MachineTranslation>();
  const auto Translated = [&](const std::string& text) {
    std::string answer = "none came";
    manager.Translate(text, [&](const std::string& translated) { answer = translated; });
    StepHttp(0.1f);
    EXPECT_FALSE(manager.IsTranslating());
    return answer;
  };

  service.answer = {.status = 200, .body = R"({"data":{"translations":[{"translatedText":"Hej","model":"x"}]}})"};
  EXPECT_EQ(Translated("Hello"), "Hej");
  ASSERT_EQ(requests.size(), 1u);
  EXPECT_EQ(requests[0].address, "https://words.test/language/translate/v2?key=secret%26key");
  EXPECT_NE(requests[0].body.find("DA"), std::string::npos);

  service.answer.body = R"({"data":{"translations":[]}})";
  EXPECT_EQ(Translated("Hello"), "");
  service.answer = {.status = 403, .failure = HttpFailure::STATUS};
  ExpectError("no translation: 403");
  EXPECT_EQ(Translated("Hello"), "");
  EXPECT_FALSE(HasLogged("secret"));

  EXPECT_EQ(Translated(""), "");
  EXPECT_EQ(requests.size(), 3u);
  SetHttpTransport(nullptr);
}
}  // namespace
