#!/usr/bin/env python3
"""Each rule of tools/lint finds its fault, and leaves alone what is allowed."""
import subprocess
import tempfile
import unittest
from pathlib import Path

LINT = Path(__file__).resolve().parent.parent / "tools/lint"

FAULTS = {
    "an include that runs up": (
        {"src/data/bag.h": '#include "engine/base.h"\n#include "home/home.h"\n'},
        "src/data/bag.h:2: data/ lies below home/",
    ),
    "a circle of includes": (
        {"src/core/a.h": '#include "data/b.h"\n', "src/data/b.h": '\n#include "core/a.h"\n'},
        "src/data/b.h:2: a circle of includes: src/core/a.h > src/data/b.h > src/core/a.h",
    ),
    "two classes of one name": (
        {"src/core/a.cpp": "struct Bomb {};\n", "src/home/b.cpp": "\nclass Bomb final : public Thing {};\n"},
        "src/home/b.cpp:2: Bomb is also in src/core/a.cpp:1",
    ),
    "an enumeration with the name of a class": (
        {"src/core/a.h": "ENUM(Bomb, SMALL, BIG)\n", "src/core/b.h": "struct Bomb {};\n"},
        "src/core/b.h:1: Bomb is also in src/core/a.h:1",
    ),
    "a namespace with a name": ({"src/core/a.h": "namespace heroes {}\n"}, "src/core/a.h:1: namespace heroes"),
    "fields that forget those of the base": (
        {
            "src/core/a.h": "struct Skill {\n  int cost = 0;\n  FIELDS(cost)\n};\nstruct Spell : Skill {};\n",
            "src/core/b.cpp": "namespace {\nstruct Storm : public Spell {\n  int radius = 0;\n  FIELDS(radius)\n};\n}  // namespace\n",
        },
        "src/core/b.cpp:4: Storm must say FIELDS_OF(Spell, ...)",
    ),
    "JSON outside the engine": (
        {"src/core/a.cpp": "#include <nlohmann/json.hpp>\n"},
        "src/core/a.cpp:1: only the engine's .cpp files",
    ),
    "code that is not formatted": ({"src/core/a.cpp": "int a;\nint  b;\n"}, "src/core/a.cpp:2: not formatted"),
}

ALLOWED = {
    "src/engine/json.cpp": "#include <nlohmann/json.hpp>\n",
    "src/core/a.h": '#include "data/b.h"\n\nstruct Skill {\n  struct Part {};\n  int cost = 0;\n  FIELDS(cost)\n};\n',
    "src/data/b.h": "// struct Skill {\nstruct Skill;\nenum class Size { SMALL };\n",
    "src/home/a.cpp": """#include "core/a.h"

namespace {
struct Bomb : Skill {
  int radius = 0;
  FIELDS_OF(Skill, radius)
};
const char* const kText = R"({ struct Skill { } })";
}  // namespace
""",
    "src/home/b.cpp": "namespace {\nstruct Bomb {\n  struct Part {};\n};\n}  // namespace\n",
}


class Lint(unittest.TestCase):
    def Run(self, files):
        with tempfile.TemporaryDirectory() as folder:
            for path, text in {".clang-format": "BasedOnStyle: Google\n", **files}.items():
                Path(folder, path).parent.mkdir(parents=True, exist_ok=True)
                Path(folder, path).write_text(text)
            run = subprocess.run([LINT, folder], stdout=subprocess.PIPE, text=True)
            return run.returncode, run.stdout

    def test_finds_each_fault(self):
        for name, (files, message) in FAULTS.items():
            with self.subTest(name):
                status, output = self.Run(files)
                self.assertEqual(status, 1)
                self.assertIn(message, output)
                self.assertIn(", 1 faults", output)

    def test_allows_the_rest(self):
        self.assertEqual(self.Run(ALLOWED), (0, "lint: 5 files, 0 faults\n"))


unittest.main()
