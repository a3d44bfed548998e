#!/usr/bin/env python3
"""Measures the page in Chromium at a phone's size, for ./bench: figures.py PAGE_FOLDER SAVE_FILE

The save is that of a late player: the texts of his records by key. Each figure is a line: its name and its value.
Machines that measure have no graphics card, and other work besides. So what counts of a frame is the main thread's own time on
the processor. That is made four times slower, and so is the worker that paints for it."""
import collections
import functools
import itertools
import json
import sys
import tempfile
import threading
import time
from contextlib import contextmanager
from http.server import SimpleHTTPRequestHandler, ThreadingHTTPServer
from pathlib import Path

from browsers import HEIGHT, WIDTH, Await, Chromium
from game import Game

PAGE, SAVE = map(Path, sys.argv[1:])
SLOWER = 4
TRIES = 3  # the best one counts: others on the machine only make it slower
BATTLE = 20  # seconds
FADE = 1 / 7 + 1  # seconds between two scenes, however fast a phone is
HORN = 0.3  # ... and before it, when a battle begins
STEADY = 1  # seconds for which something has to answer
LAST_STAGE_OF_A_MAP = 120
SCREENS = "btAvatar btSettings btMap btGuild btOffers btBattlePass".split()
TABS = {  # with what answers there
    "tabHeroes": "hero_1", "tabTurrets": "turret_listed", "tabTalents": "talents/icon", "tabCastle": "rowCastle/btUpgrade",
    "tabMissions": "tabWeekly", "tabChallenge": "btPlay", "tabBag": "tabGears", "tabShop": "btBuy", "tabCampaign": "btBattle"}

# A browser slows only the page itself. So what the worker has made waits as long as such a phone would take for it.
SLOW_WORKER = """{
    const Quick = Worker, here = new URL('.', location).href;
    Worker = function(name) {
        return new Quick(URL.createObjectURL(new Blob([`
            const bring = importScripts, send = postMessage;
            importScripts = name => bring(new URL(name, '${here}').href);
            importScripts('${name}');
            const make = Make;
            let begun = 0;
            Make = order => { begun = performance.now(); make(order); };
            postMessage = (...made) => {
                const end = begun + SLOWER * (performance.now() - begun);
                while (performance.now() < end);
                send(...made);
            };
        `])));
    };
}""".replace("SLOWER", str(SLOWER))


class WebHost(SimpleHTTPRequestHandler):
    asked = set()

    def do_GET(self):
        self.asked.add(self.path.strip("/") or "index.html")
        super().do_GET()

    def log_message(self, *_):
        pass


def IsFrame(one):  # of what was traced; a turned phone gets one at once
    return one["name"] == "FireAnimationFrame" or one["name"] == "EventDispatch" and one["args"]["data"]["type"] == "resize"


class Phone(Chromium):
    """One whose times are known."""

    def Start(self):
        self.events = []
        super().Start()
        self.Ask("Performance.enable", timeDomain="threadTicks")
        self.Ask("Page.enable")
        self.Ask("Page.addScriptToEvaluateOnNewDocument", source=SLOW_WORKER)

    def Hear(self):
        message = super().Hear()
        if "method" in message:
            self.events.append(message)
        return message

    def Slow(self, rate=SLOWER):
        self.Ask("Emulation.setCPUThrottlingRate", rate=rate)

    def Busy(self):  # seconds of the main thread so far
        return next(one["value"] for one in self.Ask("Performance.getMetrics")["metrics"] if one["name"] == "TaskDuration")

    def FramesDuring(self, play):
        """Seconds on the processor that each one takes."""
        self.events.clear()
        self.Ask("Tracing.start", transferMode="ReportEvents", traceConfig={"includedCategories": ["devtools.timeline"]})
        play()
        self.Ask("Tracing.end")
        while self.Hear()["method"] != "Tracing.tracingComplete":
            pass
        told = [one for event in self.events if event["method"] == "Tracing.dataCollected" for one in event["params"]["value"]]
        return [one["tdur"] / 1e6 for one in told if "tdur" in one and IsFrame(one)]

    def Megabytes(self):
        lists = self.Ask("Runtime.getHeapUsage")
        return (self.Js("HEAP8.length") + lists["totalSize"] + lists["backingStorageSize"]) / 1e6

    def MegabytesWithWorker(self):
        self.Ask("Target.setAutoAttach", autoAttach=True, waitForDebuggerOnStart=False, flatten=True)
        page, megabytes = self.tab, self.Megabytes()
        self.tab = next(event["params"]["sessionId"] for event in self.events if event["method"] == "Target.attachedToTarget"
                        and event["params"]["targetInfo"]["type"] == "worker")
        megabytes += self.Megabytes()
        self.tab = page
        return megabytes


