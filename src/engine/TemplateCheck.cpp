/*
 * Compares a tree of template entries with the known component classes and pictures, and collects
 * the mistakes as lines of text instead of stopping at the first. CheckTemplate starts at the root
 * with an empty path; CheckEntry goes down through the children, lengthening the path, and has
 * CheckPart look at each component.
 */
#include "engine/ComponentClass.h"
#include "engine/Painter.h"
#include "engine/TemplateBuilder.h"
#include "engine/TemplateEntry.h"

namespace engine {

namespace {

void CheckPart(const TemplateEntry::Part& part, const std::string& where, std::vector<std::string>& mistakes) {
    const ComponentClass* described = FindComponentClass(part.component);
    // Without a class there are no fields to compare with, so one mistake stands for the whole
    // part.
    if (!described) {
        mistakes.push_back(where + "there is no component '" + part.component + "'");
        return;
    }
    for (const auto& [field, value] : part.fields) {
        if (described->HasField(field)) continue;
        mistakes.push_back(where + part.component + " has no field '" + field + "'");
    }
}

void CheckEntry(const TemplateEntry& entry, const std::string& path, std::vector<std::string>& mistakes) {
    const std::string where = path.empty() ? "" : path + ": ";
    if (!entry.words.icon.empty() && !HasPicture(entry.words)) {
        mistakes.push_back(where + "unknown icon '" + entry.words.icon + "'");
    }
    for (const TemplateEntry::Part& part : entry.parts) CheckPart(part, where, mistakes);
    for (const TemplateEntry& child : entry.children) {
        // The root's name is left out: its child "A" with a child "B" reports as "A/B: ".
        CheckEntry(child, path.empty() ? child.name : path + "/" + child.name, mistakes);
    }
}

}  // namespace

void CheckTemplate(const TemplateEntry& entry, std::vector<std::string>& mistakes) {
    CheckEntry(entry, "", mistakes);
}

}  // namespace engine
