/*
 * Runs visual effects and sounds frame by frame and judges them by their results: pixel colours,
 * done signals, camera shake and whether a source is playing. A test builds objects, advances the
 * clock with Play or Frames, then calls Picture::Draw, which renders the draw list in software so
 * that At and Painted can read it. GameEffects works with the game's own content, while Effects
 * swaps in two plain sprites whose colours and sizes are known exactly. Picture changes the screen
 * size and sprite density shared by the whole engine, and puts them back when it is destroyed.
 */
#include <SDL.h>

#include <algorithm>

#include "core/camera_controller.h"
#include "engine/base/content_files.h"
#include "engine/base/random.h"
#include "engine/draw/draw_list.h"
#include "engine/draw/soft_paper.h"
#include "engine/draw/view.h"
#include "engine/effects/line.h"
#include "engine/effects/particles.h"
#include "engine/effects/tiles.h"
#include "engine/effects/trail.h"
#include "engine/sound/speaker.h"
#include "engine_fixture.h"

namespace {
// Opaque colours with alpha in the top byte, compared bit for bit with the surface's pixels.
constexpr std::uint32_t kBlack = 0xff000000, kRed = 0xffff0000, kBlue = 0xff0000ff;

// A picture of the world in memory, 50 pixels to a world unit.
class Picture {
public:
  // The old size must be saved before SetScreen overwrites it, and the density is read after,
  // since it follows from the new screen. At 50 pixels to a unit, 360 by 640 pixels show 7.2 by
  // 12.8 units.
  Picture() : before(View::pixels) {
    SetScreen({kWidth, kHeight});
    SetSpriteDensity(View::PixelsInUnit());
  }
  ~Picture() {
    ForgetSpriteTextures();
    SetScreen(before);
    SetSpriteDensity(View::PixelsInUnit());
  }
  // Collects the visuals anew on each call, so changes made since the last one show up. Until the
  // first call there is no surface, so At and Painted need a Draw before them.
  void Draw() {
    paper.Begin({0, 0, kWidth, kHeight}, {0, 0, 0});
    list.Collect();
    Pen pen(paper);
    for (const DrawItem& item : list.Items()) item.visual->Draw(pen, item.place);
    paper.Finish();
    shown = paper.Picture();
  }
  // There is no bounds check: the point must lie on the screen, within 3.6 units of the middle
  // across and 6.4 up or down.
  std::uint32_t At(Vec2 world) const {
    const Vec2 pixel = View::ToPixels(world);
    return Pixels()[int(pixel.y) * kWidth + int(pixel.x)];
  }
  int Painted() const {  // how many pixels are not black
    return kWidth * kHeight - int(std::count(Pixels(), Pixels() + kWidth * kHeight, kBlack));
  }

private:
  static constexpr int kWidth = 360, kHeight = 640;
  const std::uint32_t* Pixels() const { return static_cast<std::uint32_t*>(shown->pixels); }
  Vec2 before;
  SoftPaper paper{kWidth, kHeight};
  std::shared_ptr<SDL_Surface> shown;
  DrawList list;
};

class GameEffects : public EngineTest {
protected:
  Picture picture;
};

// With plain sprites of its own: a red square, and one that is half red and half blue.
class Effects : public EngineTest {
protected:
  Effects() {
    // Both texts are read before the first WriteContent, because that call switches to an empty
    // content folder where they could no longer be found.
    const std::string palette = ReadContent("palette"), styles = ReadContent("styles");
    WriteContent("palette", palette);
    WriteContent("styles", styles);
    // In "half", the left part is 40 wide around -20 and covers -40 to 0, the right part covers 0
    // to 40, so the two meet without overlapping.
    WriteContent("sprites/test", R"({
      "red": { "size": [100, 100], "padding": 0, "layers": [ { "fill": "#FF0000" } ] },
      "half": { "size": [80, 80], "padding": 0, "layers": [ { "size": [40, 80], "at": [-20, 0], "fill": "#FF0000" },
                                                            { "size": [40, 80], "at": [20, 0], "fill": "#0000FF" } ] } })");
    ReloadSprites();
  }
  ~Effects() override { ReloadSprites(); }

  // A red square for a second. It is hidden at first, as a model is before its members are read.
  static Particles& Square() {
    Object& object = Object::Create("square");
    object.Hide();
    Particles& square = object.Add<Particles>();
    square.emitters = {{.sprites = {"test/red"}, .count = 1, .life = {1, 1}}};
    return square;
  }
  Picture picture;
};

class DoneEar : public Component {
public:
  int heard = 0;
  void OnEnable() override {
    // Looks up Particles on its own object, so that component has to be there before this one is
    // enabled.
    object.Get<Particles>().done.Connect(*this, [this] { ++heard; });
  }
};

