"""The game's page in one of the browsers. Widgets have the names that playthroughs use.
    game = Game(phone, address)
    game.Open()
    game.Press("btTapToPlay")"""
import json
import sqlite3
import tempfile
import time
from pathlib import Path

from browsers import Await

PATIENCE = 120  # seconds, for a busy machine
PAUSE = 1.5  # between two taps: what costs something doesn't hear who taps on, and a busy phone hears some late


class Game:
    def __init__(self, phone, address):
        self.phone, self.address = phone, address
        self.pressed = 0  # when, last

    def Open(self):
        self.phone.Open(self.address)
        self.UntilItPlays()

    def StartAgain(self):
        self.phone.Kill()
        self.phone.Start()
        self.Open()

    def Plays(self):
        return self.phone.Js("document.getElementById('cover')?.hidden")

    def UntilItPlays(self):
        Await(self.Plays, PATIENCE, "the first picture")

    def ExpectAnotherStart(self, act):  # the page begins anew by itself
        self.phone.Js("window.isOld = true")
        act()
        Await(lambda: self.phone.Js("!window.isOld"), 30, "another start")
        self.UntilItPlays()

    def GoHome(self):  # from the title
        self.Press("btTapToPlay")
        self.Until("Home")

    def Says(self):  # the page itself, while the game doesn't play
        return self.phone.Js("document.getElementById('says')?.textContent")

    # ---- what is kept on the phone
    def KeepSave(self, values):
        """As if he had played so far: what the store of his progress holds, by key."""
        with tempfile.TemporaryDirectory() as folder:
            file = Path(folder, "player.db")
            store = sqlite3.connect(file)
            for table in ("entries", "copies"):
                store.execute(f"CREATE TABLE {table} (key TEXT PRIMARY KEY, value)")
                store.executemany(f"INSERT INTO {table} VALUES (?, ?)",
                                  [(key, value if type(value) is int else json.dumps(value)) for key, value in values.items()])
            store.commit()
            store.close()
            save = list(file.read_bytes())
        self.phone.Open(self.address + "manifest.json")  # a place of the page where no game begins
        self.phone.Js(f"""new Promise(done => {{
            const asked = indexedDB.open('fellmarch', 1);
            asked.onupgradeneeded = () => asked.result.createObjectStore('files');
            asked.onsuccess = () => {{
                const writing = asked.result.transaction('files', 'readwrite');
                writing.objectStore('files').put(new Uint8Array({save}), '/libsdl/fellmarch/player.db');
                writing.objectStore('files').put(String(Math.random()), 'signature');
                writing.oncomplete = () => (asked.result.close(), done(true));
            }};
        }})""")

    def UntilAllIsSaved(self):  # a browser takes some hundredths of a second for that
        Await(lambda: self.phone.Js("!keptFiles.writing"), PATIENCE, "a save")

    def UntilItNeedsNoNetwork(self):
        Await(lambda: self.phone.Js("navigator.serviceWorker.getRegistration().then(kept => !!kept?.active)"), PATIENCE,
              "the game on the phone")

    # ---- what shows in the game
    def Find(self, widget, how="Find"):
        """Where it is on the page, or a text that says why it can't be found."""
        return self.phone.Js(f"""(() => {{
            const told = JSON.parse(Module.ccall('{how}', 'string', ['string'], [{json.dumps(widget)}]));
            const box = Module.canvas.getBoundingClientRect();
            return Array.isArray(told) ? [box.x + told[0] * box.width, box.y + told[1] * box.height] : told;
        }})()""")

    def Shows(self, widget):
        return isinstance(self.Find(widget), list)

    def Until(self, widget):
        Await(lambda: self.Shows(widget), PATIENCE, widget)

    def PlaceToTap(self, widget):  # once it rests there
        before = found = None

        def Rests():
            nonlocal before, found
            before, found = found, self.Find(widget, "FindToTap")
            return isinstance(found, list) and found == before

        Await(Rests, PATIENCE, f"a tap on {widget}")
        return found

    def Press(self, widget):
        place = self.PlaceToTap(widget)
        time.sleep(max(0, self.pressed + PAUSE - time.monotonic()))
        self.phone.Tap(*place)
        self.pressed = time.monotonic()

    def Texts(self, widget):
        return json.loads(self.phone.Js(f"Module.ccall('Texts', 'string', ['string'], [{json.dumps(widget)}])"))

    def Listen(self):  # to what somebody tells in a lesson
        self.Until("textMessage")
        time.sleep(1)
        self.Press("btnNext")
        time.sleep(0.5)
