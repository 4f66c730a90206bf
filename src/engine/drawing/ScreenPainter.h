#pragma once

#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Grading.h"
#include "engine/drawing/Painter.h"

#include <array>
#include <chrono>
#include <functional>
#include <future>
#include <limits>
#include <map>
#include <string>
#include <unordered_map>
#include <vector>

struct SDL_Rect;
struct SDL_Renderer;
struct SDL_Texture;

namespace engine {

class Strokes;
struct Stroke;

// The canvas of a window or picture: 2048 × 1152 units at 16:9, and wider or higher in other proportions.
Vector2 CanvasSize(int pixelWidth, int pixelHeight);

// The painter. Every shape, line of text and picture becomes an image of exactly its size on the screen,
// which is kept and copied from then on.
class ScreenPainter : public Painter {
public:
    explicit ScreenPainter(SDL_Renderer* renderer);
    ScreenPainter(const ScreenPainter&) = delete;
    ~ScreenPainter() override;

    // How long a frame may draw new images, in seconds. After that it stretches those of another size, where
    // there are any, so that a growing popup stays smooth, and leaves out new pictures; big scenes are drawn
    // by another thread. Later frames make up for it. Without a limit all are there, and sharp.
    void SetPatience(double seconds) { mPatience = seconds; }
    static constexpr double UsualPatience = 0.001;
    // Before and after the drawing of each frame. Without a graphics card, only what differs from the last
    // frame is painted; that one must still be there, unless it was forgotten.
    void Begin();
    void End();
    void ForgetFrame();
    // Whether the last frame left no picture out.
    bool IsWhole() const { return mIsWhole; }

    void Box(const Rect& whole, const BoxStyle& style) override;
    void Text(Vector2 place, std::string_view text, const TextStyle& style) override;
    void Icon(Vector2 center, std::string_view name, float size, Color color, bool shadow) override;
    void Picture(const Rect& place, const Sprite& sprite, Color tint) override;
    void Stamp(Vector2 place, float size, std::string_view key,
               const std::function<Bitmap(float scale)>& draw) override;
    void Shape(std::span<const Vector2> outline, Color top, Color bottom) override;
    void Triangles(std::span<const PaintVertex> vertices) override;
    void PushClip(const Rect& place) override;
    void PopClip() override;
    void PushOpacity(float opacity) override;
    void PopOpacity() override;
    void PushTurn(Vector2 center, float degrees, Vector2 scale) override;
    void PopTurn() override;
    void PushGrading(const Grading& grading) override;
    void PopGrading() override { mGradings.pop_back(); }
    void Tremble(const Rect& place, float strength, float phase) override;

private:
    // From canvas units to pixels, y up: stretched, turned, then moved.
    struct Placing {
        Vector2 scale;
        float degrees = 0;
        Vector2 origin;

        Vector2 Turned(Vector2 units) const;
        Vector2 Inverse(Vector2 pixel) const;
        Vector2 operator()(Vector2 point) const { return origin + Turned(point); }
    };
    // A rectangle in whole pixels, y down.
    struct PixelRect {
        int x = 0, y = 0, width = 0, height = 0;
    };
    // Two images of the same thing differ in this.
    struct DrawnFor {
        float scale = 1;
        int width = 0, height = 0;  // where it has to fit exactly
        int canWait = 0;            // for a later frame
    };
    struct Image {
        SDL_Texture* texture = nullptr;
        int width = 0, height = 0, left = 0, top = 0;
        uint32_t number = 0;  // no other image has it
        int lastFrame = 0;
        bool opaque = false;
        float scale = 0;  // that it was drawn for

        size_t Pixels() const { return static_cast<size_t>(width) * height; }
    };

    // Columns in the middle of a long box, which repeats itself every four.
    static constexpr int Repeated = 128;

    float Scale() const;
    bool IsUpright() const { return mPlacings.back().degrees == 0 && mPlacings.back().scale.x > 0; }
    // What reaches far beyond the screen is cut somewhere outside of it.
    Rect Bounded(const Rect& place) const;
    PixelRect Pixels(const Rect& place) const;
    bool IsVisible(const Rect& place, float around) const;
    SDL_Rect Clip() const;
    Color Shown(Color color) const;
    void Grade(Bitmap& bitmap) const;
    // The image of these values, drawn when it is asked for first. What differs by nothing but its scale can
    // stand in for it.
    template <class... Values>
    const Image& Keep(const std::function<Bitmap()>& draw, DrawnFor size, const Values&... values);
    // The same, once the values stand in mKey.
    const Image& KeepByKey(const std::function<Bitmap()>& draw, DrawnFor size);
    // Empty while another thread is at it, which mIsComing tells.
    Bitmap DrawPicture(const Sprite& sprite, int width, int height);
    Image Upload(const Bitmap& bitmap);
    // Those for which that is true; `images` is a map of them.
    void Forget(auto& images, const auto& isStale);
    // Copies an image with so many columns more: its middle comes again and again.
    void CopyLengthened(const Image& image, Vector2 place, int columns);
    // Copies an image, its place beginning at a point of the canvas.
    void Copy(const Image& image, Vector2 place, float scale, Color tint = {}, Vector2 squeezed = {1, 1});
    // The same, the stroke telling where.
    void Lay(const Image& image, Stroke stroke, Color tint = {});
    // The image stretched and turned. Only a graphics card does that as quickly as it copies, so these are
    // kept for a while; at angles between which nothing moves by more than a pixel.
    const Image& Warp(const Image& image, Vector2 at, Vector2 stretch, float degrees);

    SDL_Renderer* mRenderer;
    std::unique_ptr<Strokes> mStrokes;
    int mWidth = 0;
    int mHeight = 0;
    std::vector<Placing> mPlacings;
    std::vector<PixelRect> mClips;
    std::vector<float> mOpacities;
    // Each that was ever used, the plain one first; and the numbers of those in use.
    std::vector<Grading> mKnownGradings{Grading()};
    std::vector<size_t> mGradings{0};

    std::unordered_map<std::string, Image> mImages;
    std::unordered_map<std::string, Image*> mLatest;  // by their values without the scale
    std::map<std::array<int, 8>, Image> mWarped;      // by number, width, height, angle and part
    uint32_t mImagesMade = 0;
    std::string mKey;
    struct DrawnAside {
        std::function<Bitmap()> draw;
        std::future<Bitmap> bitmap;  // none before a second frame asks for it
        int lastFrame = 0;           // that asked for it
        bool IsUnderWay() const {
            return bitmap.valid() && bitmap.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
        }
    };
    std::map<std::array<int64_t, 3>, DrawnAside> mDrawnAside;  // by sprite, width and height
    bool mIsComing = false;
    double mPatience = std::numeric_limits<double>::infinity();
    double mSpent = 0;
    size_t mKeptPixels = 0;
    size_t mNextClearing = 0;  // when so many are kept
    int mFrame = 0;
    bool mIsWhole = true;
};

}  // namespace engine
