/*
 * Tells the player whether the end of the season took him up a league, down one, or left him where
 * he was. The sign of the change in league id picks one Outcome, whose strings say which mark,
 * sprite and text to show; a rise is also reported to analytics.
 */
#include "ui/screens/assault/CAssaultV2EndLeaguePopup.h"

#include "data/CLanguageManager.h"
#include "engine/widgets/Image.h"
#include "model/assault/LeagueRows.h"
#include "model/assault/ZAssaultV2.h"
#include "model/profile/ZUserProfile.h"
#include "platform/CAnalyticTrackingMethod.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/Screens.h"
#include "ui/screens/assault/Leagues.h"

namespace {

// A way that a season can end, and what the popup shows for it.
struct Outcome {
    std::string_view mark, decor, sprite, announcement;
};
constexpr Outcome Up{"//LeagueUp", "//DecorTitleUp", "Up_Rank", "_a2_txtAnnounceLeagueUp"};
constexpr Outcome Remain{"//LeagueRemain", "//DecorTitleRemain", "Keep_Rank", "_a2_txtAnnounceLeagueRemain"};
constexpr Outcome Down{"//LeagueDown", "//DecorTitleDown", "Down_Rank", "_a2_txtAnnounceLeagueDown"};

const Outcome& OutcomeOf(int rise) {
    if (rise == 0) return Remain;
    return rise > 0 ? Up : Down;
}

// The drawn words, in the player's language.
std::string WordsOf(const Outcome& outcome) {
    // Indexed by the language, so each ELanguage value in use needs an entry here: with the first,
    // Up_Rank becomes Up_Rank_EN.
    constexpr std::string_view Endings[] = {"_EN", "_CN", ""};  // in the order of ELanguage
    return engine::Format("{0}{1}", outcome.sprite,
                          Endings[static_cast<size_t>(CLanguageManager::defaultLanguage)]);
}

}  // namespace

void CAssaultV2EndLeaguePopup::SetInfo(int oldLeagueID, int newLeagueID, int newRank) {
    // A higher id is a higher league: from 2 to 3 is Up, from 3 to 2 is Down.
    const Outcome& outcome = OutcomeOf(newLeagueID - oldLeagueID);
    // Compares addresses, which works because OutcomeOf returns a reference to one of these three
    // constants and not a copy.
    for (const Outcome* other : {&Up, &Remain, &Down}) Need(other->mark).Show(other == &outcome);
    Need<engine::Image>(outcome.decor)->SetSprite(CUxAssetManager::LoadAvatar(WordsOf(outcome)));
    SetText("//BG//Announce", CLanguageManager::LoadKey(outcome.announcement));
    SetText("//BG//NewRank", engine::ToText(newRank));
    Leagues::Show(Need("//BG/IconLeague"), newLeagueID);
    const auto league = Me().AssaultV2().LeagueInfo();
    if (&outcome == &Up && league) {
        CAnalyticTrackingMethod::SendProgressionAssaultLeagueUpAnalyticReport(league->Name(),
                                                                              engine::ToText(league->_ID));
    }
}
