#pragma once

namespace engine {
class SceneObject;
class Sprite;
}  // namespace engine

// What all cells of heroes show alike.
namespace HeroMarks {

engine::Sprite* QualityFrame(int quality);
// What lies behind the name of a hero who stands on a stage.
engine::Sprite* QualityBar(int quality);
// Shows the first `count` children of a row of stars, which may be none.
void ShowStars(const engine::SceneObject* stars, int count);

}  // namespace HeroMarks
