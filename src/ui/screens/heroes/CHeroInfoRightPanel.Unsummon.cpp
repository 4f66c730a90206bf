/*
 * Releases the chosen character for a reward. A tap first checks that the character defends
 * nowhere and is grown enough; an obstacle ends it with a refusal. Otherwise a question names the
 * reward, a yes sends the request, and the profile loses the character when the success callback
 * runs, not before. After that the screen moves on to a neighbour.
 */
#include "ui/screens/heroes/CHeroInfoRightPanel.h"

#include "data/CLanguageManager.h"
#include "model/arena/ZArena.h"
#include "model/assault/ZAssaultV2.h"
#include "model/heroes/ProgressionRows.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/rewards/ZRewardInfo.h"
#include "session/OnlineActionTypes.h"
#include "tables/CDataManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/screens/common/ChosenCharacter.h"
#include "ui/screens/heroes/CHeroInfoPanel.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;

namespace {

struct ReleaseRules {
    int leastStar;
    // Points to the field of the star row that leads to the reward, so one path serves heroes and
    // pets.
    int ZCharacterStarInfo::*reward;
    std::string_view inAssault, inArena, tooYoung;  // language keys
};

constexpr ReleaseRules HeroRules{2, &ZCharacterStarInfo::UnsummonRewardHero, "_ch_HeroMustOutOfTeamInAssault",
                                 "_ch_HeroMustOutOfTeamPK", "_ch_HeroNotEnoughStar"};
constexpr ReleaseRules PetRules{3, &ZCharacterStarInfo::UnsummonRewardPet, "_ch_PetMustOutOfTeamInAssault",
                                "_ch_PetMustOutOfTeamPK", "_ch_PetNotEnoughStar"};

bool DefendsInAssault(const ZCharacter& character) {
    const ZAssaultV2& assault = Me().AssaultV2();
    // Bases are numbered from 1 and BaseLevel itself counts: at 3, bases 1, 2 and 3 are searched.
    for (int base = 1; base <= assault.BaseLevel; ++base) {
        if (std::ranges::count(assault.GetDefenderIDs(base), character._ID()) > 0) return true;
    }
    return false;
}

bool DefendsInArena(const ZCharacter& character) {
    return std::ranges::count(Me().Arena().ListDefenseCharacterID, character._ID()) > 0;
}

// In the player's language; "" when it may go.
std::string WhyItStays(const ZCharacter& character, const ReleaseRules& rules, int leastLevel) {
    // The first obstacle found is the one told, so a young pet that also defends hears of its post
    // and not of its age.
    if (DefendsInAssault(character)) return LoadKey(rules.inAssault);
    if (DefendsInArena(character)) return LoadKey(rules.inArena);
    if (character.Star() >= rules.leastStar && character.Level() >= leastLevel) return "";
    return LoadKey(rules.tooYoung, rules.leastStar, leastLevel);
}

}  // namespace

void CHeroInfoRightPanel::OnClickUnSummon() {
    const auto character = GetChosenChar();
    const auto star = character ? character->StarInfo() : nullptr;
    if (!star) return;
    const ReleaseRules& rules = character->IsHero() ? HeroRules : PetRules;
    const std::string obstacle = WhyItStays(*character, rules, star->LevelHeroRequired);
    if (!obstacle.empty()) return Dialogs::Refuse(obstacle);

    // Reads as (*star).*(rules.reward), since the unary star binds first. Without a reward row the
    // question is still asked, with 0 as the amount.
    const auto reward = CDataManager::Instance()->GetRewardInfo(*star.*rules.reward);
    const std::string question = LoadKey("_ch_contentUnsummon", reward ? reward->MaxItem : 0,
                                         character->Info() ? character->Info()->Name() : "");
    Dialogs::AskYesNo("_ch_titleUnsummon", question, {this, &CHeroInfoRightPanel::OnUnsummon});
}

void CHeroInfoRightPanel::OnUnsummon() {
    const auto character = GetChosenChar();
    if (!character) return;
    // The ID is copied into the callback, so the one removed is the one that was sent, whoever is
    // chosen when the answer comes.
    Send(
        EOnlineAction::CharacterUnsummon, {{"charID", character->_ID()}},
        [this, id = character->_ID()] { _OnUnsummonComplete(id); },
        [] { Dialogs::Refuse(LoadKey("_ch_contentUnsummonFail")); });
}

void CHeroInfoRightPanel::_OnUnsummonComplete(const std::string& charID) {
    Me().RemoveCharacter(charID);
    Dialogs::Celebrate("_ch_titleUnsummonSuccessful", LoadKey("_ch_contentUnsummonSuccessful"));
    ShowNeighbour(1);
}
