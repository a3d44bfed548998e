#!/usr/bin/env python3
"""What a desktop expects of our programs: desktop_test.py BUILD_FOLDER"""
import os
import subprocess
import sys
import tempfile
import unittest
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent
BUILD = Path(sys.argv.pop(1)).resolve()
NOT_FOR_PEOPLE = ("unit_tests", "crowd_")  # the test library answers for itself, ./bench runs the others


def Run(*command, **environment):
    known = {name: value for name, value in os.environ.items() if name not in ("DISPLAY", "WAYLAND_DISPLAY")}
    return subprocess.run([str(word) for word in command], cwd="/", env={**known, **environment}, timeout=120,
                          stdout=subprocess.PIPE, stderr=subprocess.PIPE, text=True)


class Desktop(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.folder = Path(folder.name)

    def test_every_program_says_what_it_takes(self):
        programs = [path for path in BUILD.iterdir() if path.is_file() and os.access(path, os.X_OK)]
        commands = "run phone check bench serve tools/collect_texts tools/lint tools/tidy"
        scripts = [ROOT / name for name in commands.split()]
        self.assertGreater(len(programs), 10)
        for program in programs + scripts:
            if not program.name.startswith(NOT_FOR_PEOPLE):
                with self.subTest(program.name):
                    help = Run(program, "--help")
                    self.assertEqual((help.returncode, help.stderr), (0, ""))
                    self.assertIn(program.name, help.stdout)

    def test_it_compiles_where_the_compiler_can_keep_nothing(self):
        (self.folder / "source.cpp").write_text("int number;")
        compiler = [ROOT / "tools/compile", "clang++-19", "-c", self.folder / "source.cpp", "-o", self.folder / "made.o"]
        for cache in "/dev/null/ccache", "/sys":  # one that can't be made, and one that is there but can't be written
            with self.subTest(cache):
                made = Run(*compiler, HOME="/dev/null", CCACHE_DIR=cache)
                self.assertEqual((made.returncode, made.stderr), (0, ""))
                (self.folder / "made.o").unlink()

    def test_the_game_ends_where_nobody_could_see_it(self):
        game = Run(BUILD / "fellmarch", "--save", self.folder)
        self.assertEqual(game.returncode, 1)
        self.assertIn("needs a window, and there is no display", game.stderr)

    def test_an_installed_game_runs_from_where_it_is(self):
        installed = Run("cmake", "--install", BUILD, "--prefix", self.folder)
        self.assertEqual(installed.returncode, 0, installed.stderr)
        game = [self.folder / "bin/fellmarch", "--software", "--until", "Login", "--save", self.folder / "save"]
        played = Run(*game, SDL_VIDEODRIVER="dummy", SDL_AUDIODRIVER="dummy")
        self.assertEqual((played.returncode, played.stderr), (0, ""))

        (self.folder / "share/fellmarch/content").rename(self.folder / "elsewhere")
        lost = Run(*game, SDL_VIDEODRIVER="dummy", SDL_AUDIODRIVER="dummy")
        self.assertEqual(lost.returncode, 1)
        self.assertIn("content is missing", lost.stderr)


unittest.main()
