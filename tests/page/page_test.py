#!/usr/bin/env python3
"""The game's page, played by touch as players have it: page_test.py PAGE_FOLDER GAME_SERVER [WORD]

Several tests run at once. Of one that fails build/pictures keeps the last picture."""
import functools
import os
import re
import shutil
import signal
import subprocess
import sys
import tempfile
import threading
import time
import unittest
from concurrent.futures import ThreadPoolExecutor
from http.server import SimpleHTTPRequestHandler, ThreadingHTTPServer
from pathlib import Path

from browsers import HEIGHT, WIDTH, WIFI, Await, Chromium, Firefox, FreePort, WebKit
from game import Game

PAGE, GAME_SERVER = (Path(sys.argv.pop(1)).resolve() for _ in range(2))
PICTURES = Path(__file__).resolve().parent.parent.parent / "build/pictures"  # of what failed

# Somebody who knows the lessons, and has been here on a later day than today, so that no new day greets him.
PLAYER = {
    "data_user_profile": {"userName": "Wrenna", "exp": 5400, "vipPoints": 900000, "isClaimedLoginRewardToday": True,
                          "isOpenedTutorialChest": True, "lastDayLogin": "2099-01-01T00:00:05Z",
                          "firstTimeLogin": "2024-06-01T00:00:05Z", "completedTutorials": list(range(1, 21)),
                          "claimed8DayLoginFree": list(range(8)), "countClaimed8DayPaid": 8},
    "data_user_items": {"gold": 1000, "gem": 0},
    "data_user_campaign": {"currentStageId": 113},
}


class FastDisplay(Chromium):
    """It asks for several pictures in each frame of the game."""

    def Start(self):
        super().Start()
        self.Ask("Page.enable")
        self.Ask("Page.addScriptToEvaluateOnNewDocument",
                 source="window.requestAnimationFrame = call => setTimeout(() => call(performance.now()), 3)")


class Quiet(SimpleHTTPRequestHandler):
    def log_message(self, *_):
        pass


class WebHost:
    """Any host of plain files. It can end and begin again at its address."""

    def __init__(self, folder):
        self.folder, self.port = folder, FreePort()
        self.address = f"http://127.0.0.1:{self.port}/"
        self.Begin()

    def Begin(self):
        self.server = ThreadingHTTPServer(("127.0.0.1", self.port), functools.partial(Quiet, directory=self.folder))
        threading.Thread(target=self.server.serve_forever, daemon=True).start()

    def End(self):
        self.server.shutdown()
        self.server.server_close()


