#include "engine/drawing/Painter.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/ComponentClass.h"
#include "engine/templates/Template.h"
#include "engine/templates/TemplateBuilder.h"
#include "engine/templates/TemplateEntry.h"

namespace engine {

namespace {

void CheckPart(const TemplateEntry::Part& part, const std::string& path, std::vector<std::string>& mistakes) {
    const ComponentClass* described = FindComponentClass(part.component);
    if (!described) {
        mistakes.push_back(MistakeAt(path, "there is no component '" + part.component + "'"));
        return;
    }
    for (const auto& [field, value] : part.fields) {
        if (described->HasField(field)) continue;
        mistakes.push_back(MistakeAt(path, part.component + " has no field '" + field + "'"));
    }
}

// An image shows a picture of the table, everything else an icon.
bool HasPicture(const Words& words) {
    return words.kind == Kind::Image ? ResolveAsset<Sprite>(words.icon) != nullptr : HasIcon(words.icon);
}

const TemplateEntry* Below(const TemplateEntry& entry, std::string_view name, bool deep) {
    for (const TemplateEntry& child : entry.children) {
        if (!child.IsBox() && child.name == name) return &child;
        const TemplateEntry* found = child.IsBox() || deep ? Below(child, name, deep) : nullptr;
        if (found) return found;
    }
    return nullptr;
}

// Whether SceneObject::FindPath will find something.
bool Leads(const TemplateEntry& entry, std::string_view path) {
    if (path.starts_with("//")) path.remove_prefix(1);
    const bool deep = path.starts_with('/');
    if (deep) path.remove_prefix(1);
    const size_t end = path.find('/');
    const TemplateEntry* found = Below(entry, path.substr(0, end), deep);
    return found && (end == path.npos || Leads(*found, path.substr(end + 1)));
}

void CheckStates(const TemplateEntry& entry, const std::string& path, std::vector<std::string>& mistakes) {
    for (const AnimatorState& state : entry.states) {
        for (const AnimatorAction& action : state.actions) {
            if (action.object.empty() || Leads(entry, action.object)) continue;
            mistakes.push_back(MistakeAt(path, state.name + " finds no '" + action.object + "'"));
        }
    }
}

void CheckEntry(const TemplateEntry& entry, const std::string& path, std::vector<std::string>& mistakes) {
    if (!entry.words.icon.empty() && !HasPicture(entry.words)) {
        const char* const kind = entry.words.kind == Kind::Image ? "picture" : "icon";
        mistakes.push_back(MistakeAt(path, Format("unknown {0} '{1}'", kind, entry.words.icon)));
    }
    if (!entry.words.rows.empty() && !FindTemplate(entry.words.rows)) {
        mistakes.push_back(MistakeAt(path, "there is no template '" + entry.words.rows + "'"));
    }
    for (const TemplateEntry::Part& part : entry.parts) CheckPart(part, path, mistakes);
    CheckStates(entry, path, mistakes);
    for (const TemplateEntry& child : entry.children) {
        CheckEntry(child, PathBelow(path, child.name), mistakes);
    }
}

}  // namespace

void CheckTemplate(const TemplateEntry& entry, std::vector<std::string>& mistakes) {
    CheckEntry(entry, "", mistakes);
}

}  // namespace engine
