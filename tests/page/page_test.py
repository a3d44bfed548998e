#!/usr/bin/env python3
"""The game's page, played by touch as players have it: page_test.py PAGE_FOLDER GAME_SERVER [WORD]

The tests are in the files beside this one, by subject. Several run at once. Of one that fails build/pictures keeps the
last picture."""
import os
import sys
import time
import unittest
from concurrent.futures import ThreadPoolExecutor
from importlib import import_module
from pathlib import Path


def Play(test):
    begun, result = time.monotonic(), unittest.TestResult()
    test.run(result)
    faults = [why for _, why in result.failures + result.errors]
    print(f"{test}: {'failed' if faults else 'passed'}, {time.monotonic() - begun:.0f} s", *faults, sep="\n", flush=True)
    return not faults


word = sys.argv[3] if len(sys.argv) > 3 else ""
subjects = sorted(file.stem for file in Path(__file__).parent.glob("*_test.py") if file.stem != "page_test")
found = [suite for name in subjects for suite in unittest.defaultTestLoader.loadTestsFromModule(import_module(name))]
tests = [test for suite in found for test in suite if word in str(test)]
with ThreadPoolExecutor(max(1, len(os.sched_getaffinity(0)) // 2)) as players:
    sys.exit(not all(list(players.map(Play, tests))))
