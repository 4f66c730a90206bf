/*
 * Builds the list of steps that prepares a siege, and holds the steps that only this mode needs. A
 * step answers whether it is finished, and long ones do a slice per call through the loader's
 * frame counter. The order matters: fighters take their places from the layout, skills need the
 * fighters, and the passive skills need the teams that LoadFighter has filed by round. All
 * fighters are loaded hidden, and StartBattle then hands over to the moving phase, which shows
 * them round by round.
 */
#include "match/modes/castle/CCastleMode.h"

#include "battle/control/input/CInputController.h"
#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "core/CGameUtility.Random.h"
#include "data/CUserCache.Account.h"
#include "engine/Random.h"
#include "match/BattleCameras.h"
#include "match/CMatchManager.h"
#include "match/MatchRecords.h"
#include "match/NodeLayouts.h"
#include "match/hud/CPlayPanel.h"
#include "match/modes/castle/SiegeTeams.h"
#include "match/modes/common/Fighters.h"
#include "match/modes/common/MapPieces.h"
#include "match/replay/BattleRecording.h"
#include "match/replay/CReplayManager.h"
#include "model/castle/ZCastle.h"
#include "model/heroes/ZCharacter.h"
#include "model/nodes/CNodeCharacterInfo.h"
#include "model/nodes/ZNodeInfo.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"

using engine::Vector3;
using VORN::ETeam;

namespace {

constexpr size_t Rounds = CCastleNodeConfig::Rounds;

CDataManager& Data() { return *CDataManager::Instance(); }

CEntityManager::CharacterList AllOf(ETeam side) {
    CEntityManager::CharacterList fighters;
    CEntityManager::Instance()->FilterCharacterByTeam(fighters, side);
    return fighters;
}

// Of several layouts each has its weight in percent, and the last one takes the rest: "30%gate|70%yard".
std::string PickLayout(std::string_view choice) {
    // The draw is lowered by each weight until nothing is left of it. For "30%gate|70%yard" a draw
    // of 20 falls to -10 and gives gate, while 45 leaves 15 and then -55, which gives yard. An
    // option without a percent sign is taken as soon as it is reached, and a weight that is no
    // number counts as 0.
    constexpr float Whole = 100.001f;
    const std::vector<std::string_view> options = engine::Split(choice, '|');
    if (options.size() < 2) return std::string(choice);
    float rest = engine::Random(0.0f, Whole);
    for (const std::string_view option : options) {
        const size_t sign = option.find('%');
        if (sign == std::string_view::npos) return std::string(option);
        rest -= engine::ParseNumber<float>(option.substr(0, sign)).value_or(0);
        if (rest <= 0 || option == options.back()) return std::string(option.substr(sign + 1));
    }
    return "";
}

}  // namespace

std::vector<BattleMode::LoadingStep> CCastleMode::LoadingPlan() {
    using enum VORN::EMatchLoading;
    const ZNodeInfo node = NodeOf(*mRecord);
    // The fighters are looked up when the step runs, not when the plan is built, because none of
    // them exists by then.
    const auto loadTablets = [this](ETeam side) {
        return [this, side] { return mLoader.LoadExtraSkill(AllOf(side), PlayerOf(side)); };
    };
    // The steps outlive this function, so they hold copies of the node's values. The layout is
    // drawn while the plan is built, and each call of the config step therefore loads the same
    // one.
    return {
        {Beginning, Once([this] { CGameUtility::SetRandomSeed(mRecord->RandomSeed); })},
        {Replay, Once([this] {
             BattleRecording::LoadReplayManager(EReplayGameType::Castle, NodeID(), {});
             BattleRecording::RecordPlayers();
         })},
        {Config, [this, layout = PickLayout(node.LogicID)] { return mLoader.LoadConfig(layout); }},
        {Map, [scene = node.SceneID] { return BattleLoader::LoadPaths(scene); }},
        {Map, Once([this] { mMap = std::make_unique<MapPieces>(); })},
        {CharTeamA, [this] { return LoadTeams(ETeam::TeamA); }},
        {CharTeamB, [this] { return LoadTeams(ETeam::TeamB); }},
        {Skill, [this] { return mLoader.LoadSkill(); }},
        {ExtraSkill, loadTablets(ETeam::TeamA)},
        {ExtraSkill, loadTablets(ETeam::TeamB)},
        {MapSkill, Once([this] { LoadCastleSkill(); })},
        {NativeSkill, [this] { return StartPassiveSkills(); }},
        {Ux, [this, music = node.BGMusic] { return mLoader.LoadAppearance(music); }},
        {UserInput, Once([] {
             if (CInputController* hand = BattleLoader::LoadUserInput()) hand->SetEnableControl(false);
         })},
        {Ending, Once([this] { StartBattle(); })},
    };
}