def Tell(name, value):
    print(name, value, flush=True)


@contextmanager
def NewPhone(address):
    with tempfile.TemporaryDirectory(ignore_cleanup_errors=True) as folder, Phone(folder) as phone:
        yield phone, Game(phone, address)


STILL_ONCE_IT_PLAYS = """{
    const ask = requestAnimationFrame;
    requestAnimationFrame = draw => ask(now => document.getElementById('cover')?.hidden || draw(now));
}"""


def FirstPicture(address):
    with NewPhone(address) as (phone, game):
        phone.Ask("Page.addScriptToEvaluateOnNewDocument", source=STILL_ONCE_IT_PLAYS)  # what follows doesn't count
        phone.Slow()
        before = phone.Busy()
        game.Open()
        return phone.Busy() - before


def TellFirstVisit(address):
    with NewPhone(address) as (_, game):
        WebHost.asked.clear()
        game.Open()
        game.UntilItNeedsNoNetwork()
    for name, ending in {"brotli": ".br", "gzip": ".gz"}.items():
        packed = [PAGE / (file + ending) for file in WebHost.asked if (PAGE / file).exists()]
        Tell(f"first_visit_{name}", sum((file if file.exists() else file.with_suffix("")).stat().st_size for file in packed) / 1e6)


def CloseAll(game):  # until the home screen lies free
    for _ in range(20):
        if isinstance(game.Find("btAvatar", "FindToTap"), list):
            return
        game.phone.Js("Module._GoBack()")
        time.sleep(1)
    raise AssertionError("something covers the home screen")


def KeepLateSave(game, stage=None):
    records = {key: json.loads(text) for key, text in json.loads(SAVE.read_text()).items()}
    if stage:
        records["data_user_campaign"]["currentStageId"] = stage
    game.KeepSave({**records, "is_told_of_account": 1})


def BeginAtHome(game, stage=None):
    KeepLateSave(game, stage)
    game.Open()
    game.GoHome()
    time.sleep(1)
    CloseAll(game)


def TurnTwice(phone):  # back while all is still being painted for the new size
    phone.Turn()
    time.sleep(0.3)
    phone.Turn()


def LateJourney(game, Visit):
    KeepLateSave(game)
    game.Open()
    Visit("title_to_home", "btTapToPlay", FADE, 5)
    CloseAll(game)
    for tab, answer in TABS.items():
        Visit(tab.removeprefix("tab").lower() + "_tab", tab, answer)
    for button in SCREENS:
        Visit(button.removeprefix("bt").lower() + "_opens", button, "btClose")
        CloseAll(game)
    Visit("the_line_up", "btBattle", "ui_prepare_battle/btBattle")
    Visit("a_late_battle_begins", "ui_prepare_battle/btBattle", HORN + FADE, 5)
    game.Press("btPause")
    Visit("home_after_a_battle", "btHome", FADE, 4)
    CloseAll(game)
    for act in (lambda: TurnTwice(game.phone), game.phone.Turn, game.phone.Turn):
        Visit("a_phone_is_turned", act, "btAvatar", 3)
    game.Press("tabChallenge")
    time.sleep(1)
    game.phone.Drag((WIDTH / 2, HEIGHT * 0.75), (WIDTH / 2, HEIGHT * 0.2))
    game.Press("tower/btPlay")
    game.Press("floor#1/btBattle")
    game.Press("hero_1")
    Visit("a_duel_begins", "btBeginBattle", FADE, 5)


def FirstJourney(game, Visit):
    game.Open()
    Visit("title_to_first_lesson", "btTapToPlay", FADE, 6)
    game.Listen()
    game.Listen()
    Visit("the_first_battle_begins", "btBattle", FADE, 6)


def SecondsUntilAnswered(game, answer):
    """Is it a widget's name, then until that hears a finger. Else another scene comes, and the fade takes so many seconds."""
    def Until(isThere):
        while not isThere():
            assert time.monotonic() < begun + 30, f"no answer: {answer}"
            time.sleep(0.03)

    def AnswersOn():  # a turned phone stretches what it shows, and hears fingers, before it is painted for its new size
        nonlocal last
        if not isinstance(game.Find(answer, "FindToTap"), list):
            last = time.monotonic()
        return time.monotonic() > last + STEADY

    begun = last = time.monotonic()
    if isinstance(answer, str):
        Until(AnswersOn)
        return last - begun
    Until(lambda: game.Shows("imgFade"))
    Until(lambda: not game.Shows("imgFade"))
    return time.monotonic() - begun - answer


