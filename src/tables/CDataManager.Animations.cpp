/*
 * Supplies clip lengths, the animation states of characters and behaviour trees, each read from
 * its config when first needed and then kept in a member. States pass from GetAnimStateConfig
 * through LoadListAnimState and ParseListStateAnim to ReadStates, which follows "Like" from file
 * to file. A Fault thrown on the way ends in ParseListStateAnim, which logs it and returns an
 * empty list.
 */
#include "tables/CDataManager.h"

#include "battle/control/trees/ZDataReader.h"
#include "battle/entities/controller/CAnimStateConfig.h"
#include "data/CDlcUtility.h"
#include "data/CGameUtility.Resources.h"
#include "engine/Log.h"
#include "tables/ConfigFile.h"

using engine::Json;
using engine::ParseError;

namespace {

constexpr char LengthsPath[] = "Configs/Gameplay/animation_length";
constexpr char EventsPath[] = "Configs/AnimationEvents/animEvent_";
// Of files that are like each other; one that is longer runs in a circle.
constexpr int LongestChain = 8;

// The label names the reading step for the log line; the inherited text goes to ReportFault.
struct Fault : ParseError {
    std::string step;  // by its label
};

template <class T>
T Need(const Json& in, std::string_view key, const std::string& label) {
    const Json* written = engine::Find(in, key);
    const std::optional<T> value = written ? engine::As<T>(*written) : std::nullopt;
    if (!value) throw Fault{{std::string(key) + " is missing or wrong"}, label};
    return *value;
}

auto NeedList(const Json& in, std::string_view key, const std::string& label) {
    const Json* list = engine::Find(in, key);
    if (!list || !engine::IsList(*list)) throw Fault{{std::string(key) + " is no list"}, label};
    return engine::Items(*list);
}

CAnimStateConfig ReadState(const Json& written) {
    CAnimStateConfig state;
    state.StateName = Need<std::string>(written, "StateName", "3");
    state.ClipName = Need<std::string>(written, "ClipName", "4");
    for (const Json& event : NeedList(written, "Events", "5")) {
        const auto function = Need<std::string>(event, "Function", "5a");
        // The function's name joins the label, so a bad time under "Hit" is logged as 5bHit.
        const auto time = Need<float>(event, "NormalizedTime", "5b" + function);
        state.Events.push_back({function, time, engine::Get<std::string>(event, "Args")});
    }
    return state;
}

// With "Like" a file takes over the states of another. Its own come first, and so count. Its "Sounds" tell
// what is heard in place of a sound that it took over.
void ReadStates(std::string_view content, std::vector<CAnimStateConfig>& states, int depth = 0) {
    std::string why = "not an object";
    const engine::SharedJson file = ConfigFile::Parse(content, &why);
    if (!file || !engine::IsObject(*file)) throw Fault{{why}, "1"};
    // Depth starts at 0, so "Like" is followed eight times at most. In the ninth file it is
    // ignored, and that file then needs "AnimationEvents" itself.
    const Json* like = depth < LongestChain ? engine::Find(*file, "Like") : nullptr;
    if (!like || engine::Find(*file, "AnimationEvents")) {
        for (const Json& state : NeedList(*file, "AnimationEvents", "2")) states.push_back(ReadState(state));
    }
    if (!like) return;
    // Marks where the borrowed states begin: with 3 of its own and 7 in all, "Sounds" touches only
    // states 3 to 6, counted from 0.
    const size_t own = states.size();
    ReadStates(CDlcUtility::GetConfig(EventsPath + engine::Text(*like)).value_or(""), states, depth + 1);
    const Json* sounds = engine::Find(*file, "Sounds");
    if (!sounds) return;
    for (CAnimStateConfig& state : std::span(states).subspan(own)) {
        // Deeper files have already replaced theirs, so the keys must match the names after that:
        // if the other file turns a into b, the key here is b. Args without an entry stay as they
        // are.
        for (auto& event : state.Events) event.Args = engine::Get(*sounds, event.Args, event.Args);
    }
}

}  // namespace

float CDataManager::GetCharacterAnimationLength(std::string_view clipName) {
    if (!mCharacterAnimationLength) LoadCharacterAnimationInfo();
    // A clip that is not in the table counts as 1, and so does every clip while there is no table.
    return mCharacterAnimationLength ? engine::Get(*mCharacterAnimationLength, clipName, 1.0f) : 1;
}

void CDataManager::LoadCharacterAnimationInfo() {
    const auto text = ConfigFile::NeedText(LengthsPath, "LoadCharacterAnimationInfo()");
    if (!text) return;
    const engine::SharedJson table = ConfigFile::Parse(*text);
    // Otherwise the member stays unset, and the next query reads the file again.
    if (table && engine::IsObject(*table)) mCharacterAnimationLength = table;
}

CDataManager::AnimStates CDataManager::GetAnimStateConfig(const std::string& characterID) {
    const auto known = mDicCharAnimStateConfig.find(characterID);
    return known != mDicCharAnimStateConfig.end() ? known->second : LoadListAnimState(characterID);
}

CDataManager::AnimStates CDataManager::LoadListAnimState(const std::string& characterID) {
    const auto text = ConfigFile::NeedText(EventsPath + characterID, "LoadListStateAnim()");
    // Null means that there was no text; a faulty text gives an empty list instead.
    return text ? ParseListStateAnim(*text, characterID) : nullptr;
}

CDataManager::AnimStates CDataManager::ParseListStateAnim(std::string_view content,
                                                          const std::string& characterID) {
    const auto states = std::make_shared<std::vector<CAnimStateConfig>>();
    try {
        ReadStates(content, *states);
        // Reached only when everything was read, so the result of a faulty file is not remembered.
        mDicCharAnimStateConfig[characterID] = states;
    } catch (const Fault& fault) {
        states->clear();
        engine::LogInfo(
            engine::Format("[{0}] ParseListStateAnim({1}): Parsing error with exception value = {2}.",
                           "CDataManager", characterID, fault.step));
        ConfigFile::ReportFault(EventsPath + characterID, fault.text);
    }
    return states;
}

std::unique_ptr<ZBehaviorTree::ZBehavior> CDataManager::LoadBehaviorTree(
    const std::string& behaviorName, const ZBehaviorTree::ActionMap& actionMap,
    const ZBehaviorTree::ConditionMap& conditionMap) {
    const auto [entry, isNew] = mBehaviorTreeLookup.try_emplace(behaviorName);
    std::string& diagram = entry->second;
    // Only the text is kept; the tree is built anew on each call with the caller's maps. A text
    // that stays empty is remembered too, and is not loaded again.
    if (isNew) CGameUtility::LoadResourceAsText(BEHAVIORCONFIGDIR + behaviorName, diagram);
    if (diagram.empty()) return nullptr;

    ZBehaviorTree::IO::ZDataReader reader;
    reader.Load(diagram);
    return reader.CreateTree(actionMap, conditionMap);
}
