#pragma once

#include "ui/framework/UxView.h"
#include "ui/framework/buttons/UxTabs.h"

#include <vector>

class CUxScrollView;
class ZUserProfile;
struct PastBattle;
struct ZNotice;

// The past battles of a mode in two lists: the player's attacks, and the defences of what is his. A mode
// names its source, and says what its battles are and what more their rows show:
//
//     class CHistoryPanel : public BattleHistoryTab {
//         std::vector<Battle> Load(const boost::json::value* list) override;
//         void ShowMore(engine::SceneObject& row, const Battle& battle) override;
//     };
//
// Below its root it needs "Scroll" and the tabs "TabAttack" and "TabDefense", the latter with "Noti". A row
// has "Noti", "Win", "Lose", "Info/Time", "Avatar" and "Replay".
class BattleHistoryTab : public UxPart {
public:
    struct Source {
        EOnlineAction action;   // that asks for it
        std::string_view key;   // of the list in the answer
        int ZNotice::*notice;   // above 0 when there is more than the profile knows
        int64_t (*seenTime)();  // up to which the player has seen his defences
        void (*setSeenTime)(int64_t);
        void (*setBadge)(int on);  // of the tab's own button
    };

    // `seen` runs when the badge was cleared. Each battle and replay takes the lobby down; `before` is this
    // tab as it was until then, and the player finds the list that he left. Else he finds the defences.
    BattleHistoryTab(engine::SceneObject* root, const Source& source, const engine::Callback<>& seen,
                     const BattleHistoryTab* before = nullptr);

    // Asks the server when there is news, or no battle that it could show.
    void SetActive(bool active);

protected:
    struct Battle {
        std::shared_ptr<PastBattle> record;
        bool isAttack = false;
        std::shared_ptr<const ZUserProfile> opponent;
    };

    // The player's record takes over a new list, if there is one; answers what it holds, the newest first.
    virtual std::vector<Battle> Load(const boost::json::value* list) = 0;
    virtual void ShowMore(engine::SceneObject& row, const Battle& battle) = 0;
    // Since the player last looked.
    bool HasNewDefences() const;
    void ShowList();

private:
    enum class List { Attacks, Defences };

    void Ask();
    void TakeHistory(const boost::json::value* list);
    void ShowBattle(engine::SceneObject& row, const Battle& battle);
    bool IsNew(const Battle& battle) const;

    const Source mSource;
    engine::Callback<> mSeen;
    UxTabs mLists;
    engine::Bound<CUxScrollView> mBoard;
    std::vector<Battle> mBattles;
    List mList;                    // the one that is shown
    int64_t mNewHistoryTime = -1;  // when the player has seen this visit's; -1 before that
};
