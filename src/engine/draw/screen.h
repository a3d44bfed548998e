// The picture of each frame: in a window, or in memory when there is none. On a screen that is wider than the usual
// phone (a tablet, a small phone between the bars of its browser) the game stands in the middle, so that everything has
// room in height, and its land goes on at both sides: see wide_screen.h. A desktop's sides stay dark.
#pragma once
#include <memory>
#include <optional>
#include <string>

#include "engine/draw/draw_list.h"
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
  bool PaintAhead(const Object& shown, float milliseconds);  // see frame.h
  void SavePicture(const std::string& file);                 // PNG of what shows now
  void FadeFromHere();                                       // see screen_change.h
  void FollowSize();                                         // the window's, and what the scene takes of it

private:
  SDL_Window* window = nullptr;
  std::unique_ptr<Paper> paper;
  SDL_Rect column{};    // of the paper: what the game uses
  double resized = -1;  // when that was, on the real clock
  DrawList list;
  std::string scene;                 // that was drawn last
  const std::optional<int> ownLand;  // instead of what the shape gives
  std::shared_ptr<Texture> before;   // what showed before a change, while it fades
  double changed = -1, drawn = -1;   // on the real clock

  void DrawAll();
  void DrawBefore();

  void OpenWindow(const ScreenOptions& options);
};
