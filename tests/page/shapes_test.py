"""The page on small and turned phones and on tablets."""
from browsers import Await, Chromium, Firefox, WebKit
from page_case import PLAYER, PageTest

HERO = {"data_user_heroes": {"acquiredHeroes": {"z1": {"id": 1, "quality": 0, "level": 10}}}}


class SmallIphone(WebKit):  # between the bars of its browser
    width, height = 375, 553


class Tablet(Firefox):
    width, height, sharpness = 768, 1024, 1


class TurnedPhone(Chromium):
    width, height = 844, 390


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
        game.Press("btPause")
        game.Press("popupPause/btHome")
        game.Until("Home")

    def test_a_battle_on_a_small_iphone(self):
        self.Fight(SmallIphone)

    def test_a_battle_on_a_tablet(self):
        self.Fight(Tablet)

    def test_a_battle_on_a_turned_phone(self):
        self.Fight(TurnedPhone)
