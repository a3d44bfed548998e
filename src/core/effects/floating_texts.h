// Numbers and words that rise from the units of a battle and fade. One object draws them all; a text that comes again
// is not painted again.
#pragma once
#include <memory>
#include <optional>

#include "engine/animation/clip.h"
#include "engine/base/recent.h"
#include "engine/draw/pen.h"
#include "engine/draw/visual.h"

struct FloatingText {
  std::string_view style;      // of content/styles.json
  std::string_view sprite;     // before the text; none if empty
  bool isBig = false;          // as critical hits are
  std::optional<Color> color;  // instead of the style's
  bool isAbove = false;        // drawn over the others
  bool stacks = false;         // earlier ones of the same unit make room for it
  bool yields = false;         // isn't shown where it would cover another one: neither could be read
  float scale = 1;
  float coveredLeft = 0;  // canvas units at the screen's side where something lies over the texts
};

class FloatingTexts : public Visual {
public:
  float size = 34, bigSize = 44;
  std::string clip = "float";  // of content/clips/screen.json
  float strays = 14;           // canvas units to both sides, so that numbers of one moment can be told apart
  FIELDS_OF(Visual, size, bigSize, clip, strays)
  FloatingTexts() { catchesTaps = false; }

  void Show(Vec2 world, std::string_view text, const FloatingText& look);
  void Clear() { shown.clear(); }

  struct Seen {
    std::string text;
    Vec2 at;  // canvas units from the world's middle
  };
  std::vector<Seen> Shown() const;  // for tests

  void OnCreate() override { motion = &ClipSet("screen").at(clip); }
  void OnFrame() override;
  void Draw(Pen& pen, const Place& place) override;
  Vec2 Size() const override { return {}; }

private:
  struct Line {
    std::string text;
    TextLook look;
    float width = 0;  // canvas units
    PaintedText picture;
    std::shared_ptr<Texture> texture;
  };
  struct Rising {
    std::shared_ptr<Line> line;
    Vec2 from;  // canvas units from the world's middle
    double born;
    bool isAbove;
    float lift = 0, lifted = 0;  // by later ones: how far in the end, and so far

    float Y() const { return from.y + lift; }
    float HalfHeight() const { return line->look.size * .45f; }
  };
  std::shared_ptr<Line> FindLine(std::string_view text, const FloatingText& look);
  static float InSight(float x, float width, const FloatingText& look);
  void MakeRoomFor(const Rising& fresh);
  bool MeetsAnother(const Rising& fresh) const;  // while both can be read
  Motion MotionOf(const Rising& text) const;
  void Draw(const Rising& rising, Pen& pen, const Place& ground) const;

  const Clip* motion = nullptr;
  std::vector<Rising> shown;
  RecentCache<std::string, std::shared_ptr<Line>> lines{400};  // by text and look; each weighs 1
  std::string key;                                             // keeps its memory from one text to the next
};
