"""What all tests of the page share: a host that offers it, a game server, and a phone that starts the game there."""
import contextlib
import functools
import os
import subprocess
import sys
import tempfile
import threading
import unittest
from http.server import SimpleHTTPRequestHandler, ThreadingHTTPServer
from pathlib import Path

from browsers import Chromium, FreePort
from game import Game

PAGE, GAME_SERVER = (Path(argument).resolve() for argument in sys.argv[1:3])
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


class Visit(SimpleHTTPRequestHandler):
    def __init__(self, host, *more):
        self.host = host
        super().__init__(*more, directory=host.folder)

    def handle(self):
        with contextlib.suppress(ConnectionError):  # who leaves the page takes no more of it
            super().handle()

    def do_GET(self):
        if self.path not in self.host.lies or self.headers["Sec-Fetch-Dest"] == "document":
            return super().do_GET()
        self.host.lies.remove(self.path)
        self.Answer(b"<!doctype html><title>Log in</title>", "text/html")

    def do_POST(self):
        self.host.heard.append(self.rfile.read(int(self.headers["Content-Length"])))
        self.Answer(b"", "text/plain")

    def Answer(self, text, kind):
        self.send_response(200)
        for name, value in {"Content-Type": kind, "Content-Length": len(text), "Cache-Control": "max-age=600"}.items():
            self.send_header(name, value)
        self.end_headers()
        self.wfile.write(text)

    def log_message(self, *_):
        pass


class WebHost:
    """Any host of plain files. It can end and begin again at its address."""

    def __init__(self, folder, visit=Visit):
        self.folder, self.visit, self.port = folder, visit, 0  # any that is free
        self.lies = []  # paths for which it sends a login page once
        self.heard = []  # what was posted
        self.Begin()
        self.address = f"http://127.0.0.1:{self.port}/"

    def Begin(self):
        self.server = ThreadingHTTPServer(("127.0.0.1", self.port), functools.partial(self.visit, self))
        self.port = self.server.server_port
        threading.Thread(target=self.server.serve_forever, daemon=True).start()

    def End(self):
        self.server.shutdown()
        self.server.server_close()


class PageTest(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory(ignore_cleanup_errors=True)
        self.addCleanup(folder.cleanup)
        self.folder = Path(folder.name)

    def Offer(self, folder=PAGE, visit=Visit):
        self.host = WebHost(folder, visit)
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

    def Start(self, address, browser=Chromium, save=None, name="phone"):
        phone = browser(self.folder / name)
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
        log = (phone.folder / "log").read_text(errors="replace").splitlines()
        print(*(line for line in log if "the game has ended" in line), sep="\n")