TEST_F(Effects, TellTheirEndWithoutAPictureAndStandStillInAPause) {
  for (const bool isReal : {false, true}) {
    Particles& square = Square();
    square.realTime = isReal;
    const DoneEar& ear = square.object.Add<DoneEar>();
    square.object.Show();
    Play(.5);
    // Play counts real time, so frames go on while the game clock stands. After the pause 1.1 real
    // seconds have passed but .5 game seconds: the one-second square has ended by the first clock
    // and not by the second.
    Time::scale = 0;
    Play(.6);
    EXPECT_EQ(ear.heard, isReal ? 1 : 0);
    Time::scale = 1;
    Play(.6);
    EXPECT_EQ(ear.heard, 1);
    square.object.Destroy();
  }
}

TEST_F(Effects, LoopUntilTheyAreStoppedAndBeginAnewWhenShownAgain) {
  Particles& square = Square();
  square.loops = true;
  square.seconds = .8f;
  const DoneEar& ear = square.object.Add<DoneEar>();
  square.object.Show();
  Play(5);  // the first picture comes late
  picture.Draw();
  EXPECT_EQ(picture.At({}), kRed);
  // Stopping ends the loop but leaves living squares their time. None lives longer than a second,
  // so 1.1 seconds later the picture must be empty and the end announced once.
  square.Stop();
  Play(.9);
  EXPECT_EQ(ear.heard, 0);
  Play(.2);
  picture.Draw();
  EXPECT_EQ(ear.heard, 1);
  EXPECT_EQ(picture.Painted(), 0);

  square.object.Hide();
  square.object.Show();
  picture.Draw();
  EXPECT_EQ(picture.At({}), kRed);
}

TEST_F(GameEffects, CanAllBeDrawnAndNeverTouchTheGamesChance) {
  // Effects may be random, but not by drawing from this generator: the same state at the end
  // proves that showing them cannot change how a game plays out.
  const std::uint64_t before = chance.State();
  for (const std::string& path : ContentIn("effects")) {
    SCOPED_TRACE(path);
    EXPECT_TRUE(PaintAhead(SpritesOf(ModelTemplate(path)), 10000));
    Object& effect = Object::Instantiate(path);
    // The fullest of 20 frames counts, as an effect may be empty in some of them. The object moves
    // meanwhile, which gives trails something to draw.
    int most = 0;
    for (int i = 0; i < 20; ++i) {
      effect.position.x = float(i) * .05f;
      Frames(1);
      picture.Draw();
      most = std::max(most, picture.Painted());
    }
    EXPECT_GT(most, 10);
    effect.Destroy();
    // Gives leftovers that outlive their object time to go, or they would be counted as pixels of
    // the next effect.
    Frames(60);
  }
  EXPECT_EQ(chance.State(), before);
}

TEST_F(Effects, ALineFollowsItsObjectsAndStaysWhereTheyWere) {
  Object &from = Object::Create("from"), &to = Object::Create("to");
  Line& line = Object::Create("line").Add<Line>();
  line.strokes = {{.widths = {40}, .colors = {Color::Named("#FF0000")}, .soft = 0}};
  // The second end has an offset of (0, 1), so with its object at (3, -1) it lies at (3, 0) and
  // the line is level. Positions are set after joining, so the line has to follow them.
  line.Join(from, {to, {0, 1}});
  from.position = {-3, 0};
  to.position = {3, -1};
  picture.Draw();
  EXPECT_EQ(picture.At({-2.5f, 0}), kRed);
  EXPECT_EQ(picture.At({2.5f, 0}), kRed);
  // The end of the destroyed object stays at (3, 0) while the other moves to (3, 4). The line now
  // stands upright at x = 3 and has left its old place.
  to.Destroy();
  from.position = {3, 4};
  Frames(1);
  picture.Draw();
  EXPECT_EQ(picture.At({3, 2}), kRed);
  EXPECT_EQ(picture.At({-2.5f, 0}), kBlack);
}

TEST_F(Effects, PicturesAlongALineAndOnTilesRollWithoutGaps) {
  Line& line = Object::Create("line").Add<Line>();
  // Lengths here are hundredths of a world unit, so 600 by 80 becomes 300 by 40 pixels. The bend
  // at -70 makes pieces of 230 and 370, neither a multiple of the 80-wide sprite, so a gap at the
  // joint would show.
  line.points = {{-300, 300}, {-70, 300}, {300, 300}};
  line.strokes = {{.widths = {80}, .sprite = "test/half", .roll = 40}};
  Tiles& tiles = Object::Create("tiles").Add<Tiles>();
  tiles.sprite = "test/half";
  tiles.size = {600, 200};
  tiles.object.Add<UvScroll>().scrollSpeed_v = -.125f;
  picture.Draw();
  const std::uint32_t lineBefore = picture.At({-2.8f, 3}), tilesBefore = picture.At({-2.8f, 0});
  for (int i = 0; i < 60; ++i) {
    Frames(1);
    picture.Draw();
    ASSERT_EQ(picture.Painted(), 300 * 40 + 300 * 100) << "in frame " << i;
  }
  // Red ^ blue comes out only if the pixel changed from one to the other, in whichever direction.
  EXPECT_EQ(lineBefore ^ picture.At({-2.8f, 3}), kRed ^ kBlue);  // half a picture further
  EXPECT_EQ(tilesBefore ^ picture.At({-2.8f, 0}), kRed ^ kBlue);
}

