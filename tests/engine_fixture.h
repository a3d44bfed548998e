// For every test that runs frames:
//
//   class Heroes : public EngineTest {};
//   TEST_F(Heroes, FallAsleep) {
//     WriteContent("models/marek", R"({ "name": "marek", "Hero": {} })");  // without this: the game's own content
//     Hero& marek = Object::Instantiate("models/marek").Get<Hero>();
//     Frames(30);
//     ExpectError("no such skill");  // before the step that logs it; any other error fails the test
//     marek.Cast(99);
//   }
//
// Each test begins in an empty scene, with clocks and chance as when the game starts, and leaves nothing behind.
#pragma once
#include <gtest/gtest.h>

#include <functional>

#include "engine/objects/clock.h"
#include "engine/objects/frame.h"
#include "engine/objects/model.h"

class EngineTest : public testing::Test {
protected:
  EngineTest();  // not SetUp: members of a fixture may already make objects
  ~EngineTest() override;

  void Frames(int count);
  void Play(double seconds);  // real time, whatever the time scale

  void ExpectError(const std::string& part);  // one coming error has this in its line
  bool HasLogged(const std::string& part) const;

  // A file of a content folder that only this test has. Its first call hides the game's own content.
  void WriteContent(const std::string& path, const std::string& text);

private:
  void Hear(LogKind kind, const std::string& line);
  std::vector<std::string> lines, expectedErrors;
  std::string contentBefore, ownContent;
};

// Until the next test the picture has this size, and the interface all of its width.
void SetScreen(Vec2 pixels);

// What a call throws; "" when it does not.
std::string ErrorOf(const std::function<void()>& call);

// Writes down its hooks: "hero.create hero.enable ".
class Tracer : public Component {
public:
  static inline std::string trace;
  static std::string Take() { return std::exchange(trace, ""); }

protected:
  void OnCreate() override { Say("create"); }
  void OnEnable() override { Say("enable"); }
  void OnStart() override { Say("start"); }
  void OnPhysicsStep() override { Say("physics"); }
  void OnFrame() override { Say("frame"); }
  void OnLateFrame() override { Say("late"); }
  void OnDisable() override { Say("disable"); }
  void OnDestroy() override { Say("destroy"); }
  void Say(const char* hook) { trace += object.name + "." + hook + " "; }
};
