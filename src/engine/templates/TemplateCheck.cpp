#include "engine/drawing/Painter.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/ComponentClass.h"
#include "engine/templates/Template.h"
#include "engine/templates/TemplateBuilder.h"
#include "engine/templates/TemplateEntry.h"

namespace engine {

namespace {

void CheckPart(const TemplateEntry::Part& part, const std::string& where,
               std::vector<std::string>& mistakes) {
    const ComponentClass* described = FindComponentClass(part.component);
    if (!described) {
        mistakes.push_back(where + "there is no component '" + part.component + "'");
        return;
    }
    for (const auto& [field, value] : part.fields) {
        if (described->HasField(field)) continue;
        mistakes.push_back(where + part.component + " has no field '" + field + "'");
    }
}

// An image shows a picture of the table, everything else an icon.
bool HasPicture(const Words& words) {
    return words.kind == Kind::Image ? ResolveAsset<Sprite>(words.icon) != nullptr : HasIcon(words.icon);
}

void CheckEntry(const TemplateEntry& entry, const std::string& path, std::vector<std::string>& mistakes) {
    const std::string where = path.empty() ? "" : path + ": ";
    if (!entry.words.icon.empty() && !HasPicture(entry.words)) {
        mistakes.push_back(where +
                           (entry.words.kind == Kind::Image ? "unknown picture '" : "unknown icon '") +
                           entry.words.icon + "'");
    }
    if (!entry.words.rows.empty() && !FindTemplate(entry.words.rows)) {
        mistakes.push_back(where + "there is no template '" + entry.words.rows + "'");
    }
    for (const TemplateEntry::Part& part : entry.parts) CheckPart(part, where, mistakes);
    for (const TemplateEntry& child : entry.children) {
        CheckEntry(child, path.empty() ? child.name : path + "/" + child.name, mistakes);
    }
}

}  // namespace

void CheckTemplate(const TemplateEntry& entry, std::vector<std::string>& mistakes) {
    CheckEntry(entry, "", mistakes);
}

}  // namespace engine
