/*
 * Copies the settings of a pooled line into its drawing component at Init, steps that component
 * while shown, and undoes the borrowed lifetime at Release.
 */
#include "presentation/pools/CPoolerObjectLineRenderer.h"

void CPoolerObjectLineRenderer::Init() {
    CPoolerObject::Init();
    lineRenderer = Owner()->Get<CCustomLineRenderer>();
    if (!lineRenderer) return;
    lineRenderer->startTransform = startTransform;
    lineRenderer->endTransform = endTransform;
    lineRenderer->startPosition = startPosition;
    lineRenderer->endPosition = endPosition;
    lineRenderer->nodeList = nodeList;
    if (styleLine != CCustomLineRenderer::StyleLine::None) lineRenderer->SetStyleLine(styleLine);
    // Kept before the override: with 2 in the template and a time of 5, the line runs with 5 and
    // Release puts 2 back.
    mOwnLifetime = lineRenderer->timeCountdown;
    if (time != 0) lineRenderer->timeCountdown = time;
    lineRenderer->Init();
}

void CPoolerObjectLineRenderer::UpdatePoolerObject() {
    if (lineRenderer) lineRenderer->UpdateLineRenderer();
}

void CPoolerObjectLineRenderer::Release() {
    CPoolerObject::Release();
    nodeList = nullptr;
    if (!lineRenderer) return;
    lineRenderer->timeCountdown = mOwnLifetime;
    lineRenderer->Release();
}
