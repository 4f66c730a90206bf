/*
 * Multiplies a material's colours into one tint and, for a grey shader, keeps a grey grading
 * pushed on the painter until destruction, so the painter must outlive it.
 */
#include "engine/drawing/Shade.h"

#include "engine/Text.h"
#include "engine/drawing/Grading.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Painter.h"

namespace engine {

Shade::Shade(Painter& painter, const Material* material) : mPainter(painter) {
    if (!material) return;
    const std::string shader = ToLower(material->Shader());
    const bool isGrayShader = shader.find("gray") != shader.npos || shader.find("grey") != shader.npos;
    mGray = isGrayShader && material->Float("_Control") < 0.5f;
    for (const char* name : {"_Color", "_TintColor"}) {
        const Color color = material->GetColor(name);
        // A colour of four zeros is skipped, as multiplying by it would blank the tint.
        if (color != Color{0, 0, 0, 0}) tint = tint * color;
    }
    if (mGray) painter.PushGrading(Grading::Gray());
}

Shade::~Shade() {
    if (mGray) mPainter.PopGrading();
}

}  // namespace engine
