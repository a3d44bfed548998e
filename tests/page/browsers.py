"""Three browsers of a phone's size or another, played by touch; packages.txt lists what Debian has for them.
    with Chromium(folder) as phone:
        phone.Open("http://127.0.0.1:8087")
        phone.Tap(100, 200)
A browser keeps all that it knows in its folder: who starts one there again has the same phone."""
import base64
import json
import os
import re
import select
import signal
import socket
import subprocess
import time
import urllib.error
import urllib.request
from pathlib import Path

WIDTH, HEIGHT, SHARPNESS = 390, 844, 2
PATIENCE = 150  # seconds, for a busy machine
WIFI = "wifi.test"  # this machine as Chromium reaches it without https, which takes much from a page


def Await(look, seconds, what):
    end = time.monotonic() + seconds
    while not (found := look()):
        if time.monotonic() > end:
            raise AssertionError(f"never came: {what}")
        time.sleep(0.1)
    return found


def FreePort():
    with socket.create_server(("127.0.0.1", 0)) as any:
        return any.getsockname()[1]


class Browser:
    width, height, sharpness = WIDTH, HEIGHT, SHARPNESS

    def __init__(self, folder):
        self.folder = Path(folder)
        self.folder.mkdir(exist_ok=True)
        self.log = open(self.folder / "log", "a+", errors="replace")  # the page's console, too
        self.processes = []
        try:
            self.Start()
        except BaseException:
            self.Kill()
            raise

    def Run(self, *command, variables={}, **more):
        self.processes.append(subprocess.Popen(
            [str(word) for word in command], env={**os.environ, "HOME": str(self.folder), **variables},
            stdin=subprocess.DEVNULL, stdout=self.log, stderr=self.log, start_new_session=True, **more))

    def ScreenOfItsOwn(self):  # without one there is no WebGL
        number, itself = os.pipe()
        self.Run("Xvfb", "-displayfd", itself, "-screen", "0", "1600x2000x24", "-nolisten", "tcp", pass_fds=[itself])
        os.close(itself)
        with open(number) as told:
            return ":" + told.readline().strip()

    def Kill(self):  # all at once, as a phone does
        while self.processes:
            process = self.processes.pop()
            try:
                os.killpg(process.pid, signal.SIGKILL)
            except ProcessLookupError:
                pass
            process.wait()

    def __enter__(self):
        return self

    def __exit__(self, *_):
        self.Kill()
        self.log.close()

    def Js(self, code):
        try:
            return self.Evaluate(code)
        except RuntimeError as error:
            if re.search("navigated|unload|discarded", str(error)):  # the page is just being left: nobody answers
                return None
            raise

    def Tap(self, x, y):
        self.Touch("start", x, y)
        time.sleep(0.05)
        self.Touch("end", x, y)

    def Drag(self, start, end):
        for kind, place in ("start", start), ("move", end), ("end", end):
            self.Touch(kind, *place)
            time.sleep(0.3)


