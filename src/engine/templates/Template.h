#pragma once

#include "engine/assets/Asset.h"
#include "engine/scene/Bound.h"
#include "engine/scene/SceneObject.h"

#include <string_view>

namespace engine {

// The description of an object with all below it, as content/README.md shows it.
class TemplateAsset : public Asset {
public:
    static constexpr AssetKind Kind = AssetKind::Template;
    using Asset::Asset;
    ~TemplateAsset() override;

    // Builds it whole before the first created step runs. The object is named as the template, with "(Clone)"
    // behind it.
    virtual SceneObject* Build(SceneObject* parent = nullptr) const = 0;
    // For scenes, whose entries are objects without a parent.
    virtual void BuildScene() const = 0;
    // Everything that is wrong with it, a line each: the object, then what and why.
    virtual std::vector<std::string> Mistakes() const = 0;
};

// The loader for AssetKind::Template. A template with mistakes is logged and still built, as far as it makes
// sense.
std::unique_ptr<Asset> LoadTemplate(const std::string& name, std::string content, std::string& why);
// By its path, or by its bare name as templates write it; none when there is none.
TemplateAsset* FindTemplate(std::string_view name);
// Reads all templates and scenes of a store and tells every mistake, with its file.
std::vector<std::string> CheckTemplates(AssetStore& store = AssetStore::BuiltIn());

// The template of that path, built; none when it is missing.
SceneObject* Build(std::string_view path, SceneObject* parent = nullptr);

// The game's own classes for what the words of a template ask for. It gets every interface object with the
// components that the template names; a button that has none after that gets the engine's.
struct Words;
using Outfitter = void (*)(SceneObject& object, const Words& words);
void SetOutfitter(Outfitter outfitter);

namespace internal {
void ReportMissing(const SceneObject* root, std::string_view path, std::string_view kind);
void ReportMissing(std::string line);
std::string_view KindName(const std::type_info& type);
}  // namespace internal

// A widget that a template may lack: `mTime = May<Label>(root, "Time/Text")`. "" is the root itself.
template <class T = SceneObject>
Bound<T> May(SceneObject* root, std::string_view path) {
    SceneObject* found = root && !path.empty() ? root->FindPath(path) : root;
    if constexpr (std::is_same_v<T, SceneObject>) {
        return found;
    } else {
        return found ? found->Get<T>() : nullptr;
    }
}

// One that it must have. When nothing fits, template, path and wanted kind are logged as an error, and using
// the answer does nothing.
template <class T = SceneObject>
Bound<T> Need(SceneObject* root, std::string_view path) {
    const Bound<T> wanted = May<T>(root, path);
    if (!wanted) internal::ReportMissing(root, path, internal::KindName(typeid(T)));
    return wanted;
}

// What Need and the fields of templates have missed since the last call, a line each.
std::vector<std::string> TakeMissing();

}  // namespace engine
