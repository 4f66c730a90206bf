/*
 * Writes what happens in the battle as commands, each a header with arguments in a fixed order.
 * BattlePlayback reads these by their place, so an argument may be moved, or change its type, only
 * together with its reader. Hooks that also change an entity or the snapshots ask IsEnable first,
 * so that a battle without a recording is left as it is. Some names are shortened by a table of
 * aliases, which is itself written behind the match info, so that a recording brings along what is
 * needed to read it.
 */
#include "match/replay/CReplayManager.h"

#include "battle/entities/CEntity.h"
#include "battle/entities/CEntityManager.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "match/CMatchManager.h"

using engine::Vector3;
using enum EReplayCommandHeader;

namespace {

struct Alias {
    std::string_view alias, text;
};

// The signs "~" and "|" may not occur in either column, because OnCreateMappingInfo divides the
// table with them. Both columns have to be free of duplicates: of two equal texts the first row
// would be used, and of two equal aliases the player would keep the last.
constexpr Alias Aliases[] = {
    {"au1", "Audios/SoundFXs/Characters/"},
    {"au2", "Audios/SoundFXs/Common/"},
    {"a1", "Text_Default"},
    {"a2", "Text_DamageBasic"},
    {"a3", "Text_DamgeBasic"},
    {"f1", "Text_White"},
    {"f2", "Text_Red"},
    {"f3", "Text_Blue"},
};

// The argument of commands that have nothing to tell.
constexpr uint8_t Nothing = 1;
// Where particles appear.
constexpr uint8_t OnEntity = 1, AtPlace = 2;

uint8_t Byte(bool flag) { return flag; }

// For flags that travel as text. The reader of PlaySfxTransform compares with "1", so a byte from
// the function above would not do in its place.
const char* Digit(bool flag) { return flag ? "1" : "0"; }

// Puts a place into a single argument, as "1|0|2.5", where other commands spend three on it.
std::string PlaceText(Vector3 place) {
    return engine::ToText(place.x) + "|" + engine::ToText(place.y) + "|" + engine::ToText(place.z);
}

// The share is cut and not rounded: 0.5 gives 127.5 and is written as 127, which the player reads
// as about 0.498. The alpha is not written.
std::string ColorText(engine::Color color) {
    const auto channel = [](float share) { return engine::Truncate<uint8_t>(share * 255); };
    return engine::Format("{0}.{1}.{2}", channel(color.r), channel(color.g), channel(color.b));
}

}  // namespace

// Only a whole name is replaced: "Text_Red" becomes "f2", but a longer text that contains it stays
// as it is. The result points either into the table or at the caller's own text, so it may not
// outlive that text.
std::string_view CReplayManager::_Convert(std::string_view text) {
    // The players of a real-time battle do not know them.
    if (CMatchManager::IsMPMode()) return text;
    const auto found = std::ranges::find(Aliases, text, &Alias::text);
    return found == std::end(Aliases) ? text : found->alias;
}

void CReplayManager::OnMatchInfo(EReplayGameType type, std::string_view nodeID, std::string_view extra) {
    Record(MatchInfo, {static_cast<uint8_t>(type), nodeID, extra});
    // Follows the header at once, so that the aliases are known before the first command that uses
    // them.
    OnCreateMappingInfo();
}

// Joins all rows into a single argument,
// "au1~Audios/SoundFXs/Characters/|au2~Audios/SoundFXs/Common/" and so on, which
// ProcessMappingInfo takes apart again.
void CReplayManager::OnCreateMappingInfo() {
    std::vector<std::string> pairs;
    for (const auto& [alias, text] : Aliases) pairs.push_back(engine::Format("{0}~{1}", alias, text));
    Record(MappingInfo, {engine::Join(pairs, "|")});
}

void CReplayManager::OnPlayerInfo(std::string_view playersJson) { Record(PlayerInfo, {playersJson}); }

void CReplayManager::OnMatchStart() { Record(MatchStart, {}); }

void CReplayManager::OnMPMatchStart2() { Record(MatchStart2, {}); }

void CReplayManager::OnShowStartingContent(std::string_view key, int round) {
    Record(ShowStartingContent, {key, round});
}

