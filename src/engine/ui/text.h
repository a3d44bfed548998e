// A text in one of the styles of content/styles.json. Tags: text_painter.h.
#pragma once
#include "engine/draw/drawn_texts.h"
#include "engine/draw/pen.h"
#include "engine/draw/visual.h"

class Text : public Visual {
public:
  Text() { catchesTaps = false; }
  std::string text;
  std::string style = "label";
  float size = 0;              // 0: the style's own
  std::optional<Color> color;  // instead of the style's
  TextAlign align = TextAlign::CENTER;
  float wrap = 0;        // breaks lines at this width
  float most = 0;        // shrinks a text that is wider
  bool isPlain = false;  // shows tags as they stand: for names and chat
  Vec2 sight;            // see TextLook
  FIELDS_OF(Visual, text, style, size, color, align, wrap, most, AS(isPlain, "plain"))

  // Layouts are written in one language. The game may see to the others here.
  static inline void (*onBuilt)(Text& label) = nullptr;
  void OnBuilt() override {
    if (onBuilt) onBuilt(*this);
  }

  void Draw(Pen& pen, const Place& place) override;
  Vec2 Size() const override;
  Vec2 Middle() const override;
  TextLook Look() const;

private:
  mutable LookedText measured;
  mutable Vec2 measuredSize;
  std::shared_ptr<DrawnText> drawn;
  float lastDensity = 0;
};
