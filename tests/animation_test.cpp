#include <sstream>

#include "engine/animation/clips.h"
#include "engine/animation/pose.h"
#include "engine/animation/puppet.h"
#include "engine/base/content_files.h"
#include "engine_fixture.h"

namespace {
// Writes down what a player on its object tells: "12:started.hit 24:hit.0 ".
class ClipEar : public Component {
public:
  std::string heard;
  std::function<void(const std::string&)> then;  // called with each piece of news

private:
  void OnCreate() override {
    Clips& clips = object.Get<Clips>();
    clips.started.Connect(*this, [this](const std::string& clip) { Hear("started." + clip); });
    clips.marked.Connect(*this, [this](const ClipMark& mark) { Hear(mark.name + "." + std::to_string(mark.index)); });
    clips.ended.Connect(*this, [this](const std::string& clip) { Hear("ended." + clip); });
  }
  void Hear(const std::string& news) {
    heard += std::to_string(Time::frames) + ":" + news + " ";
    if (then) then(news);
  }
};

class ClipsTest : public EngineTest {
protected:
  void SetUp() override {
    EngineTest::SetUp();
    WriteContent("models/unit", R"({ "name": "unit",
      "Clips": { "clips": {
        "strike": { "length": 0.5, "marks": { "hit": [0.2, 0.4], "last": 0.5 } },
        "spin": { "length": 0.2, "loop": true, "marks": { "first": 0, "half": 0.1 } },
        "slide": { "length": 1, "parts": { "root": { "x": [[0, 0], [1, 100]] },
                                           "lid": { "angle": [[0, 0], [1, 90]], "shown": [[0, 0], [0.5, 1]] } } },
        "open": { "length": 0.1, "next": "spin" } } },
      "children": [ { "name": "lid", "at": [1, 2] } ] })");
    unit = Object::Instantiate("models/unit");
    clips = unit->Get<Clips>();
    ear = unit->Add<ClipEar>();
    firstFrame = Time::frames;
  }
  // Frames are counted from where the test stood.
  std::string Heard() {
    std::string text;
    std::istringstream words(std::exchange(ear->heard, ""));
    for (std::string word; words >> word;) {
      const std::size_t colon = word.find(':');
      text += std::to_string(std::stoul(word) - firstFrame) + word.substr(colon) + " ";
    }
    return text;
  }
  Ref<Object> unit;
  Ref<Clips> clips;
  Ref<ClipEar> ear;
  std::uint64_t firstFrame = 0;
};

TEST_F(ClipsTest, TellsMarksAndEndInTheFrameThatReachesThem) {
  struct Case {
    int rate;
    PlayOptions options;
    int frames;
    const char* expected;
  };
  const Case cases[] = {
      {60, {}, 60, "1:started.strike 12:hit.0 24:hit.1 30:last.0 30:ended.strike "},
      {30, {}, 60, "1:started.strike 6:hit.0 12:hit.1 15:last.0 15:ended.strike "},
      {60, {.speed = 2}, 60, "1:started.strike 6:hit.0 12:hit.1 15:last.0 15:ended.strike "},
      {60, {.speed = 0}, 60, "1:started.strike "},
      {60, {.loop = true}, 50, "1:started.strike 12:hit.0 24:hit.1 30:last.0 30:ended.strike 42:hit.0 "},
      // Two laps in one frame: nothing is lost or told twice.
      {1,
       {.loop = true},
       1,
       "1:started.strike 1:hit.0 1:hit.1 1:last.0 1:ended.strike 1:hit.0 1:hit.1 1:last.0 1:ended.strike "},
  };
  for (const Case& item : cases) {
    Time::rate = item.rate;
    clips->Clear();
    firstFrame = Time::frames;
    clips->Play("strike", item.options);
    Frames(item.frames);
    EXPECT_EQ(Heard(), item.expected) << item.rate << " frames/s, speed " << item.options.speed;
  }
}

TEST_F(ClipsTest, HeldOnesGoOnAtTheirOwnSpeed) {
  clips->Play("strike", {.speed = 2});
  Frames(6);
  clips->Hold(true);
  Frames(20);
  clips->Hold(false);
  Frames(9);
  EXPECT_EQ(Heard(), "1:started.strike 6:hit.0 32:hit.1 35:last.0 35:ended.strike ");
  clips->Hold(true);
  clips->Play("open");
  Frames(6);
  EXPECT_EQ(Heard(), "36:started.open 41:ended.open ") << "what begins later is not held";
}

TEST_F(ClipsTest, ALoopRestartedAtEachLapTellsItsFirstMarkOnce) {
  for (int shot = 0; shot < 3; ++shot) {
    clips->Play("spin");
    Frames(12);
  }
  EXPECT_EQ(Heard(),
            "1:started.spin 1:first.0 6:half.0 12:ended.spin 13:started.spin 13:first.0 18:half.0 24:ended.spin "
            "25:started.spin 25:first.0 30:half.0 36:ended.spin ");
}

