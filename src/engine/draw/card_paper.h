// A paper on which a graphics card draws.
#pragma once
#include "engine/draw/paper.h"

struct SDL_Renderer;

class CardPaper : public Paper {
public:
  explicit CardPaper(std::shared_ptr<SDL_Renderer> renderer) : renderer(std::move(renderer)) {}

  SDL_Point Size() override;
  void Begin(const SDL_Rect& column, Color behind) override;
  void Finish() override;
  std::shared_ptr<SDL_Surface> Picture() override;
  std::shared_ptr<Texture> Shown(const std::function<void()>& draw) override;
  std::shared_ptr<Texture> NewTexture(int width, int height, std::span<const std::uint32_t> pixels) override;
  void SetWindow(const SDL_Rect* window) override;
  void Copy(const Texture& texture, const PlacedBox& box, const SDL_Rect* part) override;
  void Fill(const SDL_FRect& box, Color color) override;
  void Fill(const RibbonMesh& mesh, const Texture* texture) override;

private:
  std::shared_ptr<SDL_Renderer> renderer;

  std::shared_ptr<SDL_Texture> Own(SDL_Texture* texture) const;
};