// The scores are numbers, but the flag is the text "0" or "1".
void CReplayManager::OnShowScore(int scoreA, int scoreB, bool animate) {
    Record(ShowScore, {scoreA, scoreB, Digit(animate)});
}

void CReplayManager::OnCameraChange(Vector3 place, float duration) {
    Record(CameraChange, {place.x, place.y, place.z, duration});
}

void CReplayManager::OnBattlePiece(uint8_t index) { Record(BattlePiece, {index}); }

void CReplayManager::OnUsingItemStart() { Record(SkipStart, {Nothing}); }

void CReplayManager::OnUsingItemEnd() { Record(SkipEnd, {Nothing}); }

void CReplayManager::OnUpdateTimeEnable() { Record(UpdateTimeEnable, {Nothing}); }

void CReplayManager::OnUpdateTimeDisable() { Record(UpdateTimeDisable, {Nothing}); }

void CReplayManager::OnResetTime() { Record(ResetTime, {Nothing}); }

void CReplayManager::OnStatistics_V2(std::string_view json) { Record(Statistics_V2, {json}); }

// The winner is a byte: 1 for team A, otherwise 0.
void CReplayManager::OnEndMatch(bool teamAWon) { Record(EndMatch, {Byte(teamAWon)}); }

void CReplayManager::OnCreateEntity(CEntity* entity, VORN::EEntityType type, std::string_view id,
                                    std::string_view extraData, uint16_t index, std::string_view modelID,
                                    bool isBoss, std::string_view extra) {
    // Asked here because the snapshot data below may not be touched while nothing is recorded.
    if (!IsEnable()) return;
    Record(EntityCreate, {static_cast<int32_t>(type), id, extraData, index, modelID, Byte(isBoss), extra});
    // Without an entity the creation is still recorded, but there is nothing to take a snapshot
    // of.
    if (entity) UpdateSnapshotDB(*entity, type);
}

// Tells the entity as no boss and with an empty extra. Characters that have a line-up unit go
// through BattleRecording::RecordEntityCreate, which fills in both.
void CReplayManager::OnEntityMade(CEntity& entity, const EntityOrder& order) {
    OnCreateEntity(&entity, order.type, order.id, order.extraData, order.index, order.modelID, false, "");
}

void CReplayManager::OnPlayAnimation(const CEntity* entity, int animation, float speed) {
    if (entity) Record(EntityAnimation, {entity->UDID(), animation, speed});
}

void CReplayManager::OnCharacterDie(uint16_t udid) { Record(CharacterDie, {udid}); }

void CReplayManager::OnStatusIconAdd(uint16_t udid, uint16_t field) { Record(StatusIconAdd, {udid, field}); }

void CReplayManager::OnStatusIconAdd_V2(uint16_t udid, uint8_t statusID, std::string_view spriteName) {
    Record(StatusIconAdd_V2, {udid, statusID, spriteName});
}

void CReplayManager::OnStatusRemove(uint16_t udid, uint16_t statusID) {
    Record(StatusIconRemove, {udid, statusID});
}

// Tells a whole flight in one command: from where, at whom and how fast.
void CReplayManager::OnSpawnProjectile(CEntity* entity, Vector3 start, uint16_t targetUDID,
                                       uint16_t particleID, uint16_t profileID, uint32_t particleUDID,
                                       int speed) {
    if (!IsEnable() || !entity) return;
    // As the command describes the flight, the entity is taken out of the snapshots. The flag
    // belongs to the entity itself, so it is set only after the check that a recording is running.
    entity->IsIgnoreReplaySnapshot = true;
    // The speed is turned into a float so that the argument is recorded with that type and not as
    // an int.
    Record(SpawnProjectile, {entity->UDID(), PlaceText(start), targetUDID, particleID, profileID,
                             particleUDID, static_cast<float>(speed)});
}

void CReplayManager::OnSpawnParticles(CEntity* entity, uint16_t particleID, uint16_t profileID,
                                      uint32_t particleUDID) {
    if (!IsEnable() || !entity) return;
    // Undoes what OnSpawnProjectile may have set: an entity that carries particles has to be in
    // the snapshots again, since this command does not tell where it goes.
    entity->IsIgnoreReplaySnapshot = false;
    Record(SpawnParticles, {OnEntity, entity->UDID(), particleID, profileID, particleUDID});
}

