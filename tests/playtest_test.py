#!/usr/bin/env python3
"""The playtest tool does what its scripts say, and tells why a script fails: playtest_test.py BUILD_FOLDER"""
import os
import re
import signal
import subprocess
import sys
import tempfile
import time
import unittest
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent
PLAYTEST = Path(sys.argv.pop(1)).resolve() / "playtest"

SCENE = """
{ "name": "Tried", "children": [ { "name": "screen", "Canvas": {}, "children": [
  { "name": "tab", "at": [0, 500], "Area": {}, "Toggle": {}, "children": [
    { "name": "on", "Text": { "text": "now <color=cyan>on</color>" } } ] },
  { "name": "name", "at": [0, 400], "Area": { "size": [400, 60] }, "InputField": {},
    "children": [ { "name": "text", "at": [-190, 0], "Text": {} } ] },
  { "name": "list", "at": [0, 100], "Column": { "gap": 10 }, "Scroll": { "size": [300, 200] }, "children": [
    { "name": "cell", "repeat": 9, "Area": {}, "Toggle": {}, "children": [ { "name": "mark", "Text": { "text": "x" } } ] } ] } ] } ] }
"""

PASSES = """
seed 7
screen 1080 1920  # all that follows works on any screen
clock 2024-07-01T00:00:05Z
save record {"gold": 100, "names": ["Bo # b", 2.50]}
save word "12"
save "two words" @beside.txt
start Tried
until Tried 1
expect no on
tap tab
expect tab "now on"
touch 540 210
touch 540 210
expect on  # switched off and on again by two fingers
type name "Ada L."
expect name "Ada L."
drag list/cell#2 0 -300
expect no cell#1
expect cell#4
film list.png 0.2 0.1 0 400 300 200
sleep 8h
expect save record {"gold": 100.0, "names": ["Bo # b", 2.5]}
expect save record/names/0 "Bo # b"
expect save record/gold > 99.5
expect save word "12"
expect save "two words" hello
expect no save record/silver
expect count "re" 1
note record/gold
allow error "no such file"
restart
kill
expect changed record/gold +0
expect log "no such file"
expect no log "anything else"
"""

# What is the last line, and how the message about it begins.
FAILS = {
    "start Tried\ntap nowhere": "expected to tap nowhere, saw nothing named nowhere",
    "start Tried\nexpect no tab": "expected no tab, saw it",
    "start Tried\nexpect cell#2 \"y\"": 'expected cell#2 with "y", saw "x"',
    "start Nowhere": 'expected no error, saw "scene: content/scenes/Nowhere.json: no such file" in the log',
    "save gold 5\nstart Tried\nexpect save gold 6": "expected gold 6, saw 5",
    "save gold 5\nstart Tried\nnote gold\nexpect changed gold +3": "expected gold 8 (5 and 3), saw 5",
    "start Tried\nlimit 1\nwait 1e9": "expected the script to end, saw it play for more than 1 s",
    "start Tried\ntap": "needs a widget  (tap WIDGET)",
    "tap tab": "comes after start  (tap WIDGET)",
    "jump 3": "there is no command jump",
    "include missing.play": "can't read missing.play  (include FILE)",
}


class Playtest(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.folder = Path(folder.name)
        for path in (ROOT / "content").iterdir():
            if path.name != "scenes":
                (self.folder / path.name).symlink_to(path)
        self.Write("scenes/Tried.json", SCENE)
        for scene in ("Bootstrap.json", "Root.json"):  # they lead to the one that a script starts with
            (self.folder / "scenes" / scene).symlink_to(ROOT / "content/scenes" / scene)

    def Write(self, name, text):
        (self.folder / name).parent.mkdir(exist_ok=True)
        (self.folder / name).write_text(text)
        return name

    def Begin(self, *scripts):
        environment = {**os.environ, "FELLMARCH_CONTENT": str(self.folder)}
        return subprocess.Popen([PLAYTEST, *scripts], cwd=self.folder, env=environment, stdout=subprocess.PIPE, text=True)

    def test_commands_do_what_they_say(self):
        self.Write("beside.txt", "hello")
        play = self.Begin(self.Write("all.play", PASSES))
        self.assertRegex(play.communicate()[0], r"^all.play: passed, [\d.]+ s played in [\d.]+ s\n$")
        self.assertEqual(play.returncode, 0)
        self.assertTrue((self.folder / "build/pictures/list.png").exists())

    def test_a_failure_names_its_line_and_reason(self):
        scripts = [self.Write(f"{number}.play", text) for number, text in enumerate(FAILS)]
        play = self.Begin(*scripts)
        output = play.communicate()[0]
        self.assertEqual(play.returncode, 1)
        messages = re.findall(r"^\d+\.play:.*", output, re.M)
        wanted = [f"{name}:{1 + text.count(chr(10))}: {FAILS[text]}" for name, text in zip(scripts, FAILS)]
        self.assertEqual(messages, wanted)
        self.assertIn('\n    tab  360 140\n', output)

    def test_a_crash_is_told_with_its_place(self):
        later = self.folder / "later.txt"
        os.mkfifo(later)
        play = self.Begin(self.Write("crash.play", "start Tried\nserver GET /later @later.txt\nwait 1"))
        children = Path(f"/proc/{play.pid}/task/{play.pid}/children")
        writer = None
        while writer is None and play.poll() is None:
            try:
                writer = os.open(later, os.O_WRONLY | os.O_NONBLOCK)  # fails until the tool reads it
            except OSError:
                time.sleep(0.01)
        if writer:  # while the tool reads, the game rests in a place that is known
            game = int(children.read_text())
            while "\nState:\tS" not in Path(f"/proc/{game}/status").read_text():
                time.sleep(0.01)
            os.kill(game, signal.SIGSEGV)
            os.close(writer)
        self.assertRegex(play.communicate()[0], r"^crash.play:\d: expected the game to go on, saw (.|\n)*ServePlaytest")


unittest.main()
