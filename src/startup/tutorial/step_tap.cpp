// Points at something to tap, and lets fingers reach nothing else. It goes on when that has been tapped, or when the
// game says that what it asks for was done. What it waits for in vain ends the lesson: nobody gets stuck.
//   { "name": "step", "use": "cells/lesson_tap", "TutorialStepTap": { "target": "footer/tabHeroes" },
//     "parts": { "textMessage": { "Text": { "text": "..." } } } }
// What raises a hero, a turret or, without either, the castle is asked for until that has reached a level, or one more
// than it has. The text may name it: {0}.
//   "TutorialStepTap": { "target": "ui_hero_info/btLevelUp", "raises": { "hero": "DALTON", "toLevel": 6 } }
#include <cmath>

#include "core/audio_tag.h"
#include "core/localize_manager.h"
#include "core/ui/clear_height.h"
#include "data/records/user_castle_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_turret_data.h"
#include "data/user_data.h"
#include "engine/draw/view.h"
#include "engine/play/sight.h"
#include "engine/play/widget_path.h"
#include "engine/ui/costs.h"
#include "engine/ui/widget_sound.h"
#include "startup/tutorial/tutorial.h"
#include "startup/tutorial/tutorial_controller.h"

namespace {
constexpr float kPatience = 4;    // real seconds without the target
constexpr float kComes = .5f;     // real seconds: what the step before has brought shows by then
constexpr float kReads = 1;       // real seconds: a finger that comes sooner goes on with what it did
constexpr float kRest = 10;       // real seconds after which he may have forgotten where to go
constexpr float kFingertip = 44;  // canvas units from the hand's middle
constexpr float kHandHeight = 96;
constexpr Vec2 kHalfMessage{360, 115};  // it is as wide as the screen
// Sides of the target.
constexpr Vec2 kFromBelow{0, -1}, kFromAbove{0, 1}, kFromRight{1, 0}, kFromLeft{-1, 0};
constexpr float kHat = 40;  // stands out above it
constexpr float kSpeaker = 1.6f, kLowSpeaker = 1.2f;
constexpr float kUsualDarkness = 0.6f;

struct Growth {
  HeroID hero{};
  TurretID turret{};
  int toLevel = 0;
  FIELDS(hero, turret, toLevel)

  int Level() const {
    if (const UserHero* raised = User().heroes.Find(hero)) return raised->level;
    if (const UserTurret* raised = User().turrets.Find(turret)) return raised->level;
    return User().castle.level;
  }
};

class TutorialStepTap : public TutorialStep {
public:
  std::string target;   // as playthroughs name it
  std::string instead;  // another button for the same, which may be tapped as well
  std::string with;     // what belongs to the target, although its own picture doesn't reach so far
  std::string unless;   // where this shows, the player has done it already
  std::string needs;    // where this doesn't show, there is nothing to do
  std::string about;    // what the text talks of: it hides nothing between that and the target
  // A button by which he may go away from here. The lesson waits at the last step that invited him.
  std::string leaves;
  float textAt = 0;  // where the text stands on a usual screen, from its middle; 0: where it hides least
  // The hand takes the target there, again and again, and nothing is shaded. From the middle of a usual screen; on
  // others as far below the upper edge, where enemies come from.
  std::optional<Vec2> dragsTo;
  float darkness = 1;  // of the shades around the target: less where his eyes shall go there, too
  // Only the hand shows, for as long as he likes to do something else first. Meanwhile it is out of his way.
  bool invites = false;
  bool isQuiet = false;     // what it shows explains itself: only who taps elsewhere needs the text
  bool isAnywhere = false;  // a tap beside the target does it too: nothing else could be meant
  std::optional<Growth> raises;
  FIELDS_OF(TutorialStep, target, instead, with, unless, needs, about, leaves, textAt, dragsTo, darkness, invites,
            isQuiet, isAnywhere, raises, pointer, AS(shades, "shade"), AS(corners, "corner"), focus, hand)

