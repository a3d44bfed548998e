// The running program: its window, its store, its sounds, and frame after frame until the player leaves.
#pragma once
#include <cstdint>
#include <string>

struct AppOptions {
  std::string firstScene;
  std::string icon;                // the window's, a sprite
  int width = 720, height = 1280;  // of the window at first
  bool fitsDisplay = true;         // smaller where the display has no room for that; not with --size
  bool software = false;           // draw without the graphics card
  std::string lastScene;           // the program ends after its first picture: to measure how long a start takes
  std::string saveFolder;          // of the player's progress; empty: the usual one
  std::string server;              // that several players share; empty: the game has one inside
  int control = -1;                // a socket from which a playthrough steers the game, without a window
};

// Understands --size 720x1280, --software, --until SCENE, --save FOLDER, --server ADDRESS and --control SOCKET; throws
// for what it doesn't know.
void ReadArguments(int count, char** arguments, AppOptions& options);

// A scene to begin with instead of the title: a playthrough sets it. The game's first scenes bring along what others
// count on, and then go there.
inline std::string shortcutScene;

int RunApp(const AppOptions& options);  // the program's exit status
void RunAppFrame();                     // a frame with all that goes on beside it: requests, sounds
void QuitApp();                         // after this frame
