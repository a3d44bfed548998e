// A paper in memory, for devices without a graphics card.
#pragma once
#include "engine/draw/paper.h"
#include "engine/draw/soft_frame.h"

struct SDL_Window;

class SoftPaper : public Paper {
public:
  SoftPaper(int width, int height);
  explicit SoftPaper(SDL_Window* window);  // shows there what is drawn
  ~SoftPaper() override;
  SoftPaper(const SoftPaper&) = delete;

  SDL_Point Size() override;
  void Begin(const SDL_Rect& column, Color behind) override;
  void Finish() override;
  std::shared_ptr<SDL_Surface> Picture() override;
  std::shared_ptr<Texture> PictureOf(const std::function<void()>& draw) override;
  bool MayFade() const override;
  std::shared_ptr<Texture> NewTexture(int width, int height, std::span<const std::uint32_t> pixels) override;
  void SetWindow(const SDL_Rect* window) override;
  void Copy(const Texture& texture, const PlacedBox& box, const SDL_Rect* part) override;
  void Fill(const SDL_FRect& box, Color color) override;
  void Fill(const RibbonMesh& mesh, const Texture* texture) override;

private:
  SDL_Window* const window = nullptr;
  std::shared_ptr<SDL_Surface> memory;  // in a window only when that has pixels of another kind
  SDL_Surface* surface = nullptr;       // what is painted: the window's own, or the memory
  SoftFrame frame;
  SDL_Rect column{};
  Color sides;  // of the window, beside the column
  SoftBox cut{};

  void FollowWindow();
  void ShowInWindow(std::vector<SDL_Rect> changed);
};
