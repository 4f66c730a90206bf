/*
 * Looks up a template by its path and builds it under a parent, handing on null when there is no
 * template.
 */
#include "presentation/BuildPrefab.h"

#include "data/CDlcUtility.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"

engine::SceneObject* BuildPrefab(std::string_view path, engine::SceneObject* parent) {
    const engine::TemplateAsset* prefab = CDlcUtility::GetPrefab(path);
    return prefab ? prefab->Build(parent) : nullptr;
}

engine::SceneObject* BuildNamedPrefab(std::string_view folder, std::string_view name,
                                      engine::SceneObject* parent) {
    // The two parts are joined as they are, so the folder has to bring its closing slash.
    engine::SceneObject* object = BuildPrefab(std::string(folder).append(name), parent);
    if (object) object->SetName(std::string(name));
    return object;
}
