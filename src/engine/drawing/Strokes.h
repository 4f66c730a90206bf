#pragma once

#include <SDL_render.h>

#include <cstdint>
#include <span>
#include <vector>

namespace engine {

// Lays one image on the screen. It has no gaps, so that two that look alike have the same bytes.
struct Stroke {
    uint32_t image;  // its number; no other ever has it
    SDL_Rect from;
    SDL_FRect to;
    SDL_Rect clip;
    SDL_Color color;  // which it is multiplied by
    SDL_FPoint center{};
    float degrees = 0;  // clockwise, about the center
    SDL_RendererFlip flip = SDL_FLIP_NONE;
    SDL_BlendMode blend = SDL_BLENDMODE_BLEND;
};

// What a frame lays on the screen, from back to front. Without a graphics card nothing takes as long as that,
// and most of a screen stands still. So it then paints only those tiles on which something else lies than in
// the last frame.
class Strokes {
public:
    explicit Strokes(SDL_Renderer* renderer);

    bool PaintsTiles() const { return mPaintsTiles; }
    // The next frame is painted whole.
    void Forget() { mLastTiles.clear(); }

    void Begin(int width, int height);
    void Add(SDL_Texture* texture, const Stroke& stroke);
    // Triples of corners.
    void Add(std::span<const SDL_Vertex> corners, const SDL_Rect& clip);
    // Paints all there is so far, for who needs the pixels. Such a frame is painted whole.
    void Flush();
    void End();

private:
    struct Layer {
        SDL_Texture* texture = nullptr;  // none for triangles
        Stroke stroke{};
        SDL_Rect seen{};  // the part of the screen that it changes
        size_t firstCorner = 0, corners = 0;
    };

    void Note(const Layer& layer, std::string_view bytes);
    std::vector<SDL_Rect> ChangedPlaces() const;
    void Paint(const SDL_Rect& place);
    void Lay(const Layer& layer) const;

    SDL_Renderer* mRenderer;
    bool mPaintsTiles = false;
    SDL_Rect mScreen{};
    bool mIsWhole = false;  // this frame
    bool mIsBegun = false;  // some of it is painted
    std::vector<Layer> mLayers;
    std::vector<SDL_Vertex> mCorners;
    // For each tile a number for all that lies on it.
    int mColumns = 0;
    std::vector<uint64_t> mTiles, mLastTiles;
};

}  // namespace engine