// The layout for effects that belong to no entity. AtPlace as the first argument tells the player
// to expect three coordinates where the other layout has one UDID.
void CReplayManager::OnSpawnParticles(Vector3 place, uint16_t particleID, uint16_t profileID,
                                      uint32_t particleUDID) {
    Record(SpawnParticles, {AtPlace, place.x, place.y, place.z, particleID, profileID, particleUDID});
}

// The particleID is more than a note: the player makes the name of the pool from it, and searches
// that pool for the UDID.
void CReplayManager::OnParticleUnspawn(EParticleReturn function, uint16_t particleUDID, int particleID) {
    Record(UnSpawnParticles, {static_cast<uint8_t>(function), particleUDID, particleID});
}

void CReplayManager::OnSpawnLineRendererDummyToDummy(uint16_t udid, uint8_t dummy, uint16_t targetUDID,
                                                     uint8_t targetDummy, std::string_view lineID, float time,
                                                     uint16_t lineUDID) {
    Record(SpawnLineRender, {udid, dummy, targetUDID, targetDummy, lineID, time, lineUDID});
}

// The name is written before the UDID, against the order of the parameters, because the player
// expects the pool at place 0.
void CReplayManager::OnLineRendererUnspawn(uint16_t lineUDID, std::string_view lineID) {
    Record(UnSpawnLineRender, {lineID, lineUDID});
}

void CReplayManager::OnSpawnText(uint16_t udid, std::string_view textID, std::string_view value,
                                 engine::Color color, uint8_t size, std::string_view animation,
                                 std::string_view font) {
    Record(SpawnText, {udid, textID, value, ColorText(color), size, animation, font});
}

// The colour goes last, so that the player can do without it in recordings that end before it.
// Animation and font pass through _Convert, which the command without V2 does not do.
void CReplayManager::OnSpawnText_V2(uint16_t udid, std::string_view textID, std::string_view value,
                                    engine::Color color, uint8_t size, std::string_view animation,
                                    std::string_view font) {
    Record(SpawnText_V2, {udid, textID, value, size, _Convert(animation), _Convert(font), ColorText(color)});
}

// Still records when called, but logs an error each time. BattlePlayback has no handler for this
// header, so its Play answers false. The result is whatever StampWithTime makes of the new
// command.
int CReplayManager::OnSpawnParticles_Deprecated(uint16_t udid, Vector3 position, Vector3 direction,
                                                uint16_t targetUDID, uint16_t particleID, uint16_t profileID,
                                                uint16_t trajectoryID, uint32_t particleUDID,
                                                float duration) {
    engine::LogError("OnSpawnParticles_Deprecated");
    return StampWithTime(Record(SpawnParticles_Deprecated,
                                {OnEntity, udid, PlaceText(position), PlaceText(direction), targetUDID,
                                 particleID, profileID, trajectoryID, particleUDID, duration}));
}

void CReplayManager::OnParticleUnspawn_Deprecated(EParticleReturn function, uint16_t particleUDID,
                                                  int particleID, float duration) {
    engine::LogError("OnParticleUnspawn_Deprecated");
    Record(UnSpawnParticles_Deprecated, {static_cast<uint8_t>(function), particleUDID, particleID, duration});
}

void CReplayManager::OnPlaySFX(Vector3 place, std::string_view folder, std::string_view clip) {
    Record(PlaySfx, {place.x, place.y, place.z, _Convert(folder), clip});
}

// Names the entity instead of a place, so the folder moves up to argument 1. The loop flag has to
// be text, because the player compares it with "1".
void CReplayManager::OnPlaySFXTransform(uint16_t udid, std::string_view folder, std::string_view clip,
                                        bool loop) {
    Record(PlaySfxTransform, {udid, _Convert(folder), clip, Digit(loop)});
}

// Has the same layout as OnPlaySFX and differs in the header, by which the player chooses between
// voice and effect.
void CReplayManager::OnPlayVoice(Vector3 place, std::string_view folder, std::string_view clip) {
    Record(PlayVoice, {place.x, place.y, place.z, _Convert(folder), clip});
}