// Team after team, the foremost first.
bool CCastleMode::LoadTeams(ETeam side) {
    // Without a player or without his teams for this node there is nothing to load, and the step
    // is finished at once.
    const ZUserProfile* player = PlayerOf(side);
    const auto castle = player ? player->Castle().GetNode(NodeID()) : nullptr;
    if (!castle) return true;
    // One running number covers all the teams of the side. With teams of 3, 3 and 3, number 4
    // becomes team 2, place 1, which is round 1, as teams count from 1 and rounds from 0. This
    // relies on CountCharacter being the sum of the team sizes.
    return mLoader.OneByOne(static_cast<size_t>(castle->CountCharacter()), [&](size_t place) {
        int team = 1;
        for (; place >= castle->GetTeam(team).size(); ++team) place -= castle->GetTeam(team).size();
        LoadFighter(*player, castle->GetTeam(team)[place], side, static_cast<size_t>(team - 1), place);
    });
}

// Whom the player does not own leaves his place empty, and there is room for as many as the layout has
// places.
void CCastleMode::LoadFighter(const ZUserProfile& owner, const std::string& id, ETeam side, size_t round,
                              size_t place) const {
    constexpr size_t NumbersOfTeam = 10;
    constexpr Vector3 FromView{300, 0, 0};
    const CCastleNodeConfig& layout = *Data().CastleNodeConfig;
    const bool attacks = side == ETeam::TeamA;
    const Places& places = (attacks ? layout.Team1Positions : layout.Team2Positions)[round];
    const auto owned = owner.GetCharacter(id);
    if (!owned || place >= places.size()) return;

    // The defender's teams are numbered after the attacker's, so that no two fighters share an
    // index. With three rounds, the defender at place 3 of round 2 gets team 5 and index 5 * 10 +
    // 3 + 1 = 54. A team must stay within ten places for this to hold.
    const size_t team = round + (attacks ? 0 : Rounds);
    const auto unit =
        Fighters::UnitOf(*owned, static_cast<uint16_t>(team * NumbersOfTeam + place + 1), places[place]);
    // Hidden until Appear brings in his round. A defender looks at the first place of the
    // attackers he will meet.
    Entrance entrance{.team = side, .castsByItself = true, .isShown = false};
    if (attacks) {
        entrance.lookAt = layout.CameraPositions[round] + FromView;
    } else if (!layout.Team1Positions[round].empty()) {
        entrance.lookAt = layout.Team1Positions[round].front();
    }
    CCharacter* fighter = Fighters::LoadCharacter(unit, entrance);
    if (!fighter) return;
    Fighters::ApplyBonuses(*fighter, *owned);
    CEntityManager* entities = CEntityManager::Instance();
    attacks ? entities->SetAlly(static_cast<int>(round), fighter)
            : entities->SetEnemy(static_cast<int>(round), fighter);
    Fighters::GiveBarAndShadow(*fighter);
}

// What the place lends to everybody who fights there.
void CCastleMode::LoadCastleSkill() const {
    // A negative BuffID is read as 0, and an ID without skill data gives nobody anything.
    const auto skillID = static_cast<uint32_t>(std::max(mRecord->BuffID, 0));
    if (!Data().GetSkillData(skillID)) return;
    for (CCharacter* fighter : CEntityManager::Instance()->Characters) Fighters::AddSkill(*fighter, skillID);
}

// Some skills count friends and foes as they start, so each round's teams stand alone meanwhile.
bool CCastleMode::StartPassiveSkills() {
    // One round per call. Dismiss leaves the field empty, so that the first Appear finds no former
    // teams to send off.
    return mLoader.OneByOne(Rounds, [](size_t round) {
        SiegeTeams::FaceOff(round);
        for (CCharacter* fighter : SiegeTeams::OnField()) Fighters::StartPassiveSkills(*fighter);
        SiegeTeams::Dismiss();
    });
}

void CCastleMode::StartBattle() {
    if (CPlayPanel* overlay = TakePlayPanel()) {
        overlay->SetPause(nullptr);
        overlay->SetSpeed(CUserCache::GetCastleXSpeed());
        overlay->SetPlayersInfo();
        overlay->SetScore(0, 0, false);
    }
    CMatchManager::Cameras()->Adjust("Assault");
    CMatchManager::Cameras()->Move(Data().CastleNodeConfig->CameraPositions.front(), 0);
    CMatchManager::ShowPlayPanel();
    CReplayManager::Instance()->OnMatchStart();
    CReplayManager::Instance()->OnShowScore(0, 0, false);
    // From here on _UpdateMoving leads, beginning with ShowScore.
    State = VORN::EMatchState::Moving;
}
