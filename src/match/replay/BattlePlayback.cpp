/*
 * Turns the commands of a recording into what is seen and heard. Play finds the handler for the
 * header in a table, and the handler reads its arguments by their place and passes them on to the
 * entities, the pools or the audio. Entities are found by UDID, so their creation has to be played
 * before the commands that name them. Effects are given their recorded UDID when they appear, and
 * the commands that remove them search the pools for it. MappingInfo fills the table of short
 * names, which later texts and sounds look into.
 */
#include "match/replay/BattlePlayback.h"

#include "battle/entities/CEntityManager.h"
#include "battle/entities/character/CCharacter.h"
#include "battle/entities/character/CCharacterData.h"
#include "battle/entities/character/Characters.h"
#include "battle/entities/controller/CCharacterController.h"
#include "engine/Log.h"
#include "engine/scene/SceneObject.h"
#include "presentation/audio/CAudioManager.h"
#include "presentation/models/CDummyMapping.h"
#include "presentation/pools/CPoolerManager.h"
#include "presentation/pools/CPoolerObjectParticle.h"
#include "presentation/pools/CPoolerObjectUx_FilledChase.h"
#include "presentation/pools/ZTextAP.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"

using engine::SceneObject;
using engine::Vector3;

namespace {

using Command = BattlePlayback::Command;

CCharacter* CharacterOf(const Command& command) { return FindCharacter(command.GetAsUShort(0)); }

// Takes three arguments in a row: from place 1 on, these are 1, 2 and 3.
Vector3 PlaceOf(const Command& command, size_t place = 0) {
    return {command.GetAsFloat(place), command.GetAsFloat(place + 1), command.GetAsFloat(place + 2)};
}

// Reads what ColorText of the recorder writes: "255.128.0" becomes red 1, green about 0.5 and blue
// 0. A part that is no number counts as 0, but with more or fewer than three parts the ParseError
// makes Play drop the whole command.
engine::Color ColorOf(const std::string& text) {
    const std::vector<std::string_view> parts = engine::Split(text, '.');
    if (parts.size() != 3) throw engine::ParseError{"no colour: " + text};
    const auto channel = [](std::string_view part) {
        return static_cast<float>(engine::ParseNumber<int>(part).value_or(0)) / 255;
    };
    // As clear as the animation of the text makes it.
    return {channel(parts[0]), channel(parts[1]), channel(parts[2]), 1};
}

// None if the entity, its model, the mapping or the dummy is missing, so callers need to check the
// result alone.
SceneObject* DummyOf(const CEntity* entity, uint8_t dummy) {
    const SceneObject* model = entity ? entity->SceneObject() : nullptr;
    const auto* mapping = model ? model->Get<CDummyMapping>() : nullptr;
    return mapping ? mapping->GetDummy(EDummyType{dummy}) : nullptr;
}

}  // namespace

BattlePlayback::Handler BattlePlayback::FindHandler(EReplayCommandHeader header) {
    using enum EReplayCommandHeader;
    using Self = BattlePlayback;
    // Built at the first call and shared by all playbacks. A header that is not in it, such as
    // MatchStart, gives a null handler, and Play then answers false so that its caller can deal
    // with the command. A new command needs a row here to be shown.
    static const std::map<EReplayCommandHeader, Handler> Handlers{
        {EntityCreate, &Self::ProcessCreateEntity},
        {EntityInfo, &Self::ProcessUpdateEntity},
        {EntityAnimation, &Self::ProcessPlayAnimation},
        {SpawnParticles, &Self::ProcessSpawnParticles},
        {UnSpawnParticles, &Self::ProcessUnSpawnParticles},
        {SpawnLineRender, &Self::ProcessSpawnLineRender},
        {UnSpawnLineRender, &Self::ProcessUnSpawnLineRender},
        {SpawnText, &Self::ProcessSpawnText},
        {SpawnText_V2, &Self::ProcessSpawnText_V2},
        {StatusIconAdd, &Self::ProcessStatusIconAdd},
        {StatusIconAdd_V2, &Self::ProcessStatusIconAdd_V2},
        {StatusIconRemove, &Self::ProcessStatusIconRemove},
        {PlaySfx, &Self::ProcessPlaySFX},
        {PlaySfxTransform, &Self::ProcessPlaySFXTransform},
        {PlayVoice, &Self::ProcessPlayVoice},
        {MappingInfo, &Self::ProcessMappingInfo},
    };
    const auto handler = Handlers.find(header);
    return handler == Handlers.end() ? nullptr : handler->second;
}

CEntity* BattlePlayback::EntityOf(const Command& command, size_t place) {
    return CEntityManager::Instance()->FindEntityByUDID(command.GetAsUShort(place));
}

SceneObject* BattlePlayback::Numbered(SceneObject* effect, uint32_t udid) {
    auto* pooled = effect ? effect->Get<CPoolerObject>() : nullptr;
    // The spawn commands of particles hold the UDID in 32 bits, those that remove them in 16.
    // Cutting it here makes both agree: 65537 is kept as 1, and is looked for as 1.
    if (pooled) pooled->setUDID(static_cast<uint16_t>(udid));
    return effect;
}

