#pragma once

#include <string>
#include <string_view>

namespace engine {
class SceneObject;
}
class CCharacterData;
class ZCharacter;

// The figures that stand on the stages of the menus.
namespace MenuModels {

// Of the template that shows a model there: "h2".
std::string PathOf(std::string_view model);
// At once, unlike a hero's. None without a definition, or without its template.
engine::SceneObject* BuildPet(const CCharacterData* definition);
// Puts a hero there, in place of whoever stood there.
void Stand(engine::SceneObject& feet, const ZCharacter& hero);

}  // namespace MenuModels