  void Init(Tutorial& tutorial) override {
    TutorialStep::Init(tutorial);
    text = message->textMessage->text;
    if (raises) goal = std::max(raises->toLevel, raises->Level() + 1);
  }
  bool IsAsking() const override { return pointer->Shown() || isDoneInstead; }
  bool PointsInto(const Object& group) const override {
    return std::ranges::any_of(WidgetPath(target).FindAll(),
                               [&](const Object* widget) { return IsWithin(*widget, group); });
  }
  bool Invites() const override { return invites; }
  bool LeavesFree() const override { return invites || !pointer->Shown(); }
  float Dark() const override {
    const bool isShaded = pointer->Shown() && !invites;
    return isShaded ? Opacity() * shades.front()->tint.a / kUsualDarkness : 0;
  }
  bool IsEnough() override {    // who can't pay for more isn't held up
    if (invites) return false;  // what he does meanwhile is no answer
    if (!raises || raises->Level() >= goal || std::exchange(level, raises->Level()) == raises->Level()) return true;
    Insist(false);  // he has found the button, and shall see what grows
    return false;
  }
  void OnEnable() override {
    TutorialStep::OnEnable();
    found = {};  // what was heard of its taps has ended with the last time that this was shown
    seen = missing = lacking = dragged = 0;
    inVain = 0;
    if (raises) level = raises->Level();
    Insist(false);
    if (invites) {
      for (const Ref<Area>& shade : shades) shade->object.Hide();
      for (const Ref<Image>& corner : corners) corner->object.Hide();
      message->object.Hide();
      rested = kRest;
      FingerPressed().Connect(*this, [this](const Finger&) {
        if (pointer->Shown()) rested = 0;
      });
    } else {
      FingerPressed().Connect(*this, [this](const Finger& finger) { AnswerWhoTaps(finger); });
      BackPressed().Connect(*this, [this] {
        if (!IsSeen()) return;
        if (Object* way = WayOut()) return Leave(*way, {});
        ShowOnceMore();
      });
    }
    Look();
  }
  void OnFrame() override { Look(); }
  void OnDisable() override {
    TutorialStep::OnDisable();
    Expect(false);
  }

protected:
  void SetMessage() override {
    if (raises) message->SetMessage(Localize(text, goal));
  }

private:
  Ref<Object> pointer;              // all that shows
  std::vector<Ref<Area>> shades;    // above, below, left and right of the target
  std::vector<Ref<Image>> corners;  // of the target: from the upper left one, clockwise
  Ref<Image> focus;
  Ref<Object> hand;
  Ref<Object> found;
  std::string text;
  int goal = 0, level = 0;         // of what it raises: where that shall come, and where it was when last asked
  std::optional<Box> arrangedFor;  // where the target was when text and hand took their places
  float clearest = 0;              // height of the text that hides least
  Vec2 handSide;                   // of the target
  float rested = 0;                // real seconds since he touched something, where it only invites him
  int inVain = 0;                  // fingers on the target
  float seen = 0;                  // real seconds since its text stands there
  float missing = 0;               // real seconds without the target
  float lacking = 0;               // ... without what it needs
  float dragged = 0;               // real seconds since the hand set out
  bool isDoneInstead = false;      // perhaps: a video lies over the target, and he may skip it

  void Look() {
    seen = IsSeen() ? seen + Time::realFrame : 0;
    const Sight sight = FindTappable(target);
    if (IsDone(sight.object)) return GoOn();
    lacking = needs.empty() || FindWidget(needs).shows ? 0 : lacking + Time::realFrame;
    if (lacking > kComes) return GoOn();
    missing = sight.object || invites ? 0 : missing + Time::realFrame;
    if (missing > kPatience) return TutorialController::GiveUp();
    const bool canTap = sight.object && sight.problem.empty();  // else something lies above it, which goes first
    if (canTap && !pointer->Shown()) {
      isDoneInstead = false;
      if (Opacity() == 1) Appear();  // else all of the step still comes
    }
    pointer->SetShown(canTap);
    if (!canTap) return;
    if (found != sight.object) Take(*sight.object);
    Expect(true);
    PointAt(*found);
    if (dragsTo) ShowDrag();
    if (!invites) return;
    rested += Time::realFrame;
    hand->SetShown(rested >= kRest);
  }

  bool IsSeen() const {  // else he was tapping on
    return pointer->Shown() && (!message->object.Shown() || message->canvasGroup->alpha == 1);
  }

  // Elsewhere nothing happens, so it shows once more where to.
  void AnswerWhoTaps(const Finger& finger) {
    const Touchable* answers = FindTouchable(finger.pixel);  // beside the target the settings, which stay open to him
    if (!IsSeen()) return;
    if (IsOver(focus->object, finger.pixel)) {
      if (dragsTo || !(raises || answers == TouchableOn(found.Get()))) CountInVain();
      return;
    }
    if (answers) return;
    if (!instead.empty())
      for (Object* other : WidgetPath(instead).FindAll())
        if (other->Shown() && IsOver(*other, finger.pixel)) {
          isDoneInstead = true;
          return Tap(other->Get<Button>(), finger);
        }
    if (Object* way = WayOut(); way && IsOver(*way, finger.pixel)) return Leave(*way, finger);
    if (isAnywhere) return Tap(found->Get<Button>(), finger);
    if (seen <= kReads) return;
    const bool isOnHand = !dragsTo && IsOver(*hand, finger.pixel);  // it looks as if it could be tapped
    isOnHand ? Tap(*TouchableOn(found.Get()), finger) : ShowOnceMore();
  }