bool BattlePlayback::Play(const Command& command) {
    const Handler handler = FindHandler(command.Header);
    if (!handler) return false;
    // An argument that cannot be read ends this command alone, and the next one plays as usual.
    // What the handler had done up to then stays done. The answer is still true, since the command
    // was known.
    try {
        (this->*handler)(command);
    } catch (const engine::ParseError& error) {
        engine::LogInfo("[BattlePlayback] A command is dropped: " + error.text);
    }
    return true;
}

// The places are those of CReplayManager::OnCreateEntity: type, id, extraData, index, modelID,
// isBoss, extra. The index stands behind the model here, though its place is 3, because designated
// initialisers have to follow the order of the struct.
void BattlePlayback::ProcessCreateEntity(const Command& command) {
    EntityOrder order{.type = command.GetAsEntityType(0),
                      .id = command.GetAsString(1),
                      .extraData = command.GetAsString(2),
                      .modelID = command.GetAsString(4),
                      .index = command.GetAsUShort(3),
                      .isControl = true,
                      .isBoss = command.GetAsByte(5) != 0,
                      .isReplay = true};
    // Derived classes may change the order here, so this has to come before the id is looked up
    // and the entity is created.
    PrepareOrder(order);
    const std::string extra = command.GetAsString(6);
    // Asked before anything is created, so a character whom the tables do not know leaves no
    // half-made entity behind.
    if (order.type == VORN::EEntityType::Character &&
        !CDataManager::Instance()->GetCharacterData(order.id, false))
        return engine::LogError("There is no character " + order.id);
    CEntity* entity = CEntityManager::Instance()->CreateObject(order);
    if (!entity) return;
    // Comes before OnCreated, so that derived classes find the character with its scale, ranks and
    // bar.
    if (CCharacter* character = CCharacter::From(entity)) ApplyExtraEntityData(*character, order.id, extra);
    OnCreated(*entity);
}

void BattlePlayback::ProcessPlayAnimation(const Command& command) {
    const CCharacter* character = CharacterOf(command);
    CCharacterController* body = character ? character->CharController() : nullptr;
    // The speed is optional. Without a third argument the animation plays at speed 1.
    const float speed = command.IsOutOfParams(2) ? 1 : command.GetAsFloat(2);
    if (body) body->SetAnimState(static_cast<VORN::EAnimState>(command.GetAsInt(1)), speed);
}

// The first argument decides the layout of the rest. With AtPlace come x, y, z, particle, profile
// and UDID, with OnEntity the UDID of the entity, then particle, profile and the UDID of the
// effect. The two values have to match those of the recorder. Any other value shows nothing, and
// neither does an entity that is not found.
void BattlePlayback::ProcessSpawnParticles(const Command& command) {
    enum Placement : uint8_t { OnEntity = 1, AtPlace = 2 };
    CPoolerManager* pools = CPoolerManager::Instance();
    if (command.GetAsByte(0) == AtPlace) {
        const uint16_t particle = command.GetAsUShort(4), profile = command.GetAsUShort(5);
        Numbered(pools->UseParticle(PlaceOf(command, 1), particle, profile, nullptr), command.GetAsUInt(6));
    } else if (command.GetAsByte(0) == OnEntity) {
        CEntity* entity = EntityOf(command, 1);
        const uint16_t particle = command.GetAsUShort(2), profile = command.GetAsUShort(3);
        if (entity) Numbered(pools->UseParticle(entity, particle, profile, entity), command.GetAsUInt(4));
    }
}

void BattlePlayback::ProcessUnSpawnParticles(const Command& command) {
    CPoolerManager* pools = CPoolerManager::Instance();
    // The pool bears the particle's number as its name, so a recorded 1204 is looked for in the
    // pool "1204".
    SceneObject* particle = FindParticle(command.GetAsUShort(1), engine::ToText(command.GetAsInt(2)));
    if (!particle) return;
    switch (static_cast<EParticleReturn>(command.GetAsByte(0))) {
        case EParticleReturn::Return: return pools->ReturnParticle(particle);
        case EParticleReturn::Immediate: return pools->ReturnParticleImmediate(particle);
        // One of those whom it serves has let go. The last one's Return is told as well.
        case EParticleReturn::ByCount: return;
        case EParticleReturn::Instance: return pools->ReturnParticleInstance(particle);
    }
}

SceneObject* BattlePlayback::FindParticle(uint16_t udid, const std::string& pool) const {
    return CPoolerManager::Instance()->FindParticleByUDID(udid, pool);
}

void BattlePlayback::ProcessSpawnLineRender(const Command& command) {
    SceneObject* start = DummyOf(EntityOf(command, 0), command.GetAsByte(1));
    SceneObject* end = DummyOf(EntityOf(command, 2), command.GetAsByte(3));
    const std::string line = command.GetAsString(4);
    // Read before the line is made. If it is missing the command is dropped here, and no line
    // stays behind without the number needed to remove it.
    const uint16_t udid = command.GetAsUShort(6);
    if (start && end)
        Numbered(CPoolerManager::Instance()->UseLineRenderer(start, end, line, command.GetAsFloat(5)), udid);
}

