#pragma once

#include "presentation/effects/CCustomLineRenderer.h"
#include "presentation/pools/CPoolerObject.h"

// A pooled line. It hands its ends, path, style and lifetime to the component that draws it.
class CPoolerObjectLineRenderer : public CPoolerObject {
public:
    engine::Ref<engine::SceneObject> startTransform, endTransform;
    engine::Vector3 startPosition, endPosition;
    CCustomLineRenderer::Path nodeList;
    // None, and a time of 0, leave the component its own.
    CCustomLineRenderer::StyleLine styleLine = CCustomLineRenderer::StyleLine::None;
    float time = 0;

    void Init() override;
    void UpdatePoolerObject() override;
    void Release() override;

private:
    engine::Ref<CCustomLineRenderer> lineRenderer;
    float mOwnLifetime = 0;  // what its template says
};