class Chromium(Browser):
    """Takes orders over a pipe."""

    def Start(self):
        (orders, self.orders), (self.answers, answers) = os.pipe(), os.pipe()
        self.unread, self.number, self.tab = b"", 0, None
        flags = ["--headless=new", "--remote-debugging-pipe", "--no-first-run", "--enable-logging=stderr",
                 "--use-angle=swiftshader", "--enable-unsafe-swiftshader", f"--user-data-dir={self.folder}",
                 f"--host-resolver-rules=MAP {WIFI} 127.0.0.1"]
        if os.geteuid() == 0:
            flags.append("--no-sandbox")  # it refuses to start as root with one
        pipes = f'exec "$@" 3<&{orders} 4>&{answers}'
        self.Run("bash", "-c", pipes, "phone", "chromium", *flags, "about:blank", pass_fds=[orders, answers])
        os.close(orders)
        os.close(answers)
        self.TakeTab(next(one["targetId"] for one in self.Ask("Target.getTargets")["targetInfos"] if one["type"] == "page"))

    def TakeTab(self, target):
        self.tab = None  # the browser itself is asked
        self.tab = self.Ask("Target.attachToTarget", targetId=target, flatten=True)["sessionId"]
        self.TakeSize()
        self.Ask("Emulation.setTouchEmulationEnabled", enabled=True, maxTouchPoints=5)

    def TakeSize(self):
        self.Ask("Emulation.setDeviceMetricsOverride", width=self.width, height=self.height,
                 deviceScaleFactor=self.sharpness, mobile=True)

    def Turn(self):
        self.width, self.height = self.height, self.width
        self.TakeSize()

    def OpenTab(self, address):  # what follows is done there; returns the tab that was open
        before, self.tab = self.tab, None
        self.TakeTab(self.Ask("Target.createTarget", url="about:blank")["targetId"])
        self.Open(address)
        return before

    def TurnTo(self, tab):  # returns the one that he looked at
        before, self.tab = self.tab, tab
        self.Ask("Page.bringToFront")
        return before

    def CloseTab(self, tab):
        here, self.tab = self.tab, tab
        self.Ask("Page.close")
        self.tab = here

    def Ask(self, method, **parameters):
        self.number += 1
        order = {"id": self.number, "method": method, "params": parameters, **({"sessionId": self.tab} if self.tab else {})}
        os.write(self.orders, json.dumps(order).encode() + b"\0")
        while (answer := self.Hear()).get("id") != self.number:
            pass
        if "error" in answer:
            raise RuntimeError(f"{method}: {answer['error']}")
        return answer["result"]

    def Hear(self):
        while b"\0" not in self.unread:
            if not select.select([self.answers], [], [], PATIENCE)[0]:
                raise TimeoutError("Chromium says nothing")
            piece = os.read(self.answers, 1 << 20)
            if not piece:
                raise RuntimeError("Chromium has ended")
            self.unread += piece
        message, self.unread = self.unread.split(b"\0", 1)
        return json.loads(message)

    def Open(self, address):
        self.Ask("Page.navigate", url=address)

    def Evaluate(self, code):
        answer = self.Ask("Runtime.evaluate", expression=code, returnByValue=True, awaitPromise=True)
        if "exceptionDetails" in answer:
            raise RuntimeError(answer["exceptionDetails"]["exception"].get("description"))
        return answer["result"].get("value")

    def Touch(self, kind, x, y):
        points = [] if kind == "end" else [{"x": x, "y": y}]
        self.Ask("Input.dispatchTouchEvent", type={"start": "touchStart", "move": "touchMove", "end": "touchEnd"}[kind],
                 touchPoints=points)

    def Type(self, text):  # as a phone's keyboard does it: whole words, without keys
        self.Ask("Input.insertText", text=text)

    def Picture(self, file):
        Path(file).write_bytes(base64.b64decode(self.Ask("Page.captureScreenshot")["data"]))


class WebKit(Browser):
    """What iPhones have. Its driver answers over HTTP; webkit_phone.py is the window."""

    def Start(self):
        port = FreePort()
        self.Run("WebKitWebDriver", f"--port={port}", variables={
            "DISPLAY": self.ScreenOfItsOwn(), "GDK_SCALE": str(self.sharpness), "GDK_BACKEND": "x11", "NO_AT_BRIDGE": "1"})
        self.session = f"http://127.0.0.1:{port}/session"
        window = {"binary": str(Path(__file__).with_name("webkit_phone.py")),
                  "args": ["--automation", str(self.folder), str(self.width), str(self.height)]}
        Await(lambda: self.Listens(port), PATIENCE, "WebKit's driver")
        begun = self.Ask("POST", "", capabilities={"alwaysMatch": {"webkitgtk:browserOptions": window}})
        self.session += "/" + begun["sessionId"]

    def Listens(self, port):
        with socket.socket() as one:
            return one.connect_ex(("127.0.0.1", port)) == 0

    def Ask(self, method, path, **parameters):
        body = json.dumps(parameters).encode() if method == "POST" else None
        try:
            with urllib.request.urlopen(urllib.request.Request(self.session + path, body, method=method), timeout=PATIENCE) as told:
                return json.load(told)["value"]
        except urllib.error.HTTPError as error:
            raise RuntimeError(error.read().decode()) from None

    def Open(self, address):
        self.Ask("POST", "/url", url=address)

    def Evaluate(self, code):
        return self.Ask("POST", "/execute/sync", script="return window.eval(arguments[0])", args=[code])

    def Touch(self, kind, x, y):
        self.Js(f"document.title = 'touch {kind} {x} {y}'")

    def Picture(self, file):
        Path(file).write_bytes(base64.b64decode(self.Ask("GET", "/screenshot")))


