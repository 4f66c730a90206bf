#pragma once

#include "engine/scene/Component.h"

#include <string>
#include <vector>

namespace engine {

class Camera;
class Painter;
struct Inking;

// What a camera that clears to the sky shows behind everything. It runs along x without end, and the ground
// reaches as far as the z of its object. Its children are its layers, from back to front.
class Landscape : public Component {
public:
    // For all of its drawings; `E` is the haze of the distance.
    std::string inks;

    Landscape();
    ~Landscape() override;

    // The active one; without one, a plain sky.
    static void PaintPresent(Painter& painter, const Camera& camera);
    // From now on x = 0 lies so many canvas units further along it.
    static void BeginAt(float way);
    static void Describe(ClassTable<Landscape>& table);

private:
    float mBegin = 0;
};

// One layer of a landscape. Where it lies tells the position of its object: z is its distance from the
// horizon on the ground, negative towards the camera; y lifts it by as many canvas units.
class Scenery : public Component {
public:
    virtual void Paint(Painter& painter, const Camera& camera, const Inking& inking, float begin) const = 0;

protected:
    // Its height on the canvas, when it lies `nearer` than its object.
    float Level(const Camera& camera, float nearer = 0) const;
};

// A colour across the whole picture. It fades from the line of its object to another one.
class SceneryFill : public Scenery {
public:
    std::string colors;        // the first and the last: "#F2D79A #2E5A6E"
    float rise = 0;            // the sky fades upwards, over so many canvas units
    float depth = 0;           // the ground fades towards the camera, over so many units of the world
    bool reachesEdge = false;  // the last colour goes on to the edge of the picture

    void Paint(Painter& painter, const Camera& camera, const Inking& inking, float begin) const override;
    static void Describe(ClassTable<SceneryFill>& table);
};

// Drawings side by side. They pass as fast as the ground that they stand on, or at a share of that.
class SceneryRow : public Scenery {
public:
    // What has no neighbour, as the moon or a tower on the horizon, is seen wherever the landscape begins.
    static constexpr float Alone = 9000;

    std::vector<std::string> drawings;  // chance chooses among them
    float every = 400;                  // canvas units from one to the next, or Alone
    float size = 1;
    float pace = 1;
    float haze = 0;
    // Unless both are 0, the drawings differ in size and stray from their places: along the row by this share
    // of their distance, and towards the camera by up to so many units.
    float stray = 0;
    float depth = 0;
    bool reachesEdge = false;  // they grow from the lower edge of the picture, however far down that is

    void Paint(Painter& painter, const Camera& camera, const Inking& inking, float begin) const override;
    static void Describe(ClassTable<SceneryRow>& table);
};

}  // namespace engine
