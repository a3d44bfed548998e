"""A player's progress on the page: what he has won and bought outlives a kill, and only one tab plays."""
import shutil
import time

from browsers import HEIGHT, WIDTH, WIFI, Await, Chromium, Firefox, WebKit
from game import Game
from page_case import PAGE, PLAYER, PageTest


# Whatever is written while isBad doesn't get there: a full disk, and a database that hangs without a word. A slow one takes
# two seconds.
FULL, HANGS, SLOW = ("""{
    const begin = IDBDatabase.prototype.transaction;
    window.isBad = true;
    IDBDatabase.prototype.transaction = function(...wanted) {
        const writing = begin.apply(this, wanted);
        %s
        return writing;
    };
}""" % spoil for spoil in (
    "if (isBad) queueMicrotask(() => writing.abort());",
    "const GoOn = () => isBad && (writing.objectStore('files').get('x').onsuccess = GoOn); GoOn();",
    "const end = Date.now() + 2000, GoOn = () => Date.now() < end && (writing.objectStore('files').get('x').onsuccess = GoOn); GoOn();"))


class Progress(PageTest):
    def WinFirstBattle(self, browser):
        game = self.Start(self.Offer(), browser)
        game.Press("btTapToPlay")
        game.Listen()
        game.Listen()
        game.Press("btBattle")
        game.Until("Game")
        game.Listen()
        finger = WIDTH / 2, HEIGHT / 3  # it lies there and leads the turret
        game.phone.Touch("start", *finger)
        while not game.Shows("btAuto"):
            time.sleep(1)
        game.phone.Touch("end", *finger)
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

    def BuyGems(self, hurdle="", browser=Chromium):
        game = self.Start(self.Offer(), browser, PLAYER)
        game.GoHome()
        game.phone.Js(hurdle + "; true")
        game.Press("btSubscription")
        self.BuyPack(game)
        return game

    def BuyPack(self, game, which=1):
        game.Press(f"packs/pack#{which}/btBuy")
        game.Until("stand_in_dialog")
        for _ in range(3):  # a busy phone may not have shown it long enough to hear the first tap
            if game.Shows("stand_in_dialog"):
                game.Press("stand_in_dialog/btnYes")
                time.sleep(1)
        game.Until("reward")

    def HasGemsAfterKill(self, game):
        game.UntilAllIsSaved()
        game.StartAgain()
        game.GoHome()
        self.assertEqual(game.Texts("gem"), ["300"])

    def test_a_purchase_outlives_a_kill(self):
        self.HasGemsAfterKill(self.BuyGems())

    def test_a_purchase_is_kept_after_a_phone_closed_the_database(self):
        self.HasGemsAfterKill(self.BuyGems("keptFiles.database.close()"))

    def test_a_server_hears_of_nothing_that_a_kill_takes_back(self):
        game = self.Start(self.OfferWithServer(), save=PLAYER)
        game.GoHome()
        game.Press("btSettings")
        game.Press("btLink")
        game.Until("groupLinked")
        game.Press("notice/btClose")
        game.Press("btGiftcode")
        game.phone.Js("""{
            const send = fetch;
            window.fetch = async (address, request) => {
                const answer = await send(address, request);
                window.isCodeUsed ||= address.endsWith('/giftcode/used');
                return answer;
            };
        }""" + SLOW)
        game.Press("input")
        Await(lambda: game.phone.Js("document.activeElement.id == 'typed'"), 10, "the keyboard's line")
        game.phone.Type("welcome")
        game.Press("btConfirm")
        Await(lambda: game.phone.Js("window.isCodeUsed"), 60, "the server's answer")
        game.StartAgain()
        game.GoHome()
        self.assertEqual(game.Texts("gem"), ["300"])

    def test_painted_pictures_that_cant_be_read_are_painted_anew(self):
        game = self.BuyGems()
        game.phone.Js("""FS.writeFile(keptFolders[1] + '/large', Uint8Array.from({length: 300000}, () => Math.random() * 256)),
                         KeepFiles(), true""")  # the browser keeps it in a file of its own
        game.UntilAllIsSaved()
        game.phone.Kill()
        kept = [file for file in (self.folder / "phone/Default/IndexedDB").glob("*.blob/*/*/*")]
        painted = [file for file in kept if b"SQLite format" not in file.read_bytes()]
        self.assertTrue(painted)
        for file in painted:
            file.unlink()
        game.phone.Start()
        game.Open()
        game.GoHome()
        self.assertEqual(game.Texts("gem"), ["300"])

    def PlaysWithWorker(self, script):
        page = shutil.copytree(PAGE, self.folder / "page")
        worker = next(page.glob("worker-*.js"))
        worker.write_text(script + worker.read_text())
        self.Start(self.Offer(page)).GoHome()

    def test_it_plays_where_no_second_program_can_begin(self):
        self.PlaysWithWorker("WebAssembly.instantiate = async () => { throw new RangeError('no memory'); };")

    def test_it_plays_when_the_phone_ends_the_second_program(self):
        self.PlaysWithWorker("close();")

    def CloseReward(self, game):
        game.Until("reward")
        while game.Shows("reward"):  # it takes no tap before it has been seen
            game.phone.Tap(WIDTH / 2, HEIGHT * 0.92)
            time.sleep(2)

    def IsTold(self, hurdle):
        game = self.BuyGems(hurdle)
        Await(lambda: game.phone.Js("keptFiles.isFailing"), 60, "a failure")
        self.CloseReward(game)
        self.BuyPack(game, 2)  # the next save is refused
        self.CloseReward(game)
        game.Press("btClose")
        game.Until("notice/textContent")
        self.assertIn("can't be saved", game.Texts("notice/textContent")[0])
        game.phone.Js("isBad = false")
        Await(lambda: not game.phone.Js("keptFiles.isFailing"), 30, "a save")

    def test_a_full_phone_is_told(self):
        self.IsTold(FULL)

    def test_a_database_that_hangs_is_told(self):
        self.IsTold(HANGS)

    def ComesBack(self, browser):
        """He has looked at another page. What he won last hadn't got into the database."""
        game = self.BuyGems(HANGS, browser)
        game.phone.Open("about:blank")
        game.Open()
        game.GoHome()
        self.assertEqual(game.Texts("gem"), ["300"])
        game.phone.Open("about:blank")
        game.phone.Js("history.back(), true")
        game.UntilItPlays()

    def test_he_comes_back_in_chromium(self):
        self.ComesBack(Chromium)

    def test_he_comes_back_in_webkit(self):
        self.ComesBack(WebKit)

    def test_he_comes_back_in_firefox(self):
        self.ComesBack(Firefox)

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
            game.phone.CloseTab(game.phone.TurnTo(first))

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

    def AwaitsItsTurn(self, game):
        self.assertEqual(Await(game.Says, 60, "what this tab says"), "Fellmarch is open in another tab.")
        self.assertFalse(game.Plays())

    def TakeOver(self, game, gems):
        self.AwaitsItsTurn(game)
        game.phone.Js("at('goOn').click(), at('goOn').click()")
        game.UntilItPlays()
        game.GoHome()
        self.assertEqual(game.Texts("gem"), [gems])

    def BuyMore(self, game, which=1):
        game.Press("btSubscription")
        self.BuyPack(game, which)
        self.CloseReward(game)
        return game.Texts("gem")[0]

    def OneTabPlays(self, address):
        game = self.Start(address, save=PLAYER)
        game.GoHome()
        game.phone.Js(SLOW + "; true")
        gems = self.BuyMore(game)
        first = game.phone.OpenTab(address)
        self.TakeOver(game, gems)
        gems = self.BuyMore(game, 2)
        second = game.phone.TurnTo(first)
        self.TakeOver(game, gems)
        game.phone.TurnTo(second)
        self.AwaitsItsTurn(game)
        game.phone.CloseTab(first)
        game.UntilItPlays()

    def test_of_two_tabs_one_plays(self):
        self.OneTabPlays(self.Offer())

    def test_of_two_tabs_one_plays_in_a_wifi(self):
        self.OneTabPlays(self.OfferWithServer().replace("127.0.0.1", WIFI))

    def test_another_tab_plays_though_its_database_hangs(self):
        game = self.Start(self.Offer(), save=PLAYER)
        game.phone.Js(HANGS + "KeepFiles(), true")
        game.phone.OpenTab(game.address)
        time.sleep(12)  # longer than it would wait for the database
        self.AwaitsItsTurn(game)

    def test_a_tab_that_sleeps_gives_way(self):
        game = self.Start(self.Offer(), save=PLAYER)
        game.GoHome()
        first = game.phone.OpenTab(game.address)
        self.AwaitsItsTurn(game)
        second, game.phone.tab = game.phone.tab, first
        game.UntilAllIsSaved()  # phones wait for that
        game.phone.Ask("Page.setWebLifecycleState", state="frozen")
        game.phone.tab = second
        self.TakeOver(game, "0")
        gems = self.BuyMore(game)
        game.phone.TurnTo(first)
        game.phone.Ask("Page.setWebLifecycleState", state="active")
        self.TakeOver(game, gems)
