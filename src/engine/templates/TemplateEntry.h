#pragma once

#include "engine/Json.h"
#include "engine/scene/Animator.h"
#include "engine/templates/Words.h"

#include <boost/json/value.hpp>

namespace engine {

// One object of a template, or one layout box, as its author wrote it.
struct TemplateEntry {
    struct Part {
        std::string component;
        std::vector<std::pair<std::string, Json>> fields;
    };

    std::string name;
    Words words;
    std::vector<AnimatorState> states;
    std::vector<Part> parts;
    std::vector<TemplateEntry> children;
    std::string tag;
    int layer = 0;
    Vector3 position;
    Vector3 angles;
    Vector3 scale = Vector3::One();

    // Exists only for the looks: the scene tree skips it.
    bool IsBox() const { return name.starts_with('('); }
    // Among its children, and among those of its boxes, as code would see them.
    TemplateEntry* Child(std::string_view childName);
    // Another entry written on top of this one.
    void Add(const TemplateEntry& more);
};

// A mistake begins with the path of its entry: "Board/Title: unknown word 'titel'". That of the root is "".
std::string PathBelow(std::string_view path, std::string_view name);
std::string MistakeAt(std::string_view path, std::string_view what);

// Adds the layout boxes for icons and captions, and the content objects of lists.
void AddInnerEntries(TemplateEntry& entry);

// The file of a template, or of a scene. Tells every mistake with the object and the key.
TemplateEntry ReadTemplateEntry(std::string_view file, std::vector<std::string>& mistakes);
// An animator's state in one line: "0.3 then Idle when State=3 at 0.1 OnStep left show Menu".
AnimatorState ReadAnimatorState(std::string_view name, std::string_view line,
                                std::vector<std::string>& mistakes);

}  // namespace engine
