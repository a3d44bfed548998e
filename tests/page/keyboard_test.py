"""What is typed with a phone's keyboard."""
from browsers import Await, Chromium, WebKit
from page_case import PLAYER, PageTest


class FastDisplay(Chromium):
    """It asks for several pictures in each frame of the game."""

    def Start(self):
        super().Start()
        self.Ask("Page.enable")
        self.Ask("Page.addScriptToEvaluateOnNewDocument",
                 source="window.requestAnimationFrame = call => setTimeout(() => call(performance.now()), 3)")


class Keyboard(PageTest):
    def TouchName(self, browser):
        game = self.Start(self.Offer(), browser, PLAYER)
        game.Press("btTapToPlay")
        game.Press("btSettings")
        game.phone.Js("""(line => line.focus = () => {
            window.focusedIn = event?.type;
            HTMLElement.prototype.focus.call(line);
        })(document.getElementById('typed')) || true""")
        game.Press("btChangeName")
        Await(lambda: game.phone.Js("document.activeElement.id == 'typed'"), 10, "the keyboard's line")
        return game

    def test_a_name_is_written_with_the_phones_keyboard(self):
        game = self.TouchName(Chromium)
        game.phone.Type("Heather_2")
        game.Press("btConfirm")
        Await(lambda: game.Texts("userName") == ["Heather_2"], 10, "the new name")

    def test_a_fast_display_takes_no_letter_back(self):
        game = self.TouchName(FastDisplay)
        game.phone.Js("""(line => {
            const {get, set} = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value');
            window.changes = 0;
            Object.defineProperty(line, 'value', {get, set(text) { ++changes; set.call(line, text); }});
        })(document.getElementById('typed')) || true""")
        game.phone.Type("Heather_2")
        Await(lambda: game.phone.Js("UTF8ToString(Module._FieldText())") == "Heather_2", 10, "the name in the game")
        self.assertEqual(game.phone.Js("changes"), 0)

    def test_an_iphone_shows_its_keyboard(self):
        """It does so only for a line that takes the focus within the touch."""
        self.assertEqual(self.TouchName(WebKit).phone.Js("window.focusedIn"), "touchend")

    def test_what_is_typed_lies_above_the_keyboard(self):
        game = self.TouchName(Chromium)
        game.phone.Js("Object.defineProperty(visualViewport, 'height', {value : 300}) && true")
        line = "document.getElementById('typed').getBoundingClientRect()"
        Await(lambda: game.phone.Js(f"{line}.bottom") == 300, 10, "the line above the keyboard")
        self.assertLess(game.Find("panel/input")[1], game.phone.Js(f"{line}.top"))
        game.phone.Type("Heather_2")
        game.Press("btConfirm")  # moves back only once the finger is up
        Await(lambda: game.Texts("userName") == ["Heather_2"], 10, "the new name")
        self.assertEqual(game.phone.Js("Module.canvas.getBoundingClientRect().top"), 0)