TEST_F(ClipsTest, AListenerMayStartAnotherClipOrEndItsPlayer) {
  ear->then = [this](const std::string& news) {
    if (news == "hit.0") clips->Play("open");  // "strike" now tells no end
    if (news == "first.0") unit->Destroy();
  };
  clips->Play("strike");
  Frames(60);
  EXPECT_FALSE(unit);
}

TEST_F(ClipsTest, AReplacedClipTellsNoEndAndAnEndedOneGoesOnWithItsNext) {
  clips->Play("strike");
  Frames(20);
  clips->Play("open");
  Frames(8);
  EXPECT_EQ(Heard(), "1:started.strike 12:hit.0 21:started.open 26:ended.open 27:started.spin 27:first.0 ");
  EXPECT_EQ(clips->Current(), "spin");
}

TEST_F(ClipsTest, AModelMayBeginInTheMiddleOfItsClip) {
  WriteContent("models/late", R"({ "use": "models/unit", "Clips": { "play": "strike", "start": 0.3 } })");
  ClipEar& late = Object::Instantiate("models/late").Add<ClipEar>();
  ear = late;
  Frames(60);
  EXPECT_EQ(Heard(), "1:started.strike 6:hit.1 12:last.0 12:ended.strike ");
}

TEST_F(ClipsTest, HiddenPlayersPlayNothingAndStartAfresh) {
  const Vec2 place = unit->position;
  clips->Play("slide");
  clips->Play("strike", {.track = 1});
  Frames(20);
  unit->Hide();
  EXPECT_EQ(unit->position, place);
  Frames(60);
  unit->Show();
  Frames(60);
  EXPECT_EQ(Heard(), "1:started.slide 1:started.strike 12:hit.0 ");
  EXPECT_EQ(clips->Current(), "");
}

TEST_F(ClipsTest, MovesObjectsByNameAndPutsThemBack) {
  Object& lid = unit->Part("lid");
  clips->Play("slide");
  EXPECT_FALSE(lid.Shown());
  Frames(61);
  EXPECT_NEAR(unit->position.x, 1, 1e-4f);  // 100 canvas units in the world
  EXPECT_NEAR(lid.angle, 90, 1e-3f);
  EXPECT_TRUE(lid.Shown());
  unit->position.x += 5;  // whoever else moves it is not undone
  Frames(1);
  clips->Clear();
  EXPECT_NEAR(unit->position.x, 5, 1e-4f);
  EXPECT_EQ(lid.angle, 0);
}

class PuppetTest : public EngineTest {};

TEST_F(PuppetTest, AllOfTheGameLoadAndKnowWhatUnitsDo) {
  const std::vector<std::string> all = ContentIn("puppets");
  EXPECT_GT(all.size(), 100u);
  for (const std::string& path : all) {
    const std::string name = path.substr(std::string("puppets/").size());
    const PuppetFile& puppet = FindPuppet(name);
    FindPuppetLook(name, "");  // a sprite that does not exist logs an error, and that fails the test
    for (const auto& [skin, looks] : puppet.skins) FindPuppetLook(name, skin);
    for (const char* clip : {"idle", "walk", "attack", "skill", "hit", "die", "appear", "win", "stun", "fly"})
      EXPECT_TRUE(puppet.FindClip(clip)) << name << " " << clip;

    // Units restart their attack at each shot: a mark near either end could come twice or never.
    const Clip& attack = *puppet.FindClip("attack");
    ASSERT_EQ(attack.marks.marks.size(), 1u) << name;
    EXPECT_EQ(attack.marks.marks[0].name, "attack") << name;
    EXPECT_GE(attack.marks.marks[0].time, attack.length * .2f) << name;
    EXPECT_LE(attack.marks.marks[0].time, attack.length * .8f) << name;
  }
  for (const std::string& path : ContentIn("clips")) ClipSet(path.substr(std::string("clips/").size()));
}

TEST_F(PuppetTest, FlashesAllOverButForItsShadow) {
  std::vector<PosedPart> parts;
  Pose(FindPuppetLook("hero/1", ""), nullptr, {}, parts);
  EXPECT_GT(parts.size(), 5u);
  for (const PosedPart& part : parts) EXPECT_EQ(part.isShadow, part.name == PartName("shadow")) << part.name.Text();
}

TEST_F(PuppetTest, KnowsWhereItsMuzzleIs) {
  Object& hero = Object::Create("hero");
  hero.position = {1, 2};
  Puppet& puppet = hero.Add<Puppet>();
  puppet.puppet = "hero/1";
  puppet.aim = 0;  // straight up
  const Vec2 grip = puppet.PartPlace("weapon"), muzzle = puppet.PartTip("weapon");
  EXPECT_NEAR(grip.x, 1.34f, 1e-4f);
  EXPECT_NEAR(grip.y, 2.36f, 1e-4f);
  EXPECT_NEAR(muzzle.x, grip.x, 1e-4f);
  EXPECT_GT(muzzle.y, grip.y + .5f);
  puppet.mirrored = true;
  puppet.aim = -90;  // towards the side it looks to
  EXPECT_LT(puppet.PartTip("weapon").x, .5f);
  EXPECT_NE(ErrorOf([&] { puppet.PartPlace("trunk"); }), "");
}
}  // namespace