class Page(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory(ignore_cleanup_errors=True)
        self.addCleanup(folder.cleanup)
        self.folder = Path(folder.name)

    def Offer(self, folder=PAGE):
        self.host = WebHost(folder)
        self.addCleanup(self.host.End)
        return self.host.address

    def OfferWithServer(self):
        self.port = FreePort()
        self.BeginServer()
        return f"http://127.0.0.1:{self.port}/"

    def BeginServer(self):
        self.server = subprocess.Popen([GAME_SERVER, str(self.port), "127.0.0.1", self.folder / "server.db"],
                                       env={**os.environ, "FELLMARCH_PAGE": str(PAGE)}, stdout=subprocess.PIPE, text=True)
        self.addCleanup(self.EndServer, self.server)
        self.server.stdout.readline()  # it listens

    def EndServer(self, server):
        server.kill()
        server.wait()
        server.stdout.close()

    def Start(self, address, browser=Chromium, save=None):
        phone = browser(self.folder / "phone")
        self.addCleanup(phone.__exit__)
        self.addCleanup(self.ShowFailure, phone)
        game = Game(phone, address)
        if save:
            game.KeepSave(save)
        game.Open()
        return game

    def __str__(self):
        return self._testMethodName.removeprefix("test_")

    def run(self, result=None):
        self.result = result
        return super().run(result)

    def ShowFailure(self, phone):
        if all(test is not self for test, _ in self.result.failures + self.result.errors):
            return
        PICTURES.mkdir(parents=True, exist_ok=True)
        phone.Picture(PICTURES / f"{self}.png")

    # ---- what a new player does first
    def WinFirstBattle(self, browser):
        game = self.Start(self.Offer(), browser)
        game.Press("btTapToPlay")
        game.Listen()
        game.Listen()
        game.Press("btBattle")
        game.Until("Game")
        game.Listen()
        while not game.Shows("btAuto"):  # until then he aims by hand
            game.phone.Tap(WIDTH / 2, HEIGHT / 3)
            time.sleep(1)
        game.Press("btAuto")
        game.Press("skills/skillButton")
        game.Until("ui_win")
        game.Press("btHome")
        game.Until("Home")

        game.StartAgain()
        game.GoHome()
        self.assertEqual(game.Texts("gold"), ["1,170"])

    def test_the_first_battle_outlives_a_kill_in_chromium(self):
        self.WinFirstBattle(Chromium)

    def test_the_first_battle_outlives_a_kill_in_webkit(self):
        self.WinFirstBattle(WebKit)

    def test_the_first_battle_outlives_a_kill_in_firefox(self):
        self.WinFirstBattle(Firefox)

    # ---- what must not be lost
    def BuyGems(self, hurdle=""):
        game = self.Start(self.Offer(), save=PLAYER)
        game.GoHome()
        game.phone.Js(hurdle + "; true")
        game.Press("btSubscription")
        game.Press("packs/pack#1/btBuy")
        game.Press("stand_in_dialog/btnYes")
        game.Until("reward")
        return game

    def HasGemsAfterKill(self, game):
        game.UntilAllIsSaved()
        game.StartAgain()
        game.GoHome()
        self.assertEqual(game.Texts("gem"), ["300"])

    def test_a_purchase_outlives_a_kill(self):
        self.HasGemsAfterKill(self.BuyGems())

    def test_a_purchase_is_kept_after_a_phone_closed_the_database(self):
        self.HasGemsAfterKill(self.BuyGems("keptFiles.database.close()"))

    def test_a_full_phone_is_told(self):
        game = self.BuyGems("""{
            const begin = IDBDatabase.prototype.transaction;
            window.isFull = true;
            IDBDatabase.prototype.transaction = function(...wanted) {
                const writing = begin.apply(this, wanted);
                if (isFull) queueMicrotask(() => writing.abort());
                return writing;
            };
        }""")
        game.phone.Tap(WIDTH / 2, HEIGHT * 0.92)  # on to the shop
        time.sleep(2)
        game.phone.Js("history.back(), true")
        game.Until("notice/textContent")
        self.assertIn("can't be saved", game.Texts("notice/textContent")[0])
        game.phone.Js("isFull = false")
        Await(lambda: not game.phone.Js("keptFiles.isFailing"), 30, "a save")

    def test_it_begins_anew_when_the_phone_took_its_pictures(self):
        game = self.BuyGems()
        game.ExpectAnotherStart(lambda: game.phone.Js(
            "Module.canvas.getContext('webgl').getExtension('WEBGL_lose_context').loseContext()"))
        game.GoHome()
        self.assertEqual(game.Texts("gem"), ["300"])

    def test_a_tab_that_slept_brings_no_old_progress_back(self):
        game = self.Start(self.Offer(), save=PLAYER)

        def PlayInAnother():
            first = game.phone.OpenTab("about:blank")
            game.KeepSave(PLAYER | {"data_user_items": {"gold": 5000, "gem": 0}})
            game.phone.CloseTab(game.phone.tab)
            game.phone.tab = first
            game.phone.Ask("Page.bringToFront")

        game.ExpectAnotherStart(PlayInAnother)
        game.GoHome()
        self.assertEqual(game.Texts("gold"), ["5,000"])

    def test_it_plays_where_nothing_may_be_kept(self):
        settings = self.folder / "phone/Default/Preferences"
        settings.parent.mkdir(parents=True)
        settings.write_text('{"profile": {"default_content_setting_values": {"cookies": 2}}}')
        phone = Chromium(self.folder / "phone")
        self.addCleanup(phone.__exit__)
        game = Game(phone, self.Offer())
        phone.Open(game.address)
        Await(game.Says, 60, "a warning")
        self.assertIn("keeps nothing", game.Says())
        phone.Js("at('goOn').click()")
        game.UntilItPlays()

    def OneTabPlays(self, address):
        game = self.Start(address)
        game.Until("btTapToPlay")
        first = game.phone.OpenTab(game.address)
        Await(game.Says, 30, "what the second tab says")
        self.assertEqual(game.Says(), "Fellmarch is open in another tab.")
        self.assertFalse(game.Plays())
        game.phone.CloseTab(first)
        game.UntilItPlays()

    def test_of_two_tabs_one_plays(self):
        self.OneTabPlays(self.Offer())

    def test_of_two_tabs_one_plays_in_a_wifi(self):
        self.OneTabPlays(self.OfferWithServer().replace("127.0.0.1", WIFI))

    # ---- networks and versions
    def test_it_plays_without_a_network(self):
        game = self.Start(self.Offer())
        game.UntilItNeedsNoNetwork()
        self.host.End()
        game.StartAgain()
        game.GoHome()

    def test_a_new_version_begins_with_the_next_start(self):
        old, new = (shutil.copytree(PAGE, self.folder / name) for name in ("old", "new"))
        script = next(new.glob("page-*.js"))
        name = re.sub("-.*", "-00000000.js", script.name)
        (new / name).write_text(script.read_text() + "var isNew = true;")
        for file in ("index.html", "service_worker.js"):
            (new / file).write_text((new / file).read_text().replace(script.name, name))
        offered = self.folder / "offered"
        offered.symlink_to(old)
        game = self.Start(self.Offer(offered))
        game.UntilItNeedsNoNetwork()

        offered.unlink()
        offered.symlink_to(new)
        game.StartAgain()  # the old one plays while the new one comes
        self.assertFalse(game.phone.Js("window.isNew"))
        Await(lambda: game.phone.Js("navigator.serviceWorker.getRegistration().then(kept => !!kept.waiting)"), 60, "a new version")
        self.assertTrue(game.Plays())
        game.StartAgain()
        self.assertTrue(game.phone.Js("window.isNew"))

    def test_a_late_or_missing_server_holds_nobody_up(self):
        game = self.Start(self.OfferWithServer(), save=PLAYER)
        game.UntilItNeedsNoNetwork()
        self.server.send_signal(signal.SIGSTOP)
        game.StartAgain()
        game.Press("btTapToPlay")
        game.Press("btSettings")
        game.Press("btLink")
        game.Press("stand_in_dialog/btnYes")
        time.sleep(25)
        self.assertFalse(game.Shows("groupLinked"))
        self.server.send_signal(signal.SIGCONT)
        game.Until("groupLinked")
        self.EndServer(self.server)
        game.StartAgain()
        game.GoHome()

    # ---- the keyboard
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


def Play(test):
    begun, result = time.monotonic(), unittest.TestResult()
    test.run(result)
    faults = [why for _, why in result.failures + result.errors]
    print(f"{test}: {'failed' if faults else 'passed'}, {time.monotonic() - begun:.0f} s", *faults, sep="\n", flush=True)
    return not faults


word = sys.argv[1] if len(sys.argv) > 1 else ""
tests = [test for test in unittest.defaultTestLoader.loadTestsFromTestCase(Page) if word in str(test)]
with ThreadPoolExecutor(max(1, len(os.sched_getaffinity(0)) // 2)) as players:
    sys.exit(not all(list(players.map(Play, tests))))