def Travel(address, Journey):
    """The longest frame and the longest wait at each place by its name. Only a page that has just begun comes there for the
    first time."""
    longest = collections.defaultdict(float)
    with NewPhone(address) as (phone, game):
        def Visit(place, act, answer, seconds=0.5):
            """Taps on a button, or does what else it is."""
            phone.Slow()
            if isinstance(act, str):
                spot = game.PlaceToTap(act)  # while the title loads, only its bar moves
                act = lambda: phone.Tap(*spot)

            def Play():
                act()
                wait = "wait_" + place
                longest[wait] = max(longest[wait], SecondsUntilAnswered(game, answer))
                time.sleep(seconds)

            frame = "frame_" + place
            longest[frame] = max(longest[frame], 1000 * max(phone.FramesDuring(Play)))
            phone.Slow(1)  # on the way to the next one nothing is measured

        Journey(game, Visit)
    return longest


def TellOfPlaces(address):
    for Journey in (LateJourney, FirstJourney):
        runs = [Travel(address, Journey) for _ in range(TRIES)]
        for name in runs[0]:
            Tell(name, min(run[name] for run in runs))


def CastSkill(phone, place):
    phone.Touch("start", *place)
    phone.Touch("move", WIDTH / 2, HEIGHT * 0.4)
    phone.Touch("end", WIDTH / 2, HEIGHT * 0.4)


def BeginBattle(game):
    """Where his heroes' skills are."""
    game.Press("btBattle")
    game.Press("ui_prepare_battle/btBattle")
    game.Until("skills/skillButton")
    time.sleep(3)
    return itertools.cycle([game.Find(f"skills/skillButton#{i}") for i in range(1, 5)])


def Fight(address):
    """The main thread's share of its time, what a picture takes of it, the gaps in the sound, and the page's memory."""
    with NewPhone(address) as (phone, game):
        BeginAtHome(game)
        phone.Slow()
        heroes = BeginBattle(game)

        def Play(seconds):
            begun = time.monotonic()
            while time.monotonic() < begun + seconds:
                CastSkill(phone, next(heroes))
                time.sleep(1)
            return time.monotonic() - begun

        gaps, busy = phone.Js("sound.gaps"), phone.Busy()
        length = Play(BATTLE)
        share, gaps = (phone.Busy() - busy) / length, phone.Js("sound.gaps") - gaps
        frames = phone.FramesDuring(lambda: Play(5))  # apart: to be watched takes time, too
        return share, sum(frames) / len(frames), gaps, phone.MegabytesWithWorker()


def MemoryOnTheNextMap(address):
    """Each map has pictures of its own, and so has each size of the screen."""
    with NewPhone(address) as (phone, game):
        BeginAtHome(game, LAST_STAGE_OF_A_MAP)
        heroes = BeginBattle(game)

        def Wins():
            CastSkill(phone, next(heroes))
            time.sleep(1)
            return game.Shows("ui_win")

        Await(Wins, 300, "a won battle")
        game.Press("btHome")
        game.Until("btNextMap")
        CloseAll(game)
        game.Press("btNextMap")
        game.Until("btBattle")
        CloseAll(game)
        for _ in range(2):
            phone.Turn()
            time.sleep(STEADY)
            BeginBattle(game)
            time.sleep(5)
            game.Press("btPause")
            game.Press("btHome")
            game.Until("btBattle")
            CloseAll(game)
        return phone.MegabytesWithWorker()


def main():
    host = ThreadingHTTPServer(("127.0.0.1", 0), functools.partial(WebHost, directory=PAGE))
    threading.Thread(target=host.serve_forever, daemon=True).start()
    address = f"http://127.0.0.1:{host.server_port}/"
    TellFirstVisit(address)
    Tell("first_picture", min(FirstPicture(address) for _ in range(TRIES)))
    TellOfPlaces(address)
    shares, pictures, gaps, megabytes = zip(*(Fight(address) for _ in range(TRIES)))
    Tell("late_battle", 100 * min(shares))
    Tell("late_picture", 1000 * min(pictures))
    Tell("sound_gaps", sum(gaps))
    Tell("memory", max(*megabytes, MemoryOnTheNextMap(address)))


main()
