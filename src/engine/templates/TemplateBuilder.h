#pragma once

#include <string>
#include <vector>

namespace engine {

class SceneObject;
struct TemplateEntry;
struct Words;

// Makes objects of entries whose templates are all resolved.
SceneObject* BuildTemplate(const TemplateEntry& entry, std::string name, SceneObject* parent);
// Every child of the entry becomes an object without a parent.
void BuildSceneEntries(const TemplateEntry& scene);
// What only shows when the other templates and the components are known.
void CheckTemplate(const TemplateEntry& entry, std::vector<std::string>& mistakes);

// Gives an interface object the widgets that its words ask for.
void DressObject(SceneObject& object, const Words& words);
// What comes after the components that its template names, which may be buttons of their own.
void OutfitObject(SceneObject& object, const Words& words);

}  // namespace engine