class Firefox(Browser):
    """Takes orders over a socket."""

    def Start(self):
        port = FreePort()
        settings = {
            "marionette.port": port,
            "devtools.console.stdout.content": True,
            "devtools.jsonview.enabled": False,  # a page like any other
            "layout.css.devPixelsPerPx": str(self.sharpness),
            "webgl.force-enabled": True,
            "dom.w3c_touch_events.enabled": 1,
            "dom.disable_open_during_load": False,
            "toolkit.startup.max_resumed_crashes": -1,  # after a kill, too, it starts as usual
            "browser.sessionstore.resume_from_crash": False,
            "datareporting.policy.dataSubmissionEnabled": False,
        }
        lines = [f"user_pref({json.dumps(name)}, {json.dumps(value)});\n" for name, value in settings.items()]
        (self.folder / "user.js").write_text("".join(lines))
        self.Run("firefox-esr", "--marionette", "--no-remote", "--profile", self.folder, "about:blank",
                 variables={"DISPLAY": self.ScreenOfItsOwn(), "MOZ_ENABLE_WAYLAND": "0"})
        self.unread, self.number = b"", 0
        self.socket = Await(lambda: self.Connect(port), PATIENCE, "Firefox")
        self.Hear()  # it greets
        self.Ask("WebDriver:NewSession")
        self.OpenWindow()

    def Connect(self, port):
        try:
            return socket.create_connection(("127.0.0.1", port), PATIENCE)
        except ConnectionRefusedError:
            return None

    def OpenWindow(self):  # one of its own kind may be as narrow as a phone
        first = self.Ask("WebDriver:GetWindowHandles")
        self.Js(f"!!window.open('about:blank', '', 'popup,width={self.width},height={self.height}')")
        window = Await(lambda: set(self.Ask("WebDriver:GetWindowHandles")) - set(first), PATIENCE, "a window")
        self.Ask("WebDriver:SwitchToWindow", handle=window.pop())
        Await(lambda: self.Js("innerWidth"), PATIENCE, "a size")
        frame = self.Js("[outerWidth - innerWidth, outerHeight - innerHeight]")
        self.Ask("WebDriver:SetWindowRect", width=self.width + frame[0], height=self.height + frame[1])

    def Ask(self, command, **parameters):
        self.number += 1
        order = json.dumps([0, self.number, command, parameters]).encode()
        self.socket.sendall(b"%d:%s" % (len(order), order))
        _, _, error, answer = self.Hear()
        if error:
            raise RuntimeError(f"{command}: {error}")
        return answer["value"] if isinstance(answer, dict) and "value" in answer else answer

    def Hear(self):  # "12:[1,1,null,{}]"
        while not (head := re.match(rb"(\d+):", self.unread)) or len(self.unread) < head.end() + int(head[1]):
            piece = self.socket.recv(1 << 20)
            if not piece:
                raise RuntimeError("Firefox has ended")
            self.unread += piece
        end = head.end() + int(head[1])
        message, self.unread = self.unread[head.end():end], self.unread[end:]
        return json.loads(message)

    def Open(self, address):
        self.Ask("WebDriver:Navigate", url=address)

    def Evaluate(self, code):
        return self.Ask("WebDriver:ExecuteScript", script="return window.eval(arguments[0])", args=[code])

    def Touch(self, kind, x, y):
        move = {"type": "pointerMove", "duration": 0, "x": round(x), "y": round(y), "origin": "viewport"}
        steps = {"start": [move, {"type": "pointerDown", "button": 0}], "move": [move], "end": [{"type": "pointerUp", "button": 0}]}
        finger = {"type": "pointer", "id": "finger", "parameters": {"pointerType": "touch"}, "actions": steps[kind]}
        self.Ask("WebDriver:PerformActions", actions=[finger])

    def Picture(self, file):
        Path(file).write_bytes(base64.b64decode(self.Ask("WebDriver:TakeScreenshot", full=False)))