  // All that a finger on it would do: what sells a step at each press counts by them.
  static void Tap(Touchable& widget, const Finger& finger) {
    widget.OnPress(finger);
    widget.OnRelease(finger);
    widget.OnTap(finger);
  }

  // What is shown should have answered long ago: nobody gets stuck here. Growing takes several fingers, and so does
  // finding out that taps don't aim, wherever they go: who goes on with them fights without that.
  void CountInVain() {
    constexpr int kMost = 4, kMostTapsToAim = 8;
    if (++inVain > (dragsTo ? kMostTapsToAim : kMost)) TutorialController::GiveUp();
  }

  Object* WayOut() const {
    const Sight way = leaves.empty() ? Sight{} : FindWidget(leaves);
    return way.shows ? way.object : nullptr;
  }
  void Leave(Object& way, const Finger& finger) {
    Tap(way.Get<Touchable>(), finger);
    InviteAgain();
  }

  void ShowOnceMore() {
    focus->object.Get<Clips>().Play("bump");
    PlayWidgetSound(AudioTag::SFX_ERROR);
    Insist(true);
    if (dragsTo) CountInVain();
  }

  // From then on the message says so, and no other button looks as if it could be tapped: he may look up late.
  void Insist(bool isSo) {
    const float dark = dragsTo ? 0 : kUsualDarkness * (isSo ? 1 : darkness);
    for (const Ref<Area>& shade : shades) shade->tint.a = dark;
    for (const Ref<Image>& corner : corners) corner->tint.a = dark;
    message->object.SetShown(isSo || !isQuiet);
    message->ShowHint(isSo);
  }

  void ShowDrag() {
    constexpr float kRest = .5f, kWay = 1;  // real seconds: at each end, and between them
    dragged = std::fmod(dragged + Time::realFrame, kRest + kWay + kRest);
    const float part = std::clamp((dragged - kRest) / kWay, 0.f, 1.f);
    const Vec2 from = focus->object.position, to = *dragsTo + Vec2{0, (View::Height() - View::kUsualHeight) / 2};
    hand->angle = 0;
    hand->position = from + (to - from) * part - Vec2{0, kFingertip};
  }

  bool IsDone(const Object* widget) const {
    if (!unless.empty() && FindWidget(unless).shows) return true;
    const Toggle* toggle = widget ? widget->Find<Toggle>() : nullptr;
    const Button* button = widget ? widget->Find<Button>() : nullptr;
    return (toggle && toggle->IsOn()) || (button && !button->Interactable());
  }

  void Take(Object& widget) {
    found = widget;
    arrangedFor.reset();
    if (Button* button = widget.Find<Button>()) button->clicked.Connect(*this, [] { TutorialController::Next(); });
  }

  // What it asks for also hears who has been tapping on, whatever it costs.
  void Expect(bool isSo) {
    if (!found) return;
    for (Costs* costs : found->FindBelow<Costs>()) costs->Enable(!isSo);
  }

  static Vec2 OnPixels(Vec2 place) {
    const float pixels = View::PixelsInUnit();
    return {std::round(place.x * pixels) / pixels, std::round(place.y * pixels) / pixels};
  }

  Box PlaceOf(const Object& widget) const {
    const Box box = BoxOf(widget).Moved(widget.position);
    return {object.ToLocal(widget.Parent()->ToWorld(box.low)), object.ToLocal(widget.Parent()->ToWorld(box.high))};
  }

  void PointAt(const Object& widget) {
    constexpr float kMargin = 4, kFar = 2000;  // canvas units; far is beyond every screen
    Box box = PlaceOf(widget);
    if (!with.empty())
      for (const Object* part : WidgetPath(with).FindAll()) box = box.With(PlaceOf(*part));
    for (const Image* dot : widget.FindBelow<Image>())  // the shades would cut it
      if (dot->sprite.starts_with("ui/dot") && dot->object.Shown()) box = box.With(PlaceOf(dot->object));
    const Vec2 low = OnPixels(box.low - Vec2{kMargin, kMargin}), high = OnPixels(box.high + Vec2{kMargin, kMargin});
    const Vec2 middle = (low + high) * .5f, size = high - low, far = OnPixels({kFar, kFar});
    const Box outside[] = {{{-far.x, high.y}, far},
                           {far * -1, {far.x, low.y}},
                           {{-far.x, low.y}, {low.x, high.y}},
                           {{high.x, low.y}, {far.x, high.y}}};
    const float hair = 0.02f / View::PixelsInUnit();  // what ends a hair before a pixel would leave it bright
    for (std::size_t i = 0; i < shades.size(); ++i) {
      shades[i]->object.position = outside[i].Middle() + Vec2{hair, -hair};
      shades[i]->size = outside[i].Size() + Vec2{hair, hair};
    }
    for (std::size_t i = 0; i < corners.size(); ++i) {
      const Vec2 way{i == 0 || i == 3 ? -1.f : 1.f, i < 2 ? 1.f : -1.f};
      corners[i]->object.scale = {-way.x, way.y};
      corners[i]->object.position = middle + way * (size - corners[i]->Size()) * .5f;
    }
    focus->object.position = middle;
    focus->size = size;
    const Box spot{low, high};
    if (!arrangedFor || HasMoved(spot)) Arrange(spot);
    // The finger touches its rim, so that what stands on it can be read.
    hand->angle = handSide.x != 0 ? 90 * handSide.x : handSide.y > 0 ? 180 : 0;
    hand->position = middle + handSide * ((handSide.x != 0 ? size.x : size.y) / 2 + kFingertip);
    message->object.position.y = textAt != 0 ? textAt * View::Height() / View::kUsualHeight : clearest;
  }

