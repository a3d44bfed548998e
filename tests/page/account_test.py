"""A player's account, by which he finds his progress at another address and on another phone."""
import json
import time

from browsers import Await, Chromium, WebKit
from page_case import PLAYER, PageTest


class Account(PageTest):
    def OpenSettings(self, address, browser, phone):
        game = self.Start(address, browser, {**PLAYER, "data_user_profile": {**PLAYER["data_user_profile"], "userName": phone}}, phone)
        game.GoHome()
        game.Press("btSettings")
        return game

    def test_a_copied_code_brings_the_progress_to_an_iphone(self):
        address = self.OfferWithServer()
        old = self.OpenSettings(address, Chromium, "Old_phone")
        old.Press("btLink")
        old.Until("txCode")
        old.Press("notice/btClose")
        old.phone.Js("navigator.clipboard.writeText = async text => { window.copied = text; }; true")
        old.Press("btCopyCode")
        Await(lambda: old.phone.Js("window.copied"), 10, "the copied code")
        code = old.phone.Js("copied")
        self.assertNotEqual(old.Texts("txCode"), [code])
        old.Press("groupCode")
        self.assertEqual(old.Texts("txCode"), [code])

        new = self.OpenSettings(address.replace("127.0.0.1", "localhost"), WebKit, "New_phone")
        new.Press("btHasCode")
        new.Press("ui_account_code/input")
        Await(lambda: new.phone.Js("document.activeElement.id == 'typed'"), 10, "the keyboard's line")
        new.phone.Js(f"""(line => {{
            line.value = {json.dumps(f" {code.lower()} ")};  // as pasting does
            line.dispatchEvent(new Event('input'));
        }})(document.getElementById('typed')) || true""")
        new.Press("ui_account_code/btConfirm")
        new.Until("ui_which_save")
        time.sleep(2)  # it takes no answer before it can have been read
        new.Press("account/btChoose")
        new.Press("btnYes")
        new.GoHome()
        self.assertEqual(new.Texts("userName"), ["Old_phone"])

    def test_a_host_without_a_server_promises_no_other_phone(self):
        game = self.OpenSettings(self.Offer(), Chromium, "Alone")
        game.Until("account/note")
        self.assertIn("stays on this device", game.Texts("account/note")[0])
        self.assertFalse(game.Shows("btHasCode"))

        for has_https, advice in (True, "home screen"), (False, "after a week"):  # an iPhone deletes what a page keeps
            game.Press("btClose")
            game.phone.Js(f"""navigator.standalone = false;
                Object.defineProperty(window, 'isSecureContext', {{value: {json.dumps(has_https)}, configurable: true}}); true""")
            game.Press("btSettings")
            game.Until("account/note")
            self.assertIn(advice, game.Texts("account/note")[0].splitlines()[-1])
