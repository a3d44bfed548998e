#!/usr/bin/env python3
"""Each rule of tools/lint finds its fault, and leaves alone what is allowed."""
import subprocess
import tempfile
import unittest
from pathlib import Path

FILES = {
    ".clang-format": "BasedOnStyle: Google\n",
    "src/engine/json.cpp": "#include <nlohmann/json.hpp>\n",
    "src/core/skill.h": """#include <cstdint>
struct Skill {
  int cost = 0;
  FIELDS(cost)
};
struct Spell : Skill {};
""",
    "src/core/json.cpp": "#include <nlohmann/json.hpp>\n",
    "src/core/format.cpp": "int a;\nint  b;\n",
    "src/core/date.h": "#include <string>\nstd::int64_t now;\n",
    "src/core/sizes.h": "ENUM(Size, SMALL, BIG)\nnamespace heroes {}\n",
    "src/data/up.h": '#include "engine/base.h"\n#include "home/home.h"\n',
    "src/data/circle.h": '#include "data/round.h"\n',
    "src/data/round.h": '\n#include "data/circle.h"\n',
    "src/home/allowed.cpp": """#include "core/skill.h"

// struct Skill {
struct Skill;
namespace {
struct Bomb : Skill {
  struct Part {};
  int radius = 0;
  FIELDS_OF(Skill, radius)
};
const char* const kText = R"({ struct Skill { } })";
std::int64_t gold;
}  // namespace
""",
    "src/engine/platform/desktop/network.cpp": "long status = 0L;\n",
    "src/engine/platform/desktop/vibrate.cpp": "",
    "src/engine/platform/page/network.cpp": "",
    "src/home/gold.cpp": "unsigned long long big = 0ULL;  // so long\nlong gold = 0;\nauto more = 1'000L;\n",
    "src/home/storm.cpp": """class Size final : public Thing {};
namespace {
struct Bomb : public Spell {
  int radius = 0;
  FIELDS(radius)
};
}  // namespace
""",
}

FAULTS = """\
src/core/date.h:2: int64_t needs #include <cstdint>
src/core/format.cpp:2: not formatted
src/core/json.cpp:1: only the engine's .cpp files include all of JSON
src/core/sizes.h:2: namespace heroes
src/data/round.h:2: a circle of includes: src/data/circle.h > src/data/round.h > src/data/circle.h
src/data/up.h:2: data/ lies below home/
src/engine/platform/desktop/vibrate.cpp:1: src/engine/platform/page/ has no source of this name
src/home/gold.cpp:2: long is smaller on phones
src/home/gold.cpp:3: long is smaller on phones
src/home/storm.cpp:1: Size is also in src/core/sizes.h:1
src/home/storm.cpp:3: Bomb is also in src/home/allowed.cpp
src/home/storm.cpp:5: Bomb must say FIELDS_OF(Spell, ...)
lint: 15 files, 12 faults
"""


class Lint(unittest.TestCase):
    def test_finds_each_fault_and_nothing_else(self):
        with tempfile.TemporaryDirectory() as folder:
            for path, text in FILES.items():
                Path(folder, path).parent.mkdir(parents=True, exist_ok=True)
                Path(folder, path).write_text(text)
            lint = Path(__file__).resolve().parent.parent / "tools/lint"
            run = subprocess.run([lint, folder], stdout=subprocess.PIPE, text=True)
        self.assertEqual(run.returncode, 1)
        for line, fault in zip(run.stdout.splitlines(), FAULTS.splitlines(), strict=True):
            self.assertTrue(line.startswith(fault), f"{line}\nshould begin with\n{fault}")


unittest.main()
