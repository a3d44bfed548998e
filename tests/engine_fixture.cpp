/*
 * Gives each test a fresh engine and turns unexpected error lines into failures. The constructor
 * resets the engine and routes its log to Hear, which checks errors against those announced with
 * ExpectError; the destructor undoes this in order and reports announcements that never came true.
 */
#include "engine_fixture.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>

#include "engine/base/content_files.h"
#include "engine/draw/view.h"
#include "engine/platform/http.h"

COMPONENT(Tracer)

EngineTest::EngineTest() {
  ResetEngine();
  SetScreen({720, 1280});
  // Comes after the reset, whose teardown may still write to the shared trace.
  Tracer::Take();
  SetLogListener([this](LogKind kind, const std::string& line) { Hear(kind, line); });
}

EngineTest::~EngineTest() {
  AbandonAllHttp();  // the next test must not hear what this one asked
  ResetEngine();
  // Removed after the reset, so errors during teardown are still heard, but before this object
  // goes, since the listener points to it.
  SetLogListener(nullptr);
  for (const std::string& part : expectedErrors) ADD_FAILURE() << "this error did not come: " << part;
  if (ownContent.empty()) return;
  SetContentFolder(contentBefore);
  // With an error code a failed removal does not throw out of the destructor.
  std::error_code ignored;
  std::filesystem::remove_all(ownContent, ignored);
}

void EngineTest::Frames(int count) {
  while (count-- > 0) RunFrame();
}
// Rounds to the nearest frame: 28.999 gives 29, not 28.
void EngineTest::Play(double seconds) { Frames(int(std::lround(seconds * Time::rate))); }

void EngineTest::ExpectError(const std::string& part) { expectedErrors.push_back(part); }

bool EngineTest::HasLogged(const std::string& part) const {
  return std::any_of(lines.begin(), lines.end(),
                     [&](const std::string& line) { return line.find(part) != std::string::npos; });
}

void EngineTest::Hear(LogKind kind, const std::string& line) {
  lines.push_back(line);
  if (kind != LogKind::ERROR) return;
  // The first match is used up, so an error that comes twice must be announced twice.
  const auto expected = std::find_if(expectedErrors.begin(), expectedErrors.end(),
                                     [&](const std::string& part) { return line.find(part) != std::string::npos; });
  if (expected == expectedErrors.end())
    ADD_FAILURE() << "an error that nobody announced: " << line;
  else
    expectedErrors.erase(expected);
}

void EngineTest::WriteContent(const std::string& path, const std::string& text) {
  if (ownContent.empty()) {
    static int folders = 0;  // a new name each time: the engine remembers what it has read
    contentBefore = ContentFolder();
    ownContent = testing::TempDir() + "/content" + std::to_string(++folders);
    SetContentFolder(ownContent);
  }
  const std::filesystem::path file = ownContent + "/" + path + ".json";
  std::filesystem::create_directories(file.parent_path());
  std::ofstream(file) << text;
}

std::string ErrorOf(const std::function<void()>& call) {
  try {
    call();
    return "";
  } catch (const std::exception& error) {
    return error.what();
  }
}

void SetScreen(Vec2 pixels) {
  View::pixels = pixels;
  View::across = pixels.x;
}