TEST_F(Effects, ATrailOutlivesItsObjectAndFadesWhereItWas) {
  for (const bool outlives : {true, false}) {
    Object& bullet = Object::Create("bullet");
    Trail& trail = bullet.Add<Trail>();
    trail.outlives = outlives;
    trail.strokes = {{.widths = {40}, .colors = {Color::Named("#FF0000")}, .soft = 0}};
    for (int i = 0; i < 6; ++i) {
      bullet.position = {float(i) * .5f, 0};
      Frames(1);
      picture.Draw();
    }
    EXPECT_EQ(picture.At({1, 0}), kRed);
    bullet.Hide();
    Frames(1);
    picture.Draw();
    // Hiding the bullet takes a bound trail away at once, while an outliving one still shows where
    // it passed.
    EXPECT_EQ(picture.At({1, 0}), outlives ? kRed : kBlack);
    bullet.position = {0, 4};
    bullet.Show();  // used again: nothing joins the old place and the new one
    Play(.3);
    picture.Draw();
    EXPECT_EQ(picture.Painted(), 0);
    // A second position gives the trail a stretch to leave behind. After Destroy an outliving
    // trail remains as a root object of its own, and must remove itself once it has faded.
    bullet.position = {1, 4};
    Frames(1);
    picture.Draw();
    bullet.Destroy();
    EXPECT_EQ(RootObjects().size(), outlives ? 1 : 0);
    Play(.3);
    EXPECT_TRUE(RootObjects().empty());
  }
}

TEST_F(Effects, AShakeStandsStillInAPauseAndTheNextOneTakesItsPlace) {
  CameraController& camera = Object::Create("camera").Add<CameraController>();
  camera.AddShake(CameraShakeType::Heavy);
  Play(.1);
  const Vec2 shaken = View::shake;
  // Without a shake that differs from zero, the comparison after the pause would prove nothing.
  EXPECT_NE(shaken, Vec2{});
  Time::scale = 0;
  Play(1);
  EXPECT_EQ(View::shake, shaken);
  Time::scale = 1;
  camera.AddShake(CameraShakeType::Light);
  Play(.1);
  // The small bound shows that the light shake replaced the heavy one instead of adding to it.
  EXPECT_LE(View::shake.Length(), .05f);
  EXPECT_NE(View::shake, Vec2{});
  Play(.1);
  EXPECT_EQ(View::shake, Vec2{});
}

TEST_F(Effects, AShakeDoesNotLookBeyondTheEndOfTheWorld) {
  CameraController& camera = Object::Create("camera").Add<CameraController>();
  EXPECT_EQ(camera.ClampPosition({1, 2}), Vec2(1, 2));
  camera.marginLeft = 0;  // the screen shows 3.6 units to either side
  camera.AddShake(.3f, 1);
  Play(.1);
  // With the left margin at 0 the camera's middle cannot go below 0 + 3.6, so the limit decides
  // the result and not the strength of the shake.
  EXPECT_FLOAT_EQ(View::shake.x, -3.6f);  // the world moves left as the camera moves right
}

TEST_F(GameEffects, SoundWhileTheirObjectShowsAndRestBetweenTheSameShots) {
  Object& fire = Object::Create("fire");
  fire.Hide();
  Speaker& speaker = fire.Add<Speaker>();
  speaker.clip = "sfx_click";
  speaker.loops = true;
  speaker.rest = .1f;
  fire.Show();
  StepSounds(60);
  EXPECT_TRUE(speaker.Source().Playing());
  fire.Hide();
  EXPECT_FALSE(speaker.Source().Playing());

  // The object is still hidden here, and PlayOnce sounds all the same. The second call follows
  // with no game time between, inside the rest of .1, so it is refused; after Play(.1) the same
  // clip may sound again.
  const auto sounds = [&] {
    speaker.PlayOnce("sfx_select");
    const bool isPlaying = speaker.Source().Playing();
    StepSounds(60);
    return isPlaying;
  };
  EXPECT_TRUE(sounds());
  EXPECT_FALSE(sounds());
  Play(.1);
  EXPECT_TRUE(sounds());
}
}  // namespace
