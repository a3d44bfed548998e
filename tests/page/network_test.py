"""The page without a network, with hosts that are late or wrong, and as its next version comes."""
import shutil
import signal
import sqlite3
import subprocess
import time
from contextlib import closing
from pathlib import Path

from browsers import Await, Chromium, Firefox, WebKit
from game import Game
from page_case import PAGE, PLAYER, PageTest, Visit

ROOT = Path(__file__).resolve().parent.parent.parent


class Slow(Visit):
    def do_GET(self):
        if self.path == "/":
            time.sleep(self.host.pause)
        if self.path.endswith(".wasm"):
            time.sleep(5)
        super().do_GET()


class Network(PageTest):
    def test_it_plays_without_a_network(self):
        game = self.Start(self.Offer())
        game.UntilItNeedsNoNetwork()
        self.host.End()
        game.StartAgain()
        game.GoHome()

    def test_a_host_may_offer_several_games(self):
        for path in [*PAGE.iterdir(), PAGE]:
            (self.folder / path.name).symlink_to(path)
        phone = Chromium(self.folder / "phone")
        self.addCleanup(phone.__exit__)
        host = self.Offer(self.folder)
        for address in host, host + PAGE.name + "/":
            phone.Open(address)
            Await(lambda: phone.Js("document.readyState == 'complete'"), 60, "the page")
            self.assertEqual(phone.Ask("Page.getAppId")["appId"], address)

    def MakeNextVersion(self):
        program, page = self.folder / "program", shutil.copytree(PAGE, self.folder / "new")  # what stays is packed already
        program.mkdir()
        for file in ("fellmarch.js", "fellmarch.wasm"):
            shutil.copy(ROOT / "build/page-program" / file, program)
        with open(program / "fellmarch.js", "a") as script:
            script.write("var isNew = true;")
        subprocess.run([ROOT / "tools/page/assemble", program, ROOT / "build/page-content", page], check=True)
        return page

    def test_a_new_version_begins_with_the_next_start(self):
        old, new = shutil.copytree(PAGE, self.folder / "old"), self.MakeNextVersion()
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

    def FailsOnce(self, *files):
        """The host answers with its login page, which the browser keeps for a while."""
        phone = Chromium(self.folder / "phone")
        self.addCleanup(phone.__exit__)
        game = Game(phone, self.Offer())
        self.host.lies = ["/" + next(PAGE.glob(file)).name for file in files]
        phone.Open(game.address)
        Await(lambda: "went wrong" in (game.Says() or ""), 60, "what the page says")
        phone.Js("at('goOn').click()")
        return game

    def test_a_wifi_may_ask_for_a_login_first(self):
        game = self.FailsOnce("server.json")
        game.UntilItPlays()
        self.host.lies = ["/users"]
        told = [game.phone.Js("SendRequest('/users', {}).then(([, bytes]) => new TextDecoder().decode(bytes))") for _ in range(2)]
        self.assertEqual(["Log in" in text for text in told], [True, False])

    def test_a_host_may_answer_wrongly_once(self):
        game = self.FailsOnce("fellmarch-*.wasm", "page-*.js")
        self.host.lies = ["/", "/manifest.json"]  # now it is to stay on the phone
        game.UntilItPlays()
        game.UntilItNeedsNoNetwork()
        self.host.End()
        game.StartAgain()

    def test_who_starts_it_again_as_it_loads_reads_of_no_failure(self):
        address = self.Offer(visit=Slow)
        likeIphone = "removeEventListener('beforeunload', Leave)"
        for browser, hurdle, pause in (Chromium, "", 4), (Firefox, "", 4), (WebKit, likeIphone, 1):
            with self.subTest(browser.__name__), browser(self.folder / browser.__name__) as phone:
                self.host.pause = 0
                phone.Open(address)
                Await(lambda: phone.Js("!!window.Module"), 30, "its scripts")
                self.host.pause = pause
                phone.Js(f"""{hurdle}; localStorage.said = '', window.isOld = true;
                    new MutationObserver(() => localStorage.said += at('says').textContent).observe(at('says'), {{childList : true}});
                    setTimeout(() => location.reload()), true""")
                Await(lambda: phone.Js("!window.isOld"), 30, "another start")
                self.assertEqual(phone.Js("localStorage.said"), "")

    def SendsAsItIsLeft(self, game, leave):
        save = b"x" * 50000  # more than any player has
        game.phone.Js(f"""Module._HideGame = () => {{
            SendRequest('/users', {{method : 'POST', body : new Uint8Array({len(save)}).fill({save[0]})}});
        }}""")
        leave()
        Await(lambda: save in self.host.heard, 20, "what the game has sent")

    def test_his_account_has_what_he_did_last_before_he_left(self):
        game = self.Start(self.OfferWithServer(), save=PLAYER)
        game.Press("btTapToPlay")
        game.Press("btSettings")
        game.Press("btLink")
        game.Until("groupLinked")
        game.Press("notice/btClose")
        game.Press("btClose")
        game.Press("tabHeroes")
        game.Press("menu_upgrade/tabCastle")
        game.Press("rowCastle/btUpgrade")
        Await(lambda: game.Texts("gold") != ["1,000"], 10, "a higher castle")
        game.phone.Js("dispatchEvent(new Event('beforeunload'))")
        with closing(sqlite3.connect(self.folder / "server.db")) as server:
            Await(lambda: server.execute("SELECT text ->> '$.items.gold' FROM saves").fetchone()[0] < 1000, 20, "his account's copy")
        game.Until("popup_unlock_hero_slot/panel")  # he has stayed after all

    def SendsBeforeAnotherPage(self, browser):
        game = self.Start(self.Offer(), browser)
        self.SendsAsItIsLeft(game, lambda: game.phone.Open("about:blank"))

    def test_what_is_sent_as_it_is_left_arrives_from_webkit(self):
        self.SendsBeforeAnotherPage(WebKit)

    def test_what_is_sent_as_it_is_left_arrives_from_firefox(self):
        self.SendsBeforeAnotherPage(Firefox)

    def test_what_is_sent_as_its_tab_is_closed_arrives_while_its_worker_sleeps(self):
        game = self.Start(self.Offer())
        game.UntilItNeedsNoNetwork()
        game.StartAgain()  # the worker has a hand in what this one sends
        tab = game.phone.OpenTab("about:blank")
        other = game.phone.TurnTo(tab)
        game.phone.Ask("ServiceWorker.enable")
        game.phone.Ask("ServiceWorker.stopAllWorkers")

        def Close():
            game.phone.TurnTo(other)
            game.phone.CloseTab(tab)

        self.SendsAsItIsLeft(game, Close)

    def test_a_late_or_missing_server_holds_nobody_up(self):
        game = self.Start(self.OfferWithServer(), save=PLAYER)
        game.UntilItNeedsNoNetwork()
        self.server.send_signal(signal.SIGSTOP)
        game.StartAgain()
        game.Press("btTapToPlay")
        game.Press("btSettings")
        game.Press("btLink")
        time.sleep(25)
        self.assertFalse(game.Shows("groupLinked"))
        self.server.send_signal(signal.SIGCONT)
        game.Until("groupLinked")
        self.EndServer(self.server)
        game.StartAgain()
        game.GoHome()
