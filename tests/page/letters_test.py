"""Letters of all languages, and what players write to each other."""
import json
import re
from pathlib import Path

from browsers import Await
from page_case import PAGE, PLAYER, PageTest, Visit

TEXTS = Path(__file__).resolve().parent.parent.parent / "content/texts"
MARK = "\u200b"  # where a word begins

# What chats are full of, and names from all over the world.
SIGNS = "ㅋㅋㅠㅠ👋🏽👩‍💻🤷‍♀️👨‍👩‍👧1️⃣🏴󠁧󠁢󠁥󠁮󠁧󠁿🇩🇪❤️‍🔥昊婷琪鑫嗨喵個凜薔薇♡됬✓♫①محمدשלוםअदितिঅদিতি"


class Uncached(Visit):
    """Of what it sends the browser itself keeps nothing."""

    def end_headers(self):
        self.send_header("Cache-Control", "no-store")
        super().end_headers()


class Letters(PageTest):
    def test_the_texts_of_all_languages_are_the_desktops(self):
        game = self.Start(self.Offer())
        for path in TEXTS.glob("*-*.json"):
            shown = json.loads(game.phone.Js(f"new TextDecoder().decode(FS.readFile('/content/texts/{path.name}'))"))
            parted = [text for text in shown.values() if re.search(f"{{[^}}]*{MARK}|<[^>]*{MARK}[^<]*>", text)]
            self.assertEqual(parted, [], path.name)
            self.assertEqual({key: text.replace(MARK, "") for key, text in shown.items()}, json.loads(path.read_text()), path.name)

    def test_japanese_letters_stay_on_the_phone(self):
        address = self.Offer(visit=Uncached)
        self.host.lies = ["/" + font.name for font in PAGE.glob("later_*")]
        game = self.Start(address, save={**PLAYER, "LocalizeLanguage": 5})
        hasAll = "fontsHere.has('later_ja.otf') && [...fontsToCome].every(name => fontsHere.has(name))"
        Await(lambda: game.phone.Js(hasAll), 20, "Japanese letters")
        game.UntilItNeedsNoNetwork()
        self.host.End()
        game.StartAgain()
        self.assertTrue(game.phone.Js(hasAll))
        game.GoHome()
        self.assertTrue(game.phone.Js(hasAll))

    def test_the_page_speaks_the_language_of_the_game(self):
        game = self.Start(self.Offer(), save={**PLAYER, "LocalizeLanguage": 7})
        german = json.loads((TEXTS / "7-German.json").read_text())
        self.assertEqual(game.phone.Js("Localize('See you soon!')"), german["See you soon!"])
        self.assertEqual(game.phone.Js("remembered.language"), "de", "for what it says before the next start")

    def test_signs_come_as_they_are_met(self):
        """The game asks for each that it can't write as a whole, and then it can."""
        game = self.Start(self.Offer(), save={**PLAYER, "data_user_profile": {**PLAYER["data_user_profile"], "userName": SIGNS}})
        game.GoHome()
        Await(lambda: game.phone.Js("fontsHere.has(FontWith('🏴', 'en')) && [...fontsToCome].every(name => fontsHere.has(name))"),
              60, "all fonts, also that with England's flag")
        game.phone.Js("window.unwritten = [], FetchFont = sign => (unwritten.push(sign), false), true")
        game.Press("btSettings")  # his name stands there, too
        game.Until("btChangeName")
        self.assertEqual(game.Texts("userName"), [SIGNS])
        self.assertEqual(game.phone.Js("unwritten"), [])
