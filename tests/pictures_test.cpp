#include "engine/base/content_files.h"
#include "engine/draw/screen.h"
#include "engine/draw/view.h"
#include "engine_fixture.h"

namespace {
class Pictures : public EngineTest {
  void TearDown() override {
    Screen({.inWindow = false});  // the view is as usual again
    EngineTest::TearDown();
  }
};

// Misspelt members, missing parts and unknown sprites are errors, and an error fails the test.
TEST_F(Pictures, EveryLayoutOfTheGameShowsWithoutAnError) {
  Screen screen({.inWindow = false, .width = 180, .height = 320});
  for (const char* folder : {"scenes", "ui", "models"})
    for (const std::string& file : ContentIn(folder)) {
      SCOPED_TRACE(file);
      Ref<Object> place = Object::Create("place");
      EXPECT_EQ(ErrorOf([&] { Object::Instantiate(file, place.Get()); }), "");
      Frames(1);
      screen.Draw();
      if (place) place->Destroy();  // a scene may have asked for the next one
    }
}

TEST_F(Pictures, AWideOneLeavesItsSidesDark) {
  Screen tablet({.inWindow = false, .width = 768, .height = 1024});
  EXPECT_EQ(View::pixels, (Vec2{576, 1024}));
  EXPECT_EQ(View::side, 96);
}
}  // namespace
