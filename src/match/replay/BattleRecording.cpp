/*
 * Gathers what is known about the fighters and hands it to CReplayManager as JSON or as rows
 * divided by "|". LoadReplayManager has to come first, because it initialises the recorder and
 * writes the header. The line-ups and players are read from FakeProfileA and FakeProfileB of
 * CDataManager, so these have to be set by then. The statistics come from the lists of
 * CEntityManager as they are at the time of the call, so a character that is no longer listed has
 * no row.
 */
#include "match/replay/BattleRecording.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/CStatisticalCompoment.h"
#include "match/replay/CReplayManager.h"
#include "model/heroes/ZCharacter.h"
#include "model/nodes/CNodeCharacterInfo.h"
#include "model/profile/ZUserProfile.h"
#include "tables/CDataManager.h"

#include <boost/json.hpp>

using engine::JsonArray;
using engine::JsonObject;

namespace BattleRecording {

namespace {

// A row is id, level, grade, star and quality, as in "1001|30|3|5|4". Characters that the profile
// does not own are left out, so there may be fewer rows than ids. Without a profile the array is
// empty.
JsonArray LineUpOf(const ZUserProfile* profile, CharacterIDs ids) {
    JsonArray rows;
    for (const std::string& id : ids) {
        if (const auto owned = profile ? profile->GetCharacter(id) : nullptr) {
            rows.emplace_back(engine::Format("{0}|{1}|{2}|{3}|{4}", id, owned->Level(), owned->Grade(),
                                             owned->Star(), owned->Quality()));
        }
    }
    return rows;
}

void Open(EReplayGameType type, int nodeID, const JsonObject& lineUps) {
    CReplayManager* recorder = CReplayManager::Instance();
    // Has to come before OnMatchInfo, which already writes the first commands of the new
    // recording.
    recorder->Init();
    recorder->OnMatchInfo(type, std::to_string(nodeID), engine::WriteJson(lineUps));
}

JsonObject PlayerOf(const ZUserProfile* profile) {
    // Without a profile the object is empty, but RecordPlayers still writes its key, so "A" and
    // "B" are both there.
    if (!profile) return {};
    return {{"Name", profile->Name()},
            {"Level", profile->Level()},
            {"_id", profile->ID()},
            {"Avatar", profile->AvatarID()},
            {"Frame", profile->FrameID()}};
}

// A row is UDID, id, quality, star, grade, level, damage dealt and damage taken, as in
// "12|1001|4|5|3|30|5200|3100". The ranks stand in another order than in LineUpOf. Every character
// listed needs its NodeCharacterInfo and its statistical component, since both are used without a
// check.
JsonArray StatisticsOf(const CEntityManager::CharacterList& side) {
    JsonArray rows;
    for (const CCharacter* character : side) {
        const CNodeCharacterInfo::BaseInfo& unit = character->NodeCharacterInfo->Base;
        const CStatisticalCompoment* totals = character->StatisticalComponent();
        rows.emplace_back(engine::Format("{0}|{1}|{2}|{3}|{4}|{5}|{6}|{7}", character->UDID(),
                                         character->GetCharacterData()->GetID(), unit.Quality, unit.Star,
                                         unit.Grade, unit.Level, totals->TotalDamage,
                                         totals->TotalDamageReceived));
    }
    return rows;
}

}  // namespace

void LoadReplayManager(EReplayGameType type, int nodeID, CharacterIDs teamA) {
    // Writes no "teamB" at all, where the duel below would write one even if it were empty.
    Open(type, nodeID, {{"teamA", LineUpOf(CDataManager::Instance()->FakeProfileA.get(), teamA)}});
}

void LoadReplayManager(EReplayGameType type, int nodeID, CharacterIDs teamA, CharacterIDs teamB) {
    const CDataManager* data = CDataManager::Instance();
    Open(type, nodeID,
         {{"teamA", LineUpOf(data->FakeProfileA.get(), teamA)},
          {"teamB", LineUpOf(data->FakeProfileB.get(), teamB)}});
}

void RecordPlayers() {
    const CDataManager* data = CDataManager::Instance();
    const JsonObject players{{"A", PlayerOf(data->FakeProfileA.get())},
                             {"B", PlayerOf(data->FakeProfileB.get())}};
    CReplayManager::Instance()->OnPlayerInfo(engine::WriteJson(players));
}

void RecordEntityCreate(CCharacter& character, const std::string& modelID, bool isBoss) {
    const CNodeCharacterInfo::BaseInfo& unit = character.NodeCharacterInfo->Base;
    // The doubled braces come out as single ones, which makes this a JSON object. Its keys are the
    // ones that BattlePlayback::ApplyExtraEntityData looks up, where a key that is renamed on one
    // side alone would count as 1.
    const std::string extra = engine::Format(R"({{"s":{0},"lv":{1},"quality":{2},"star":{3},"grade":{4}}})",
                                             engine::ToExactText(unit.ModelScale()), unit.Level, unit.Quality,
                                             unit.Star, unit.Grade);
    // The star is told twice: here as the extraData of the entity, and in the JSON for the
    // level-up and the portrait.
    CReplayManager::Instance()->OnCreateEntity(&character, VORN::EEntityType::Character, unit.ID,
                                               std::to_string(unit.Star), unit.Index, modelID, isBoss, extra);
}

void RecordStatistics() {
    const CEntityManager* entities = CEntityManager::Instance();
    const JsonObject statistics{{"teamA", StatisticsOf(entities->OwnerCharacters)},
                                {"teamB", StatisticsOf(entities->EnemyCharacters)}};
    CReplayManager::Instance()->OnStatistics_V2(engine::WriteJson(statistics));
}

}  // namespace BattleRecording
