/*
 * Runs commands typed into the chat: replays, a search for a room, and battles that can be started
 * directly. HanldeDebugCmd looks up the text in a table of prefixes and hands its words to the
 * function found there. The search for a room outlives the call: RoomSearch keeps its state
 * between the request, the chat server's result and the timeouts.
 */
#include "ui/screens/chat/CDebugConsole.h"

#include "core/Value.h"
#include "core/ZSystemScheduler.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/Text.h"
#include "features/ZPVPMatching.h"
#include "features/chat/ZChatManager.h"
#include "features/replays/ZArenaReplayManager.h"
#include "match/MatchRecords.h"
#include "match/replay/CReplayManager.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/realtime/CTestMP.h"

#include <boost/json.hpp>

namespace {

using Words = std::vector<std::string_view>;

CDataManager& Data() { return *CDataManager::Instance(); }
CUxManager& Screens() { return *CUxManager::Instance(); }

void EnterMatchPanel(std::string address) {
    // The address must be in place before the panel is shown. It is static, so its clearing is
    // tied to the reset of the singletons.
    CTestMP::PanelArgs = std::move(address);
    engine::ResetWithSingletons([] { CTestMP::PanelArgs.clear(); });
    Screens().ShowPanelOfScene("TestMPPanel");
}

// From the question for a room until its address has come, or nobody waits any more.
class RoomSearch : public engine::Singleton<RoomSearch>, public engine::Object {
public:
    void Begin() {
        // A second command during a search does nothing, so the listener is added and the spinner
        // shown only once.
        if (std::exchange(mIsSearching, true)) return;
        WaitForAWhile();
        ZServerManager::Find<ZChatManager>()->OnPKMatchingResult.Add(this, &RoomSearch::OnFound);
        Screens().ShowLoading();
        ZServerManager::Find<ZPVPMatching>()->FindRoom({this, &RoomSearch::OnAnswer});
    }

private:
    static constexpr float Patience = 10;

    // Yes only means that the search goes on, so the wait starts anew for the room; no ends it at
    // once.
    void OnAnswer(bool isSearching) { isSearching ? WaitForAWhile() : End(); }

    // First for the answer, which a lost connection never brings, then for the room.
    void WaitForAWhile() {
        // Each wait remembers its number. If the answer starts wait 2, the timer of wait 1 finds 2
        // in mWaits and does nothing; only the latest may end the search.
        const auto giveUp = [this, wait = ++mWaits](const Value&) {
            if (wait == mWaits) End();
        };
        ZCore::ZSystemScheduler::SetTimeOut(Patience, {this, giveUp});
    }

    void OnFound(const engine::Json& result) {
        // Ends the search first, so the spinner and the listener are gone even if the result lacks
        // an address and no panel opens.
        End();
        engine::LogError(engine::WriteJson(result));
        const engine::Json* ip = engine::Find(result, "ip");
        const engine::Json* port = engine::Find(result, "port");
        if (ip && port) EnterMatchPanel(engine::Text(*ip) + ":" + engine::Text(*port));
    }

    // A search that has ended leaves the spinners of others alone.
    void End() {
        // May be called again after the end, as by a timer that fires once the room is found; the
        // flag is then false and nothing happens.
        if (!std::exchange(mIsSearching, false)) return;
        Screens().HideLoading();
        ZServerManager::Find<ZChatManager>()->OnPKMatchingResult.Remove(this);
    }

    bool mIsSearching = false;
    int mWaits = 0;  // counts them: a later one has its own time
};

void PlayReplay(const Words& words) {
    // The command alone plays the replay at the local path. With one more word, that word is the
    // key to download; with more than two words nothing happens.
    if (words.size() == 1) ZArenaReplayManager::LaunchReplay(CReplayManager::FilePath());
    if (words.size() != 2) return;
    const auto onDone = [](bool isThere) {
        if (!isThere) Dialogs::Refuse("", "Replay Key not Found");
    };
    ZServerManager::Find<ZArenaReplayManager>()->DownloadAndPlay(std::string(words[1]), {&Screens(), onDone});
}

void EnterRoom(const Words&) { EnterMatchPanel(""); }

void RememberEnemy(const Words& words) {
    constexpr std::string_view Prefix = "!tui_mun_cuop_";
    // The words are views into one text, so from the start of the first to the end of the last is
    // the whole text again, spaces included: "!tui_mun_cuop_ab c" leaves "ab c".
    const std::string_view all(words.front().data(), words.back().data() + words.back().size());
    CUserCache::RobberyEnemyID = all.substr(Prefix.size());
}

void FindRoom(const Words&) { RoomSearch::Instance()->Begin(); }

void FightIntro(const Words&) {
    // Must come first, as the scene is read from the match it loads.
    Data().LoadHookMatchInfo();
    Screens().SwitchPlayScene(Data().HookMatchInfo->SceneID);
}

// "!boss|h2_h3", of the player's own heroes.
void FightBoss(const Words& words) {
    constexpr int Node = 30001;
    std::vector<std::string> heroes;
    // Only the first word counts: "!boss|h2_h3" gives "h2_h3", then h2 and h3. Ids of heroes the
    // player doesn't have are dropped, and if none is left no battle starts.
    const std::vector<std::string_view> parts = engine::Split(words.front(), '|');
    for (const std::string_view id : engine::Split(parts[1], '_')) {
        if (Me().GetCharacter(id)) heroes.emplace_back(id);
    }
    if (heroes.empty()) return;
    Data().LoadBossMatchInfo("", 1, Node, "b2", heroes, nullptr);
    Screens().SwitchPlayScene("BossScene01");
}

// Still counts as a command, so the text is not sent to the chat.
void DoNothing(const Words&) {}

// The first that the text begins with, in any case.
constexpr std::pair<std::string_view, void (*)(const Words&)> Commands[] = {
    {"!replay", PlayReplay}, {"!testmp", EnterRoom}, {"!tui_mun_cuop_", RememberEnemy},
    {"!pvpmatch", FindRoom}, {"!hook", FightIntro},  {"!boss|", FightBoss},
    {"!test", DoNothing},
};

}  // namespace

// True tells CChatPopup to send nothing. The words given to a command are views into cmd, so a
// command that needs them later must copy them, as PlayReplay does with its key.
bool CDebugConsole::HanldeDebugCmd(const std::string& cmd) {
    const std::string lower = engine::ToLower(cmd);
    for (const auto& [prefix, run] : Commands) {
        if (!lower.starts_with(prefix)) continue;
        // Only the comparison ignores case: the words come from cmd, not from lower, so keys and
        // ids arrive as typed.
        run(engine::Split(cmd, ' '));
        return true;
    }
    return false;
}
