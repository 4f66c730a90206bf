/*
 * Reads the lists of things to load ahead for a character or for the interface, and turns each
 * text entry into a pool item. The getters fetch a config text, let PreloadList parse it in the
 * form that suits the kind of list, and return a copy. Particle, FSM and sound lists are kept
 * after the first successful fetch, while line renderer and interface lists are parsed on each
 * call. A missing file is never kept, so it is looked for again.
 */
#include "tables/CDataManager.h"

#include "data/CDlcUtility.h"
#include "engine/Log.h"
#include "model/nodes/NodeValues.h"
#include "tables/PreloadList.h"

using PreloadItem = CPoolerManager::PreloadItem;

namespace {

constexpr int UsualCopies = 3;

// The fallback applies only to a part that is absent; a part that is present has to be a number.
int NumberAt(const std::vector<std::string_view>& parts, size_t index, int otherwise) {
    return index < parts.size() ? Reading::Number(parts[index]) : otherwise;
}

// Entries of the Files form are taken whole, dashes included. In the other forms a dash separates
// the parts: Pooled "fx-5" means 5 copies of fx, and a particle entry "fx-2-5" means profile 2 and
// 5 copies. A bare "fx" gets 3 copies, and as a particle also profile 0.
PreloadItem ReadItem(const std::string& entry, PreloadList::Form form) {
    if (form == PreloadList::Files) return {.ID = entry, .Number = 1};
    const std::vector<std::string_view> parts = engine::Split(entry, '-');
    const std::string id(parts[0]);
    if (form == PreloadList::Pooled) return {.ID = id, .Number = NumberAt(parts, 1, UsualCopies)};
    return {.ID = id, .Number = NumberAt(parts, 2, UsualCopies), .Profile = NumberAt(parts, 1, 0)};
}

// All or nothing.
PreloadList Parse(std::string_view parser, const std::optional<std::string>& content,
                  PreloadList::Form form) {
    PreloadList list;
    // Missing content gives an empty list without a log line; callers that need the file have
    // already reported it through NeedList.
    if (!content || list.Read(*content, form)) return list;
    engine::LogInfo(engine::Format("[CDataManager] {0}() : Parsing error", parser));
    return {};
}

std::optional<std::string> NeedList(std::string_view getter, const std::string& path) {
    std::optional<std::string> content = CDlcUtility::GetConfig(path);
    if (!content)
        engine::LogError(engine::Format("[CDataManager] {0}(): Could not find file {1}.", getter, path));
    return content;
}

std::vector<std::string> ReadLineIndex() {
    const auto content = CDlcUtility::GetConfig("Configs/PreloadLineRenderers/preload_linerenderer_index");
    const engine::SharedJson index =
        engine::ParseShared(content.value_or(""), nullptr, engine::JsonComments::Allow);
    std::vector<std::string> characters;
    if (!index) return characters;
    for (const engine::Json& id : engine::Items(*index)) characters.push_back(engine::Text(id));
    return characters;
}

}  // namespace

// Appends to this list and keeps the entries read before a fault. The caller decides what to do
// with them: Parse throws them away, GetPreloadParticles keeps them.
bool PreloadList::Read(std::string_view content, Form form) {
    const engine::SharedJson file = engine::ParseShared(content, nullptr, engine::JsonComments::Allow);
    if (!file) return false;
    try {
        for (const engine::Json& entry : NodeValues::List(*file))
            push_back(ReadItem(Reading::Value<std::string>(entry), form));
    } catch (const engine::ParseError&) {
        return false;
    }
    return true;
}

// The number of copies is not compared, so the same item with another count is regarded as
// present.
bool PreloadList::HasPreloadItemExit(const PreloadItem& item) const {
    return std::ranges::any_of(
        *this, [&](const PreloadItem& held) { return held.ID == item.ID && held.Profile == item.Profile; });
}

void PreloadList::MergePreloadList(const PreloadList& other) {
    for (const PreloadItem& item : other) {
        // An item already held keeps its own count: merging fx with 5 copies into a list that has
        // fx with 3 leaves 3. The check runs against the growing list, so repeats within the other
        // list are added once.
        if (!HasPreloadItemExit(item)) push_back(item);
    }
}

PreloadList CDataManager::GetPreloadParticles(const std::string& characterID) {
    // The lookup creates an empty slot, which stays null until a file has been found.
    std::shared_ptr<const PreloadList>& known = mDicPreloadResources[characterID];
    if (known) return *known;
    const auto content = NeedList("GetPreloadParticles", "Configs/PreloadParticles/preload_" + characterID);
    if (!content) return {};

    PreloadList list;
    if (!list.Read(*content, PreloadList::Particles)) {
        engine::LogInfo("[CDataManager] ParsePreloadParticle() : Parsing error with exception value = " +
                        characterID + ".");
    }
    // A partly read list is kept too, so a faulty file is parsed and logged only once.
    known = std::make_shared<PreloadList>(list);
    return list;
}

PreloadList CDataManager::GetPreloadFSM(const std::string& characterID) {
    const std::string path = "Configs/PreloadFSM/preload_" + characterID;
    // FSM and sound lists share this map, so the key is the full path and not just the character.
    std::shared_ptr<const PreloadList>& known = mDicPreloadUtils[path];
    if (known) return *known;
    const auto content = NeedList("GetPreloadFSM", path);
    if (!content) return {};

    known = std::make_shared<PreloadList>(Parse("ParsePreloadFSM", content, PreloadList::Files));
    return *known;
}

PreloadList CDataManager::GetPreloadSfx(const std::string& characterID, std::string_view model) {
    const std::string path = "Configs/PreloadSFX/preload_" + characterID;
    std::shared_ptr<const PreloadList>& known = mDicPreloadUtils[path];
    if (known) return *known;
    const auto content = NeedList("GetPreloadSfx", path);
    if (!content) return {};

    PreloadList list = Parse("ParsePreloadSFX", content, PreloadList::Files);
    // Only the part of the model before the first underscore counts: "hero_01" becomes "hero", and
    // a model without one is used whole.
    for (PreloadItem& sound : list) sound.ModelID = model.substr(0, model.find('_'));
    known = std::make_shared<PreloadList>(list);
    return list;
}

PreloadList CDataManager::GetPreloadLineRenderer(const std::string& characterID) {
    if (!mValidLineRenderList) mValidLineRenderList = ReadLineIndex();
    // The index decides which characters have a list at all, which spares the others a search for
    // a file. It is read once, and an empty result is kept as well.
    if (!std::ranges::count(*mValidLineRenderList, characterID)) return {};
    const auto content =
        CDlcUtility::GetConfig("Configs/PreloadLineRenderers/preload_linerenderer_" + characterID);
    return Parse("ParsePreloadLineRenderer", content, PreloadList::Pooled);
}

PreloadList CDataManager::GetPreloadUx() {
    return Parse("ParsePreloadUx", CDlcUtility::GetConfig("Configs/PreloadUxs/preload_default_ux"),
                 PreloadList::Pooled);
}