  Box WithHand(const Box& spot) const {
    const float below = handSide.y < 0 ? kHandHeight : 0, above = handSide.y > 0 ? kHandHeight : 0;
    return {spot.low - Vec2{0, below}, spot.high + Vec2{0, above}};
  }
  // It may still be opening, and moves when the screen changes its height, as a browser's does.
  bool HasMoved(const Box& spot) const {
    constexpr float kMoves = 12;  // more than a pulse
    const Vec2 low = spot.low - arrangedFor->low, high = spot.high - arrangedFor->high;
    return std::max({std::abs(low.x), std::abs(low.y), std::abs(high.x), std::abs(high.y)}) > kMoves;
  }

  // Where it would stand on that side.
  bool HidesButton(const Box& spot, Vec2 side) const {
    const float pixels = View::PixelsInUnit();
    const Vec2 at = (spot.Middle() + side * (spot.Size() * .5f + Vec2{kFingertip, kFingertip})) * pixels;
    const Vec2 pixel = View::pixels * .5f + Vec2{at.x, -at.y};
    return std::ranges::any_of(FindInUse(object.Root()), [&](const PlaceInUse& use) {
      return use.line == 0 && pixel.x > use.box.low.x && pixel.x < use.box.high.x && pixel.y > use.box.low.y &&
             pixel.y < use.box.high.y;
    });
  }

  // The hand comes from below, where it hides no title, unless the screen ends there. Where that leaves no room for the
  // text, it comes from the side.
  void Arrange(const Box& spot) {
    arrangedFor = spot;
    const Vec2 aside = spot.Middle().x > 0 ? kFromLeft : kFromRight;
    Vec2 usual = spot.low.y - kHandHeight < -View::Height() / 2 ? kFromAbove : kFromBelow;
    if (usual == kFromAbove && HidesButton(spot, usual) && !HidesButton(spot, aside)) usual = aside;
    handSide = usual;
    if (textAt != 0 || invites) return;
    FindPlace(spot, usual, aside);
    // Close below the target the speaker stands no higher than his words.
    const float gap = spot.low.y - clearest - kHalfMessage.y;
    const float height = gap >= 0 && gap < kHat ? kLowSpeaker : kSpeaker;
    message->object.Part("look").scale = {height, height};
  }

  // On a low screen it may have to stand between the two.
  void FindPlace(const Box& spot, Vec2 usual, Vec2 aside) {
    const Box subject = WhatItIsAbout().value_or(spot), told = spot.With(subject);
    for (const Vec2 side : {usual, aside}) {
      handSide = side;
      if (const std::optional<float> clear = FindClearest(WithHand(told))) {
        clearest = *clear;
        return;
      }
    }
    handSide = usual;
    const std::optional<float> between = FindClearest(WithHand(spot), subject);
    clearest = between ? *between : FindClearest(WithHand(spot)).value_or(0);
  }

  std::optional<Box> WhatItIsAbout() const {
    std::optional<Box> all;
    if (about.empty()) return all;
    for (const Object* widget : WidgetPath(about).FindAll())
      if (widget->Shown()) all = all ? all->With(PlaceOf(*widget)) : PlaceOf(*widget);
    return all;
  }

  std::optional<float> FindClearest(const Box& kept, const Box& spared = {}) const {
    constexpr float kAir = 35;
    return FindClearHeight(object.Root(), {.half = kHalfMessage,
                                           .fromEdge = kHalfMessage.y + message->HintGrowth() / 2,
                                           .keepLow = kept.low.y,
                                           .keepHigh = kept.high.y,
                                           .spareLow = spared.low.y,
                                           .spareHigh = spared.high.y,
                                           .overhang = kHat,
                                           .air = kAir});
  }
};
COMPONENT(TutorialStepTap)
}  // namespace