void BattlePlayback::ProcessUnSpawnLineRender(const Command& command) {
    CPoolerManager* pools = CPoolerManager::Instance();
    // The line's name comes first and its UDID second, the other way round from particles. The
    // name is also that of the pool. The virtual FindParticle is not asked, so what a derived
    // class changes there does not affect lines.
    pools->ReturnLineRenderer(pools->FindParticleByUDID(command.GetAsUShort(1), command.GetAsString(0)));
}

// Here the colour is argument 3, and animation and font are written in full. ProcessSpawnText_V2
// has the size at 3, short names at 4 and 5, and the colour at the end.
void BattlePlayback::ProcessSpawnText(const Command& command) {
    CPoolerManager::Instance()->UseUx_Text(
        CharacterOf(command), command.GetAsString(1), command.GetAsString(2), ColorOf(command.GetAsString(3)),
        command.GetAsInt(4), command.GetAsString(5), command.GetAsString(6));
}

void BattlePlayback::ProcessSpawnText_V2(const Command& command) {
    // Older files tell no colour.
    const engine::Color color = command.IsOutOfParams(6) ? engine::Color() : ColorOf(command.GetAsString(6));
    CPoolerManager::Instance()->UseUx_Text(CharacterOf(command), command.GetAsString(1),
                                           command.GetAsString(2), color, command.GetAsInt(3),
                                           FullName(command, 4), FullName(command, 5));
}

void BattlePlayback::ProcessStatusIconAdd(const Command& command) {
    const CCharacter* character = CharacterOf(command);
    // Recorded in 16 bits, but the bar keeps its icons under a single byte.
    // ProcessStatusIconRemove narrows its number in the same way, so that both mean the same icon.
    const auto field = static_cast<uint8_t>(command.GetAsUShort(1));
    // This command tells the field alone, so the icon has to come from the tables. If they have no
    // style for it, none is added. The V2 command brings the name of the sprite and needs no
    // table.
    const auto style = CDataManager::Instance()->GetTextAPDataFieldID(VORN::EEntityDataFields{field}, true);
    if (character && character->FilledChase && style)
        character->FilledChase->AddStatusIcon(CUxAssetManager::LoadIconStatus(style->Icon), field);
}

void BattlePlayback::ProcessStatusIconAdd_V2(const Command& command) {
    const CCharacter* character = CharacterOf(command);
    if (!character || !character->FilledChase) return;
    character->FilledChase->AddStatusIcon(CUxAssetManager::LoadIconStatus(command.GetAsString(2)),
                                          command.GetAsByte(1));
}

void BattlePlayback::ProcessStatusIconRemove(const Command& command) {
    const CCharacter* character = CharacterOf(command);
    const auto icon = static_cast<uint8_t>(command.GetAsUShort(1));
    if (character && character->FilledChase) character->FilledChase->RemoveStatusIcon(icon);
}

// The place takes up arguments 0 to 2, so the folder is at 3 and the clip at 4. Only the folder
// may be a short name: "au2" becomes "Audios/SoundFXs/Common/".
void BattlePlayback::ProcessPlaySFX(const Command& command) {
    CAudioManager::Instance()->PlaySFX3D(FullName(command, 3), command.GetAsString(4), PlaceOf(command),
                                         false);
}

void BattlePlayback::ProcessPlaySFXTransform(const Command& command) {
    const CEntity* entity = EntityOf(command);
    if (!entity) return;
    // The sound is given the scene object and not a fixed place. The last argument is the
    // recorder's loop flag, written as text: "1" is yes, and anything else is no.
    CAudioManager::Instance()->PlaySFX3D(FullName(command, 1), command.GetAsString(2), entity->SceneObject(),
                                         command.GetAsString(3) == "1");
}

void BattlePlayback::ProcessPlayVoice(const Command& command) {
    CAudioManager::Instance()->PlayVoice3D(FullName(command, 3), command.GetAsString(4), PlaceOf(command),
                                           false, 0);
}

// Reads a table such as "a1~Text_Default|f2~Text_Red", which gives two entries. A piece that does
// not split into exactly two names is passed over, and an alias told again takes its latest
// meaning. It has to be played before the commands that use the aliases, and the recorder writes
// it right behind the match info.
void BattlePlayback::ProcessMappingInfo(const Command& command) {
    const std::string table = command.GetAsString(0);
    for (const std::string_view pair : engine::Split(table, '|')) {
        const std::vector<std::string_view> names = engine::Split(pair, '~');
        if (names.size() == 2) mShortNames.insert_or_assign(std::string(names[0]), names[1]);
    }
}

// A name that is not in the table is returned as it stands. So recordings that write their names
// in full play through the same handlers.
std::string BattlePlayback::FullName(const Command& command, size_t place) const {
    std::string name = command.GetAsString(place);
    const auto known = mShortNames.find(name);
    return known == mShortNames.end() ? name : known->second;
}
