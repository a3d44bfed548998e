#include "engine/draw/screen.h"
#include "engine/objects/frame.h"

int main() {
  Screen screen({.inWindow = false});
  LoadScene("Home");
  RunFrame();
  screen.SavePicture("/tmp/home.png");
}
