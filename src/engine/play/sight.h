// The screen as a player sees it: whether a widget shows, where a finger can tap it, and all that shows in words.
// Widgets are named as in widget_path.h; a scene's name stands for the whole scene.
#pragma once
#include <string>
#include <vector>

#include "engine/draw/draw_list.h"
#include "engine/play/protocol.h"

struct Sight {
  Object* object = nullptr;  // the topmost of that name that shows; null when none does, and for a scene
  bool shows = false;
  std::string problem;  // why not: "btNext is hidden"
  Vec2 pixel;           // its middle, or the place where it can be tapped
};

Sight FindWidget(const std::string& widget);
Sight FindTappable(const std::string& widget);
std::vector<PlayChoice> FindChoices();  // all that would answer a finger now

struct PlaceInUse {
  PixelBox box;
  float line;  // its text's height in canvas units; 0 for a button
  const Object* object;
};
// By texts and buttons, but for those on `without` and behind what covers the whole screen.
std::vector<PlaceInUse> FindInUse(const Object& without);

PixelBox VisibleBox(const DrawList& list, const DrawItem& item);    // what fingers can reach of it
std::string WhyUnseen(const DrawList& list, const DrawItem& item);  // "faded out"; empty when it can be seen

std::vector<std::string> TextsOf(const Object& object);  // all that show on it, in order, without tags
std::string DescribeScreen();                            // a tree of names, texts and places
std::string DescribeWidget(const Object& object);
