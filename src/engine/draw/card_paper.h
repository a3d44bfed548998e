// A paper on which a graphics card draws.
#pragma once
#include <SDL_render.h>

#include <optional>

#include "engine/draw/paper.h"

class CardPaper : public Paper {
public:
  explicit CardPaper(std::shared_ptr<SDL_Renderer> card);

  SDL_Point Size() override;
  void Begin(const SDL_Rect& column, Color behind) override;
  void Finish() override;
  std::shared_ptr<SDL_Surface> Picture() override;
  std::shared_ptr<Texture> PictureOf(const std::function<void()>& draw) override;
  std::shared_ptr<Texture> NewTexture(int width, int height, std::span<const std::uint32_t> pixels) override;
  bool HasManySheets() const override;
  void SetWindow(const SDL_Rect* window) override;
  void Copy(const Texture& texture, const PlacedBox& box, const SDL_Rect* part) override;
  void Fill(const SDL_FRect& box, Color color) override;
  void Fill(const RibbonMesh& mesh, const Texture* texture) override;

private:
  struct Sheet;   // many small pictures on one texture
  struct Batch {  // what the card draws in one go
    std::shared_ptr<SDL_Texture> texture;
    bool hidesAll = false;
    std::optional<SDL_Rect> window;
    std::size_t corners = 0, triangles = 0;  // where its own begin
  };
  std::shared_ptr<SDL_Renderer> renderer;
  int sheetHeight;
  SDL_Rect column{};
  std::vector<std::shared_ptr<Sheet>> sheets;
  std::shared_ptr<Texture> white;
  // They wait for the end of the frame: the card would stop to draw whenever a new picture joins a sheet in use.
  std::vector<Batch> batches;
  std::vector<SDL_Vertex> corners;
  std::vector<int> triangles;  // three corners each, counted from the batch's first
  std::optional<SDL_Rect> window;

  Vec2 PixelShare(const Texture& texture) const;
  std::shared_ptr<SDL_Texture> Own(SDL_Texture* texture) const;
  std::shared_ptr<SDL_Texture> NewOne(int width, int height) const;
  std::shared_ptr<Texture> NewOnSheet(int width, int height, std::span<const std::uint32_t> pixels);
  const Texture& White();
  int BeginShape(const std::shared_ptr<SDL_Texture>& texture, bool hidesAll);  // the number of its first corner
  void AddBox(int first);
  void DrawAll();
};
