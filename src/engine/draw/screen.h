// The picture of each frame: in a window, or in memory when there is none. On a screen that is wider than the usual
// phone (a tablet, a small phone between the bars of its browser) the game stands in the middle, so that everything has
// room in height, and its land goes on at both sides: see wide_screen.h. A desktop's sides stay dark.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/draw/new_pictures.h"
#include "engine/draw/paper.h"

struct SDL_Window;

struct ScreenOptions {
  bool inWindow = true;  // false: nothing is drawn until a picture is asked for
  int width = 720, height = 1280;
  bool software = false;    // draw without the graphics card
  std::optional<int> land;  // pixels of it at each side, whatever the shape: none on sheets of pictures
  std::string icon;         // a sprite, for the window
};

class Screen {
public:
  explicit Screen(ScreenOptions options);  // without a window system it says so and goes on in memory
  ~Screen();
  Screen(const Screen&) = delete;

  bool HasWindow() const { return window; }
  void Draw();
  bool PaintAhead(const Object* shown, float milliseconds);  // see frame.h; null: all that shows
  void SavePicture(const std::string& file);                 // PNG of what shows now
  void FollowSize();                                         // the window's, and what the scene takes of it

  // See screen_change.h.
  void FadeFromHere(const Object* goesOn);
  bool IsAwaiting() const { return before && !before->complete; }
  bool IsChanging() const { return window && before; }
  bool IsAwaited(const DrawItem& item) const { return IsChanging() && !before->GoesOn(item); }
  bool IsComing(const DrawItem& item) const { return !pictures->MayShow(item); }

  // Between two frames there is time to paint what is awaited, or what the last one wanted to be painted ahead.
  bool IsPainting() const;
  void PaintOn(float milliseconds);

private:
  SDL_Window* window = nullptr;
  std::unique_ptr<Paper> paper;
  SDL_Rect column{};    // of the paper: what the game uses
  double resized = -1;  // when that was, on the real clock
  struct Look {         // what is painted for this size
    float density = 0;  // of the sprites: pixels in a canvas unit
    bool isWide = false;
    bool operator==(const Look&) const = default;
  } look;
  bool areMixed = false;  // grounds: some may have been painted for the other shape
  DrawList list;
  std::string scene;                 // that was drawn last
  const std::optional<int> ownLand;  // instead of what the shape gives
  std::unique_ptr<NewPictures> pictures;
  double drawn = -1;  // on the real clock: the last picture
  struct Before {     // what showed before a change. It stays until all that comes is painted, then it fades out
    std::shared_ptr<Texture> picture;
    float across = 0;                // View::across then
    Ref<Object> goesOn;              // over it, as a row of tabs does
    double since = 0;                // on the real clock
    std::optional<double> complete;  // since then all is painted that comes
    bool GoesOn(const DrawItem& item) const;
  };
  std::optional<Before> before;
  Ref<Object> ahead;       // what was last to be painted ahead; none: all that shows
  double unfinished = -1;  // on the real clock: when some of it wasn't there yet

  void DrawItems(std::span<const DrawItem> items, const std::function<bool(const DrawItem&)>& isMeant);
  void PaintWhatComes();
  float ShareOfBefore() const;
  void DrawBefore(float alpha);

  void OpenWindow(const ScreenOptions& options);
};
