#include "engine/templates/Template.h"

#include "engine/Log.h"
#include "engine/templates/TemplateBuilder.h"
#include "engine/templates/TemplateEntry.h"

#include <boost/core/demangle.hpp>

namespace engine {

namespace {

std::vector<std::string>& MissingParts() {
    static std::vector<std::string> missing;
    return missing;
}

std::string_view LastPiece(std::string_view path) { return path.substr(path.rfind('/') + 1); }

class ParsedTemplate final : public TemplateAsset {
public:
    ParsedTemplate(std::string name, std::string_view content)
        : TemplateAsset(std::move(name), Kind), mEntry(ReadTemplateEntry(content, mMistakes)) {}

    SceneObject* Build(SceneObject* parent) const override {
        return BuildTemplate(Finished(), Name() + "(Clone)", parent);
    }
    void BuildScene() const override { BuildSceneEntries(Finished()); }

    std::vector<std::string> Mistakes() const override {
        std::vector<std::string> all = mMistakes;
        CheckTemplate(Whole(), all);
        all.insert(all.end(), mUnresolved.begin(), mUnresolved.end());
        return all;
    }

    const std::vector<std::string>& ReadMistakes() const { return mMistakes; }

private:
    // With the other templates that it consists of. They are looked for when it is first needed, because
    // templates are also read beside the game.
    const TemplateEntry& Whole() const {
        if (mResolved == Resolved::No) {
            mResolved = Resolved::Now;
            Resolve(mEntry, "");
            mResolved = Resolved::Yes;
        }
        return mEntry;
    }

    const TemplateEntry& Finished() const {
        if (!mFinished) {
            mFinished = std::make_unique<TemplateEntry>(Whole());
            AddInnerEntries(*mFinished);
        }
        return *mFinished;
    }

    void Resolve(TemplateEntry& entry, const std::string& path) const {
        for (TemplateEntry& child : entry.children) {
            Resolve(child, PathBelow(path, child.name));
        }
        if (entry.words.base.empty()) return;
        const std::string name = std::exchange(entry.words.base, "");
        const auto* base = dynamic_cast<const ParsedTemplate*>(FindTemplate(name));
        if (!base || base->mResolved == Resolved::Now) {
            const char* const fault = base ? "consists of itself: '{0}'" : "there is no template '{0}'";
            mUnresolved.push_back(MistakeAt(path, Format(fault, name)));
            return;
        }
        TemplateEntry whole = base->Whole();
        whole.name = entry.name;
        whole.Add(entry);
        entry = std::move(whole);
    }

    enum class Resolved { No, Now, Yes };

    std::vector<std::string> mMistakes;
    mutable std::vector<std::string> mUnresolved;
    mutable TemplateEntry mEntry;
    mutable std::unique_ptr<TemplateEntry> mFinished;
    mutable Resolved mResolved = Resolved::No;
};

}  // namespace

TemplateAsset::~TemplateAsset() = default;

std::unique_ptr<Asset> LoadTemplate(const std::string& name, std::string content, std::string&) {
    auto made = std::make_unique<ParsedTemplate>(name, content);
    for (const std::string& mistake : made->ReadMistakes()) LogError(name + ": " + mistake);
    return made;
}

TemplateAsset* FindTemplate(std::string_view name) {
    if (auto* byPath = ResolveAsset<TemplateAsset>(name)) return byPath;
    std::string found;
    const std::string file = std::string(name) + ".json";
    for (const std::string& path : AssetStore::BuiltIn().Paths()) {
        if (!path.ends_with(file) || LastPiece(path) != file) continue;
        const std::string_view whole = std::string_view(path).substr(0, path.rfind('.'));
        if (!found.empty()) {
            LogError(Format("'{0}' may be {1} or {2}: write its path", name, found, whole));
            return nullptr;
        }
        found = whole;
    }
    return found.empty() ? nullptr : ResolveAsset<TemplateAsset>(found);
}

SceneObject* Build(std::string_view path, SceneObject* parent) {
    const auto* found = ResolveAsset<TemplateAsset>(path);
    if (!found) LogError("there is no template " + std::string(path));
    return found ? found->Build(parent) : nullptr;
}

std::vector<std::string> CheckTemplates(AssetStore& store) {
    std::vector<std::string> mistakes;
    for (const std::string& path : store.Paths()) {
        const bool isInTemplateFolder = path.starts_with("Prefabs/") || path.starts_with("Scenes/");
        if (!isInTemplateFolder || !path.ends_with(".json")) continue;
        const auto* loaded = store.Load<TemplateAsset>(std::string_view(path).substr(0, path.rfind('.')));
        if (!loaded) {
            mistakes.push_back(path + ": cannot be read");
            continue;
        }
        for (const std::string& mistake : loaded->Mistakes()) mistakes.push_back(path + ": " + mistake);
    }
    return mistakes;
}

namespace internal {

void ReportMissing(const SceneObject* root, std::string_view path, std::string_view kind) {
    const std::string_view name = root ? std::string_view(root->Name()) : "no template";
    std::string line(name.substr(0, name.find("(Clone)")));
    line.append(" has no ").append(kind).append(" at '").append(path).append("'");
    ReportMissing(std::move(line));
}

void ReportMissing(std::string line) {
    LogError(line);
    MissingParts().push_back(std::move(line));
}

std::string_view KindName(const std::type_info& type) {
    static std::map<std::string_view, std::string> names;
    std::string& name = names[type.name()];
    if (name.empty()) {
        name = boost::core::demangle(type.name());
        name = name.substr(name.rfind(':') + 1);
    }
    return name;
}

}  // namespace internal

std::vector<std::string> TakeMissing() { return std::exchange(MissingParts(), {}); }

}  // namespace engine
