/*
 * Asks the arena replay manager to download and play a recording, behind a spinner that the answer
 * takes away.
 */
#include "ui/framework/Replays.h"

#include "data/CLanguageManager.h"
#include "features/replays/ZArenaReplayManager.h"
#include "session/ZServerManager.h"
#include "ui/framework/UxView.h"
#include "ui/framework/dialogs/Dialogs.h"

void Replays::Play(const std::string& key) {
    const auto answered = [wait = UxWait::WithSpinner()](bool isPlaying) {
        // End comes first in the condition, so the spinner also goes when the replay plays.
        if (!wait.End() || isPlaying) return;
        Dialogs::Refuse("_main_titleReplayExpired", CLanguageManager::LoadKey("_main_contentReplayExpired"));
    };
    ZServerManager::Find<ZArenaReplayManager>()->DownloadAndPlay(key, {UxWait::Keeper(), answered});
}
