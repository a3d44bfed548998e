"""The page on small and turned phones and on tablets, over a slow network, and in a browser that is too old."""
import time

from browsers import Await, Chromium, Firefox, WebKit
from game import Game
from page_case import PLAYER, PageTest

HERO = {"data_user_heroes": {"acquiredHeroes": {"z1": {"id": 1, "quality": 0, "level": 10}}}}


class SmallIphone(WebKit):  # between the bars of its browser
    width, height = 375, 553


class Tablet(Firefox):
    width, height, sharpness = 768, 1024, 1


class TurnedPhone(Chromium):
    width, height = 844, 390


class LargeLetters(Chromium):  # some players let their browser show no small ones
    width, height = 320, 480

    def Start(self):
        settings = self.folder / "Default/Preferences"
        settings.parent.mkdir()
        settings.write_text('{"webkit": {"webprefs": {"minimum_font_size": 32}}}')
        super().Start()


class SlowNetwork(Chromium):
    def Start(self):
        super().Start()
        self.Ask("Network.enable")
        self.Ask("Network.emulateNetworkConditions", offline=False, latency=150, downloadThroughput=1_000_000,
                 uploadThroughput=90_000)


class OldBrowser(Chromium):
    def Start(self):
        super().Start()
        self.Ask("Page.enable")
        self.Ask("Page.addScriptToEvaluateOnNewDocument", source="delete window.BroadcastChannel")


class Shapes(PageTest):
    def Fight(self, browser):
        """From another tab into a battle, where he throws a skill onto the lane, and home again."""
        game = self.Start(self.Offer(), browser, PLAYER | HERO)
        game.GoHome()
        game.Press("tabShop")
        game.Until("tabShop/labelOn")
        game.Press("tabCampaign")
        game.Press("menuCampaign/btBattle")
        game.Press("hero_1")
        game.Press("ui_prepare_battle/btBattle")
        game.Until("skills/skillButton#1")

        def Throws():  # as soon as the hero is ready
            skill, above = game.Find("skills/skillButton#1"), game.Find("stage")
            game.phone.Drag(skill, [above[0], (skill[1] + above[1]) / 2])
            return game.Texts("txRemainingMp") != ["100/100"]

        Await(Throws, 30, "a skill")
        if browser.width > browser.height:
            self.assertTrue(game.phone.Js("sides.every(side => side.getContext('2d').getImageData(0, 6, 1, 1).data[3])"),
                            "its picture goes on beside it")
        else:
            self.assertLess(game.phone.Js("sides[0].getBoundingClientRect().width"), 1, "the land reaches the edges")
        game.Press("btPause")
        game.Press("popupPause/btHome")
        game.Until("Home")

    def test_a_battle_on_a_small_iphone(self):
        self.Fight(SmallIphone)

    def test_a_battle_on_a_tablet(self):
        self.Fight(Tablet)

    def test_a_battle_on_a_turned_phone(self):
        self.Fight(TurnedPhone)

    def test_a_phone_shows_the_game_while_it_is_turned(self):
        phone = self.Start(self.Offer()).phone
        phone.Js("""seen = [];
            addEventListener('resize', () => {
                const dot = NewCanvas(1, 1).getContext('2d');
                dot.drawImage(at('canvas'), 0, 0, 1, 1);
                seen.push(dot.getImageData(0, 0, 1, 1).data[0] > 0);  // one that was emptied is black
            })""")
        phone.Turn()
        Await(lambda: phone.Js("seen.length"), 30, "its new size")
        self.assertTrue(phone.Js("seen.every(Boolean)"))

    def test_the_bar_follows_a_slow_network(self):
        phone = SlowNetwork(self.folder / "phone")
        self.addCleanup(phone.__exit__)
        game, seen = Game(phone, self.Offer()), []
        phone.Open(game.address)
        while not game.Plays():
            seen.append(phone.Js("parseFloat(document.querySelector('#loaded div')?.style.width) || 0"))
            time.sleep(0.5)
        self.assertEqual(seen, sorted(seen))
        self.assertGreater(len(set(seen)), 8)

    def test_all_can_be_read_in_large_letters(self):
        phone = self.Start(self.Offer(), LargeLetters).phone
        phone.Js("""language = 'de';
            Say(Localize("This browser keeps nothing. Whatever you win here is lost when you close the page."), Localize("Play"))""")
        self.assertEqual(phone.Js("parseFloat(getComputedStyle(at('says')).fontSize)"), 32)
        self.assertGreaterEqual(phone.Js("at('says').getBoundingClientRect().top"), 0)
        self.assertLessEqual(phone.Js("at('goOn').getBoundingClientRect().bottom"), phone.height)

    def test_an_old_browser_is_told_so(self):
        phone = OldBrowser(self.folder / "phone")
        self.addCleanup(phone.__exit__)
        phone.Open(self.Offer())
        game = Game(phone, "")
        Await(game.Says, 30, "a reason")
        self.assertIn("too old", game.Says())
