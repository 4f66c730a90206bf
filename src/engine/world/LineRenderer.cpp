#include "engine/world/LineRenderer.h"

#include "engine/ComponentClass.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Painter.h"
#include "engine/drawing/Shade.h"
#include "engine/world/Camera.h"

namespace engine {

void LineRenderer::Paint(Painter& painter, const Camera& camera) const {
    struct Edge {
        PaintVertex left, right;
        bool seen;
    };
    const Shade shade(painter, material.Get());
    std::vector<Edge> edges;
    for (size_t i = 0; i < points.size(); ++i) {
        const float t = points.size() > 1 ? static_cast<float>(i) / static_cast<float>(points.size() - 1) : 0;
        const Vector3 at = camera.ToScreen(points[i]);
        const Vector3 before = camera.ToScreen(points[i ? i - 1 : 0]);
        const Vector3 after = camera.ToScreen(points[std::min(i + 1, points.size() - 1)]);
        const Vector3 along = Normalized({after.x - before.x, after.y - before.y, 0});
        const float half = camera.PixelsPerUnit(at.z) * Lerp(startWidth, endWidth, t) / 2;
        const Color color = Lerp(startColor, endColor, t) * shade.tint;
        edges.push_back({{{at.x - along.y * half, at.y + along.x * half}, color},
                         {{at.x + along.y * half, at.y - along.x * half}, color},
                         at.z > 0});
    }
    std::vector<PaintVertex> triangles;
    for (size_t i = 1; i < edges.size(); ++i) {
        const Edge &a = edges[i - 1], &b = edges[i];
        if (!a.seen || !b.seen) continue;
        triangles.insert(triangles.end(), {a.left, a.right, b.left, b.left, a.right, b.right});
    }
    painter.Triangles(triangles);
}

void LineRenderer::Describe(ClassTable<LineRenderer>& table) {
    table.Field("Points", &LineRenderer::points)
        .Field("StartWidth", &LineRenderer::startWidth)
        .Field("EndWidth", &LineRenderer::endWidth)
        .Field("StartColor", &LineRenderer::startColor)
        .Field("EndColor", &LineRenderer::endColor)
        .Field("Material", &LineRenderer::material);
}

}  // namespace engine
