#include <SDL.h>
#include <SDL_image.h>

#include <cstring>
#include <filesystem>
#include <random>

#include "engine/animation/clips.h"
#include "engine/animation/puppet.h"
#include "engine/base/content_files.h"
#include "engine/draw/box_rows.h"
#include "engine/draw/card_paper.h"
#include "engine/draw/frames.h"
#include "engine/draw/screen.h"
#include "engine/draw/screen_change.h"
#include "engine/draw/soft_paper.h"
#include "engine/draw/view.h"
#include "engine/draw/wide_screen.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "player_fixture.h"
#include "startup/tutorial/tutorial.h"
#include "startup/tutorial/tutorial_controller.h"

namespace {
class Pictures : public PlayerTest {
  void TearDown() override {
    Screen({.inWindow = false});  // the view is as usual again
    PlayerTest::TearDown();
  }
};

std::uint32_t PixelAt(const SDL_Surface& picture, int x, int y) {
  std::uint32_t pixel = 0;
  std::memcpy(&pixel, static_cast<const char*>(picture.pixels) + y * picture.pitch + x * picture.format->BytesPerPixel,
              picture.format->BytesPerPixel);
  return pixel;
}

void ExpectShadesToReachTheEdgesUnderAFinger(Object& layout) {
  constexpr float kWidth = 720;
  for (Button* button : layout.FindBelow<Button>()) {
    const Visual* shade = button->object.Find<Visual>();
    if (!shade || shade->tint.a <= 0 || shade->Size().x < kWidth) continue;
    button->OnPress({});
    DrawState state;
    button->Change(state);
    EXPECT_GE(shade->Size().x * state.scale.x, kWidth) << button->object.name;
  }
}

// Misspelt members, missing parts and unknown sprites are errors, and an error fails the test.
TEST_F(Pictures, EveryLayoutOfTheGameShowsWithoutAnError) {
  Screen screen({.inWindow = false, .width = 180, .height = 320});
  for (const char* folder : {"scenes", "ui", "models"})
    for (const std::string& file : ContentIn(folder)) {
      SCOPED_TRACE(file);
      if (file == "scenes/GameTB") ExpectError("Nobody fights turn by turn");  // no mode was chosen
      Ref<Object> place = Object::Create("place");
      EXPECT_EQ(ErrorOf([&] { Object::Instantiate(file, place.Get()); }), "");
      Frames(1);
      screen.Draw();
      if (place) ExpectShadesToReachTheEdgesUnderAFinger(*place);
      if (place) place->Destroy();  // a scene may have asked for the next one
      if (const Ref<TutorialController> lessons = TutorialController::Instance()) lessons->object.Destroy();
    }
}

// Whatever lies behind a panel does not shine through between its nine parts, at any width of the screen.
TEST_F(Pictures, StretchedOnesHaveNoSeams) {
  Object& canvas = Object::Create("canvas");
  canvas.Add<Canvas>();
  Area& behind = Object::Create("behind", &canvas).Add<Area>();
  behind.size = {720, 1280};
  Image& panel = Object::Create("panel", &canvas).Add<Image>();
  panel.sprite = "ui/button?color=gold", panel.size = {304, 116};
  const std::string file = std::filesystem::temp_directory_path() / "panel.png";
  for (const int width : {720, 731, 853, 1080}) {
    Screen screen({.inWindow = false, .width = width, .height = width * 2});
    std::vector<std::uint32_t> rows[2];  // through the panel's upper part, over white and over black
    for (auto& row : rows) {
      behind.tint = &row == rows ? Color{1, 1, 1} : Color{0, 0, 0};
      screen.SavePicture(file);
      SDL_Surface* picture = IMG_Load(file.c_str());
      ASSERT_TRUE(picture);
      for (int x = width * 3 / 10; x < width * 7 / 10; ++x) row.push_back(PixelAt(*picture, x, width - width / 20));
      SDL_FreeSurface(picture);
    }
    EXPECT_EQ(rows[0], rows[1]) << "at a width of " << width;
  }
}

// No lid hangs in the air, and nothing behind a chest shows between its parts.
TEST_F(Pictures, OfAChestAreOfOnePieceWhileItOpens) {
  constexpr int kWidth = 360, kHeight = 640;
  Screen screen({.inWindow = false, .width = kWidth, .height = kHeight});
  Object& canvas = Object::Create("canvas");
  canvas.Add<Canvas>();
  Area& behind = Object::Create("behind", &canvas).Add<Area>();
  behind.size = {720, 1280};
  const std::string file = std::filesystem::temp_directory_path() / "chest.png";
  const auto middleOver = [&](Color ground) {
    behind.tint = ground;
    screen.SavePicture(file);
    SDL_Surface* picture = IMG_Load(file.c_str());
    std::vector<std::uint32_t> column;
    for (int y = 0; y < kHeight; ++y) column.push_back(PixelAt(*picture, kWidth / 2, y));
    SDL_FreeSurface(picture);
    return column;
  };
  for (const auto& [chest, clip] : {std::pair{"big", "burst"}, {"idle", "animOpen1"}, {"idle", "animOpen3"}}) {
    Object& shown = Object::Instantiate(Format("cells/{0}_chest", chest), &canvas);
    for (const Particles* sparks : shown.FindBelow<Particles>()) sparks->object.Hide();
    shown.FindBelow<Clips>().front()->Play(clip);
    for (int frame = 0; frame < 60; frame += 2, Frames(2)) {
      const std::vector<std::uint32_t> white = middleOver({1, 1, 1}), black = middleOver({0, 0, 0});
      int pieces = 0;
      for (std::size_t y = 1; y < white.size(); ++y) pieces += white[y] == black[y] && white[y - 1] != black[y - 1];
      EXPECT_EQ(pieces, 1) << chest << " " << clip << ", frame " << frame;
    }
    shown.Destroy();
  }
}

// How far apart two pictures are, from 0 to 255.
double Difference(const SDL_Surface& one, const SDL_Surface& other) {
  double sum = 0;
  for (int y = 0; y < one.h; ++y)
    for (int x = 0; x < one.w; ++x)
      for (int shift = 0; shift < 24; shift += 8)
        sum += std::abs(int(PixelAt(one, x, y) >> shift & 255) - int(PixelAt(other, x, y) >> shift & 255));
  return sum / (3. * one.w * one.h);
}

TEST_F(Pictures, OfAGraphicsCardAreTheSame) {
  constexpr int kWidth = 360, kHeight = 640;
  Screen view({.inWindow = false, .width = kWidth, .height = kHeight});
  const auto show = [](const char* sprite, Vec2 at, Vec2 size, float angle) {
    Image& image = Object::Create(sprite).Add<Image>();
    image.sprite = sprite, image.size = size;
    image.object.position = at, image.object.angle = angle;
  };
  show("land/hall", {}, {}, 0);
  show("ui/button?color=gold", {0, 2}, {500, 200}, 0);
  show("ui/button?color=gold", {0, -2}, {400, 120}, 30);
  Area& shade = Object::Create("shade").Add<Area>();
  shade.size = {300, 300}, shade.tint = {.2f, .1f, .3f, .5f};

  const auto drawAll = [](Paper& paper) {
    DrawList list;
    list.Collect();
    Pen pen(paper);
    for (const DrawItem& item : list.Items()) item.visual->Draw(pen, item.place);
  };
  const auto frame = [](Paper& paper, const Action& draw) {
    paper.Begin({0, 0, kWidth, kHeight}, {0, 0, 0});
    draw();
    paper.Finish();
    const auto picture = paper.Picture();
    return std::shared_ptr<SDL_Surface>(SDL_DuplicateSurface(picture.get()), SDL_FreeSurface);
  };
  const std::shared_ptr<SDL_Surface> surface(
      SDL_CreateRGBSurfaceWithFormat(0, kWidth, kHeight, 32, SDL_PIXELFORMAT_ARGB8888), SDL_FreeSurface);
  CardPaper card({SDL_CreateSoftwareRenderer(surface.get()), SDL_DestroyRenderer});
  SoftPaper soft(kWidth, kHeight);
  std::shared_ptr<SDL_Surface> first;
  for (Paper* paper : std::initializer_list<Paper*>{&card, &soft}) {
    ForgetSpriteTextures();  // each paper has its own
    const auto picture = frame(*paper, [&] { drawAll(*paper); });
    if (!first) first = picture;
    EXPECT_LT(Difference(*picture, *first), 1);

    const std::shared_ptr<Texture> shown = paper->PictureOf([&] { drawAll(*paper); });
    ASSERT_TRUE(shown);
    const Place corner{.at = {0, kHeight}, .scale = {1, 1}};
    const auto again = frame(*paper, [&] { paper->Copy(*shown, {corner, {}, {kWidth, kHeight}}, nullptr); });
    EXPECT_LT(Difference(*again, *picture), .1);
  }
  ForgetSpriteTextures();
}

// Corners around a lit button are one picture, turned over: a row that one of them left out would shine.
TEST_F(Pictures, TurnedOverStillReachTheirOuterEdge) {
  constexpr int kSide = 40, kPainted = 23;
  constexpr float kMeant = 23.9f;
  const std::shared_ptr<SDL_Surface> surface(
      SDL_CreateRGBSurfaceWithFormat(0, kSide, kSide, 32, SDL_PIXELFORMAT_ARGB8888), SDL_FreeSurface);
  CardPaper card({SDL_CreateSoftwareRenderer(surface.get()), SDL_DestroyRenderer});
  card.Begin({0, 0, kSide, kSide}, {0, 0, 0});
  const auto white = card.NewTexture(kPainted, kPainted, std::vector<std::uint32_t>(kPainted * kPainted, 0xffffffff));
  const Vec2 middle{kSide - kMeant / 2, kSide - kMeant / 2};
  card.Copy(*white, {Place{.at = middle, .scale = {-1, -1}}, {-kMeant / 2, -kMeant / 2}, {kMeant, kMeant}}, nullptr);
  card.Finish();
  EXPECT_EQ(PixelAt(*card.Picture(), kSide - 1, kSide - 1) & 0xffffff, 0xffffffu);
}

// A card draws many pictures from one sheet. Whoever takes the room of one that has gone must not show in its place.
TEST_F(Pictures, ThatShareASheetStayWhatTheyAre) {
  constexpr int kSide = 8, kWide = 40;
  constexpr std::uint32_t kColors[] = {0xFF0000FF, 0xFFFF0000, 0xFF00FF00};
  const std::shared_ptr<SDL_Surface> surface(
      SDL_CreateRGBSurfaceWithFormat(0, 3 * kWide, kWide, 32, SDL_PIXELFORMAT_ARGB8888), SDL_FreeSurface);
  CardPaper card({SDL_CreateSoftwareRenderer(surface.get()), SDL_DestroyRenderer});
  card.Begin({0, 0, 3 * kWide, kWide}, {0, 0, 0});
  float left = 0;
  for (const std::uint32_t color : kColors) {
    const auto goesAtOnce = card.NewTexture(kSide, kSide, std::vector<std::uint32_t>(kSide * kSide, color));
    card.Copy(*goesAtOnce, {Place{.at = {left, kWide}, .scale = {1, 1}}, {}, {kWide, kWide}}, nullptr);
    left += kWide;
  }
  card.Finish();
  for (const int y : {0, kWide / 2, kWide - 1})
    for (int x = 0; x < 3 * kWide; ++x) ASSERT_EQ(PixelAt(*surface, x, y), kColors[x / kWide]) << x << " " << y;
}

TEST(BoxRows, GiveEachBoxItsOwnRoomAndTakeItBack) {
  constexpr int kSide = 256;
  BoxRows rows(kSide, kSide);
  std::minstd_rand dice;
  std::vector<SDL_Rect> boxes;
  int refused = 0;
  for (int turn = 0; turn < 5000; ++turn) {
    const SDL_Point size{int(dice() % 60) + 1, int(dice() % 60) + 1};
    if (const auto corner = rows.Take(size.x, size.y)) {
      const SDL_Rect box{corner->x, corner->y, size.x, size.y}, sheet{0, 0, kSide, kSide};
      SDL_Rect inside;
      ASSERT_TRUE(SDL_IntersectRect(&box, &sheet, &inside) && SDL_RectEquals(&box, &inside));
      for (const SDL_Rect& other : boxes) ASSERT_FALSE(SDL_HasIntersection(&box, &other));
      boxes.push_back(box);
      continue;
    }
    ++refused;
    std::swap(boxes[dice() % boxes.size()], boxes.back());
    rows.GiveBack({boxes.back().x, boxes.back().y}, boxes.back().w);
    boxes.pop_back();
  }
  EXPECT_GT(refused, 0);
  for (const SDL_Rect& box : boxes) rows.GiveBack({box.x, box.y}, box.w);
  EXPECT_TRUE(rows.Take(kSide, kSide));
}

TEST_F(Pictures, FadeFromOneScreenToTheNext) {
  Screen screen({.inWindow = false, .width = 90, .height = 160});
  Area& ground = Object::Create("ground").Add<Area>();
  ground.size = {4000, 4000};
  const std::string file = std::filesystem::temp_directory_path() / "fade.png";
  const auto light = [&](int frames) {
    Frames(frames);
    screen.SavePicture(file);
    SDL_Surface* picture = IMG_Load(file.c_str());
    const int blue = int(PixelAt(*picture, 45, 80) & 255);
    SDL_FreeSurface(picture);
    return blue;
  };
  EXPECT_EQ(light(1), 255);
  FadeFromHere();
  ground.tint = {0, 0, 0};
  EXPECT_NEAR(light(0), 255 * 5 / 6, 3);
  EXPECT_NEAR(light(2), 255 * 3 / 6, 3);
  EXPECT_EQ(light(3), 0);

  Frames(60);  // without a window: no picture was asked for
  FadeFromHere();
  ground.tint = {1, 1, 1};
  EXPECT_EQ(light(0), 255);
}

// A slow phone needs a second to paint some screens. The tab that was tapped answers at once all the same.
TEST_F(Pictures, OfWhatWasThereStayUntilAllThatComesIsPainted) {
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
  SetSpriteCacheFolder("");
  Screen screen({.software = true});
  const auto addPart = [](const char* name, Vec2 at, Vec2 size) -> Area& {
    Object& part = Object::Create(name);
    part.position = at;
    part.Add<Button>();
    Area& area = part.Add<Area>();
    area.size = size;
    return area;
  };
  Area& before = addPart("before", {}, {4000, 4000});
  Image& next = Object::Create("next").Add<Image>();
  next.sprite = "land/lane?grass=gold";
  next.object.Add<Button>();
  next.object.Hide();
  Area& tab = addPart("tab", {0, 5}, {100, 100});

  const std::string file = std::filesystem::temp_directory_path() / "awaited.png";
  const Vec2 middle{360, 640}, onTab{360, 140};
  const auto colorAt = [&](Vec2 pixel) {
    screen.SavePicture(file);
    const std::shared_ptr<SDL_Surface> picture(IMG_Load(file.c_str()), SDL_FreeSurface);
    return PixelAt(*picture, int(pixel.x), int(pixel.y)) & 0xffffff;
  };
  EXPECT_EQ(colorAt(middle), 0xffffffu);

  FadeFromHere(&tab.object);
  before.object.Hide();
  next.object.Show();
  tab.tint = {0, 0, 0};
  Frames(1);
  EXPECT_EQ(colorAt(middle), 0xffffffu);
  EXPECT_EQ(colorAt(onTab), 0u);
  EXPECT_EQ(FindTouchable(middle), nullptr) << "it can't be seen yet";
  EXPECT_EQ(FindTappable("next").problem, "next is still being painted");
  EXPECT_EQ(FindTouchable(onTab), tab.object.Find<Touchable>());

  while (screen.IsAwaiting()) {
    std::this_thread::sleep_for(std::chrono::milliseconds(5));  // it is painted beside the game
    screen.Draw();
  }
  EXPECT_EQ(FindTouchable(middle), nullptr) << "it can hardly be seen";
  Frames(10);
  EXPECT_NE(colorAt(middle), 0xffffffu);
  EXPECT_EQ(FindTouchable(middle), next.object.Find<Touchable>());
  EXPECT_TRUE(FindTappable("next").shows);
}

TEST_F(Pictures, ThatAFrameAsksForArePaintedUntilTheNextOne) {
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
  SetSpriteCacheFolder("");
  Screen screen({.software = true});
  Image& next = Object::Create("next").Add<Image>();
  next.sprite = "land/lane?grass=wine";
  EXPECT_FALSE(screen.PaintAhead(&next.object, 0));
  while (screen.IsPainting()) {
    std::this_thread::sleep_for(std::chrono::milliseconds(5));  // it is painted beside the game
    screen.PaintOn(8);
  }
  EXPECT_NE(next.paintedIn, 0);
  EXPECT_FALSE(screen.PaintAhead(&next.object, 0));  // nobody asks any more
  Frames(1);
  EXPECT_FALSE(screen.IsPainting());
}

TEST_F(Pictures, OfAWindowThatComesInAdditionShowAtOnce) {
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
  SetSpriteCacheFolder("");
  Screen screen({.software = true});
  Object& behind = Object::Create("behind");
  behind.Add<Area>().size = {4000, 4000};
  behind.Get<Area>().tint = {0, 0, 0};
  behind.Add<Button>();
  screen.Draw();
  Object& window = Object::Create("window");
  window.Add<Canvas>().layer = CanvasLayer::OVERLAY;
  Object& panel = Object::Create("panel", &window);
  panel.Add<Area>().size = {4000, 4000};
  Image& picture = Object::Create("picture", &window).Add<Image>();
  picture.sprite = "land/lane?grass=heather";
  picture.object.position.y = -1000;
  panel.Add<Button>();

  const std::string file = std::filesystem::temp_directory_path() / "addition.png";
  const auto showsPanel = [&] {
    screen.SavePicture(file);
    const std::shared_ptr<SDL_Surface> shown(IMG_Load(file.c_str()), SDL_FreeSurface);
    return (PixelAt(*shown, 360, 10) & 0xffffff) == 0xffffffu;
  };
  bool hasWaited = false;
  while (!showsPanel()) {
    hasWaited = true;
    EXPECT_EQ(FindTouchable({360, 10}), nullptr) << "neither on it nor behind it";
    std::this_thread::sleep_for(std::chrono::milliseconds(5));  // the picture is painted beside the game
  }
  EXPECT_TRUE(hasWaited);
  EXPECT_NE(picture.paintedIn, 0);
  EXPECT_EQ(FindTouchable({360, 10}), panel.Find<Touchable>());
}

TEST_F(Pictures, OfFiguresAreThereWhenTheirSceneBegins) {
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
  SetSpriteCacheFolder("");
  Screen screen({.software = true});
  screen.Draw();
  LoadScene("Login");
  Frames(1);
  screen.Draw();
  EXPECT_NE(FindShown<Puppet>()->shownIn, 0);
}

// Each step speaks once it can be seen: the moment in which it hears no taps begins then. Until it does, nothing
// flashes.
TEST_F(Pictures, OfALessonAreThereWhenItSpeaks) {
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
  SetSpriteCacheFolder("");
  Screen screen({.software = true});
  SetFrameParts({.paintAhead = [&](const Object* shown, float most) { return screen.PaintAhead(shown, most); }});
  Object::Create("home").Add<Area>().size = {4000, 4000};
  Object& menu = Object::Create("menuCampaign");
  menu.Add<Canvas>();
  Object& button = Object::Create("btBattle", &menu);
  button.Add<Area>().size = {300, 100};
  button.Add<Button>();
  Object::Create("lessons").Add<TutorialController>();
  ASSERT_TRUE(TutorialController::Begin(TutorialType::WELCOME));
  const auto playUntilItSpeaks = [&](const Action& eachFrame) {
    do {
      std::this_thread::sleep_for(std::chrono::milliseconds(5));  // it is painted beside the game
      Frames(1);
      screen.Draw();
      eachFrame();
    } while (!FindShown<TutorialMessage>() || FindShown<TutorialMessage>()->canvasGroup->alpha == 0);
    const TutorialMessage& message = *FindShown<TutorialMessage>();
    for (int frame = 0; frame < 10 && message.panel->shownIn == 0; ++frame) {  // a busy machine may need some
      Frames(1);
      screen.Draw();
    }
    EXPECT_NE(message.panel->shownIn, 0) << message.textMessage->text;
  };
  playUntilItSpeaks([] {});

  const std::string file = std::filesystem::temp_directory_path() / "lesson.png";
  for (int step = 1; step < 3; ++step) {
    FindWidget("btnNext").object->Get<Button>().clicked();
    playUntilItSpeaks([&] {
      screen.SavePicture(file);
      const std::shared_ptr<SDL_Surface> shown(IMG_Load(file.c_str()), SDL_FreeSurface);
      EXPECT_LT(PixelAt(*shown, 10, 10) & 0xff, 0xc0u) << "step " << step;
    });
  }
}

TEST_F(Pictures, OfACoverDontWaitForAWindowOfTheSameManager) {
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
  SetSpriteCacheFolder("");
  Screen screen({.software = true});
  screen.Draw();
  Object& manager = Object::Create("manager");
  manager.Keep();
  manager.Add<Canvas>().layer = CanvasLayer::OVERLAY;
  Image& window = Object::Create("window", &manager).Add<Image>();
  window.sprite = "land/lane?grass=heather";
  Area& cover = Object::Create("cover", &manager).Add<Area>();
  cover.size = {4000, 4000}, cover.tint = {0, 0, 0, .5f};
  while (cover.shownIn == 0 && window.shownIn == 0) screen.Draw();
  EXPECT_EQ(window.shownIn, 0);
}

TEST_F(Pictures, ThatNobodySeesLeaveTheMemoryAndComeBack) {
  Screen screen({.inWindow = false});
  const std::string file = std::filesystem::temp_directory_path() / "seen.png";
  const std::pair<const char*, int> seconds[] = {{"land/hall", 20}, {"ui/button?color=gold", 180}};
  for (const auto& [name, untilForgotten] : seconds) {
    SCOPED_TRACE(name);
    const Sprite& sprite = FindSprite(name);
    Image& image = Object::Create("image").Add<Image>();
    image.sprite = name;
    const auto show = [&] {
      Frames(1);
      screen.SavePicture(file);
      return std::shared_ptr<SDL_Surface>(IMG_Load(file.c_str()), SDL_FreeSurface);
    };
    const auto before = show();
    image.object.Hide();
    Play(untilForgotten - 2);
    screen.Draw();
    EXPECT_TRUE(sprite.texture);
    Play(4);
    screen.Draw();
    EXPECT_FALSE(sprite.texture);
    image.object.Show();
    EXPECT_EQ(Difference(*before, *show()), 0);
    image.object.Destroy();
  }
}

class CountedVisual : public Visual {
public:
  int drawn = 0;
  void Draw(Pen&, const Place&) override { ++drawn; }
  Vec2 Size() const override { return {10, 10}; }
};

TEST_F(Pictures, WhatAGroundHidesTakesNoTime) {
  Screen screen({.inWindow = false, .width = 180, .height = 320});
  CountedVisual& behind = Object::Create("behind").Add<CountedVisual>();
  Image& ground = Object::Create("ground").Add<Image>();
  ground.sprite = "land/hall";
  CountedVisual& before = Object::Create("before").Add<CountedVisual>();
  screen.Draw();  // the first time shows whether anything shines through
  behind.drawn = before.drawn = 0;
  screen.Draw();
  EXPECT_EQ(behind.drawn, 0);
  EXPECT_EQ(before.drawn, 1);

  ground.tint.a = .9f;  // it fades in
  screen.Draw();
  EXPECT_EQ(behind.drawn, 1);
}

// A window springs up from nothing: all its texts painted at each size would make those frames the longest ones.
TEST_F(Pictures, OfTextsArePaintedAnewWhereTheyRest) {
  struct CountingPaper : SoftPaper {
    using SoftPaper::SoftPaper;
    int textures = 0;
    std::shared_ptr<Texture> NewTexture(int width, int height, std::span<const std::uint32_t> pixels) override {
      ++textures;
      return SoftPaper::NewTexture(width, height, pixels);
    }
  } paper(100, 100);
  Pen pen(paper);
  Text& text = Object::Create("text").Add<Text>();
  text.text = "Battle pass";
  const auto paintedAt = [&](std::initializer_list<float> scales) {
    const int before = paper.textures;
    for (const float scale : scales) text.Draw(pen, {.scale = {scale, scale}});
    return paper.textures - before;
  };
  EXPECT_EQ(paintedAt({1}), 1);
  EXPECT_EQ(paintedAt({.1f, .4f, .7f, .9f, 1.1f, 1, 1}), 0) << "it springs up";
  EXPECT_EQ(paintedAt({.8f, .5f, .5f, .5f}), 1) << "it rests at half its size, where the large letters would flicker";
  EXPECT_EQ(paintedAt({2}), 1) << "it would be blurred";
}

TEST_F(Pictures, AWideOneShowsWhatItsSceneHasForIt) {
  Screen tablet({.inWindow = false, .width = 768, .height = 1024});
  EXPECT_EQ(View::pixels, (Vec2{576, 1024}));
  EXPECT_EQ(View::side, 96);
  Image& ground = Object::Create("ground").Add<Image>();
  ground.sprite = "land/hall";
  const float inMenus = ground.Size().x;

  Object& lane = Object::Create("lane");
  lane.Add<WideScreen>();
  EXPECT_EQ(View::pixels, (Vec2{768, 1024}));
  EXPECT_EQ(View::Height(), 1280) << "it is as long everywhere";
  EXPECT_GE(ground.Size().x * View::PixelsInUnit(), 768);
  EXPECT_EQ(ground.Size().x, inMenus) << "another scene would have to paint it again";
}

// Else all would be painted anew a moment after a battle has begun, and again at home.
TEST_F(Pictures, AWideOneKeepsWhatIsPaintedFromSceneToScene) {
  for (const int height : {1024, 1180, 2160, 2360}) {
    Screen tablet({.inWindow = false, .width = height * 3 / 4, .height = height});
    Image& image = Object::Create("image").Add<Image>();
    image.sprite = "ui/button?color=gold";
    const auto textureIn = [&](bool isLarger) {
      Object& shape = Object::Create("shape");
      shape.Hide();
      shape.Add<WideScreen>().larger = isLarger;
      shape.Show();
      Frames(30);
      tablet.Draw();
      shape.Destroy();
      return FindSprite(image.sprite).texture;
    };
    EXPECT_EQ(textureIn(true), textureIn(false)) << height;
    image.object.Destroy();
  }
}

TEST_F(Pictures, AGroundReachesTheEdgesOfTheTallestPhone) {
  Image& ground = Object::Create("ground").Add<Image>();
  ground.sprite = "land/hall";
  Screen phone({.inWindow = false, .width = 172, .height = 441});
  EXPECT_GE(ground.Size().y, 720 * 441 / 172.f);
}
}  // namespace
