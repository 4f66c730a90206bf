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

void CheckEntry(const TemplateEntry& entry, const std::string& path, std::vector<std::string>& mistakes) {
    if (!entry.words.icon.empty() && !HasPicture(entry.words)) {
        const char* const kind = entry.words.kind == Kind::Image ? "picture" : "icon";
        mistakes.push_back(MistakeAt(path, Format("unknown {0} '{1}'", kind, entry.words.icon)));
    }
    if (!entry.words.rows.empty() && !FindTemplate(entry.words.rows)) {
        mistakes.push_back(MistakeAt(path, "there is no template '" + entry.words.rows + "'"));
    }
    for (const TemplateEntry::Part& part : entry.parts) CheckPart(part, path, mistakes);
    for (const TemplateEntry& child : entry.children) {
        CheckEntry(child, PathBelow(path, child.name), mistakes);
    }
}

}  // namespace

void CheckTemplate(const TemplateEntry& entry, std::vector<std::string>& mistakes) {
    CheckEntry(entry, "", mistakes);
}

}  // namespace engine
