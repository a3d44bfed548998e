#!/usr/bin/env python3
"""The same seed gives the same battle on a page and on a desktop: same_battle.py GAME GAME

Both play a new player's first battle, ordered as by the playtest tool. After each order all must stand at the same place."""
import json
import socket
import subprocess
import sys
import tempfile

DONE, FAILED, REQUEST = 0, 1, 4  # news of a game; the others are its log
BATTLE = [
    *[("TAP", "btTapToPlay"), ("UNTIL", "textMessage"), ("WAIT", 1), ("TAP", "btnNext"), ("WAIT", 1), ("TAP", "btnNext")],
    *[("UNTIL", "hand"), ("TAP", "btBattle"), ("UNTIL", "textMessage"), ("WAIT", 1), ("TAP", "btnNext"), ("WAIT", 6)],
    *[("TOUCH", [360, 400]), ("WAIT", 1.4)] * 6,
    *[("TAP", "btAuto"), ("UNTIL", "skills/skillButton"), ("UNTIL", "hand"), ("TAP", "skills/skillButton")],
    *[("WAIT", 1)] * 15,
    *[("UNTIL", "ui_win"), ("WAIT", 3)],
]


def Play(game):
    ours, its = socket.socketpair()
    with tempfile.TemporaryDirectory() as folder, ours, its, ours.makefile("r") as news:
        process = subprocess.Popen([game, "--control", str(its.fileno()), "--save", folder], pass_fds=[its.fileno()])
        its.close()

        def Do(task, **what):
            ours.sendall(json.dumps({"task": task, "seconds": 120, **what}).encode() + b"\n")
            for told in map(json.loads, news):
                if told["kind"] == REQUEST:
                    ours.sendall(b'{"status": 0}\n')
                elif told["kind"] == FAILED:
                    sys.exit(f"{game}: {task} {what}: {told['text']}")
                elif told["kind"] == DONE:
                    return told["text"], told["played"]
            sys.exit(f"{game} has ended")

        try:
            yield Do("START", pixels=[720, 1280], date="2024-07-01T12:00:00Z", seed=7)
            for task, what in BATTLE:
                yield task, what, Do(task, **{{"WAIT": "seconds", "TOUCH": "pixels"}.get(task, "widget"): what}), Do("DESCRIBE")
        finally:
            process.kill()
            process.wait()


for first, second in zip(*map(Play, sys.argv[1:]), strict=True):
    if first != second:
        sys.exit(f"the games differ:\n{first}\n{second}")
