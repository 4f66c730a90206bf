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
    Strokes(const Strokes&) = delete;
    ~Strokes();

    bool PaintsTiles() const { return mPaintsTiles; }
    // The next frame is painted whole.
    void Forget() { mLastTiles.clear(); }

    void Begin(int width, int height);
    void Add(SDL_Texture* texture, const Stroke& stroke);
    // Triples of corners.
    void Add(std::span<const SDL_Vertex> corners, const SDL_Rect& clip);
    // What is added between these two fades as one picture: nothing shows through its parts.
    void BeginFading(float opacity);
    void EndFading();
    // Paints all there is so far, for who needs the pixels. Such a frame is painted whole.
    void Flush();
    void End();

private:
    enum class Kind { Image, Triangles, FadingBegins, FadingEnds };
    struct Layer {
        Kind kind;
        SDL_Texture* texture = nullptr;
        Stroke stroke{};
        SDL_Rect seen{};  // the part of the screen that it changes
        size_t firstCorner = 0, corners = 0;
        float opacity = 1;  // of all since the fading began
    };
    struct Fading {
        size_t begin;  // of mLayers
        float opacity;
        bool isBegun = false;  // some of it is painted
    };

    void SetUsualPen();
    void ForgetAside();
    void Add(Layer layer, uint64_t number);
    void Note(const SDL_Rect& place, uint64_t number);
    void Fade(Layer& layer, float opacity);
    std::vector<SDL_Rect> ChangedPlaces() const;
    void Paint(const SDL_Rect& place);
    void LayImage(const Layer& layer) const;
    void BeginPicture(const SDL_Rect& place);
    void EndPicture(const SDL_Rect& place, float opacity);

    SDL_Renderer* mRenderer;
    bool mPaintsTiles = false;
    SDL_Rect mScreen{};
    bool mIsWhole = false;  // this frame
    bool mIsBegun = false;  // some of it is painted
    std::vector<Layer> mLayers;
    std::vector<SDL_Vertex> mCorners;
    std::vector<Fading> mFading;  // one within the other
    // For each that is being painted: what the renderer painted on before, and a screen of its own.
    std::vector<SDL_Texture*> mBelow, mAside;
    // For each tile a number for all that lies on it.
    int mColumns = 0;
    std::vector<uint64_t> mTiles, mLastTiles;
};

}  // namespace engine
