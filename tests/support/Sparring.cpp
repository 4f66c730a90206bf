/*
 * Plays the far side of a match by messages alone: a guest joins the room, names his heroes,
 * confirms what he is sent and notes the health of the fighters. Join comes first, then Update
 * again and again, which Surroundings does once a frame. Messages about spawned objects and about
 * their state both go through Watch, which reads the commands, and Look, which picks the health
 * out of them.
 */
#include "support/Sparring.h"

#include "engine/Json.h"
#include "engine/Text.h"
#include "engine/scene/SceneObject.h"

#include <thread>

using namespace ZNetworkLayer;

void SparringPartner::Join(int port, std::string_view heroes) {
    mHeroes = heroes;
    mGuest.Join(port);
}

void SparringPartner::Update() {
    mGuest.client.Update(0);
    // The flag is set only once the room has given an ID, so he introduces himself a single time
    // and not too early.
    if (!mGuest.ownID.empty() && !std::exchange(mIsReady, true)) {
        mGuest.TellOfHimself(engine::Format(R"({"_h":"{0}","_p":6})", mHeroes));
        mGuest.Say(CommonMessageHeader::Ready);
    }
    while (mGuest.Heard(ZFPSMessageHeader::SpawnObject)) {
        ZMessageBuffer message = mGuest.Take(ZFPSMessageHeader::SpawnObject);
        Watch(message);
        mGuest.Say(CommonMessageHeader::LoadingComplete);
    }
    while (mGuest.Heard(ZFPSMessageHeader::ObjectInfo)) {
        ZMessageBuffer message = mGuest.Take(ZFPSMessageHeader::ObjectInfo);
        ZMessageBuffer answer = CreateMessage(ZFPSMessageHeader::TurnConfirm);
        // The first number goes back in the confirmation. Reading it also moves the buffer on to
        // the commands, where Watch has to begin.
        answer.Write(message.Read<uint32_t>());
        mGuest.Say(std::move(answer), MessageChannel::Logic);
        Watch(message);
    }
}

void SparringPartner::Watch(ZMessageBuffer& message) {
    CReplayManager::RCommand command;
    // Ends early when a command cannot be read, whatever the count says.
    for (int left = message.Read<uint16_t>(); left > 0 && command.ReadFromMessage(message); --left) {
        if (command.Header == EReplayCommandHeader::EntityInfo) Look(command);
    }
}

// The arguments are the time, the UDID, and groups of a key and its values.
void SparringPartner::Look(const CReplayManager::RCommand& command) {
    // How many values follow each key, by the key's number. A wrong entry would shift the reading
    // of everything behind it, and a key beyond the table throws.
    constexpr std::array<size_t, 11> Values{1, 2, 3, 1, 4, 1, 1, 0, 1, 1, 1};
    const auto number = [&](size_t place) { return command.Args.at(place).To<int>().value_or(0); };
    for (size_t place = 2; place < command.Args.size();) {
        const auto key = static_cast<EReplayPropertiesKey>(number(place++));
        if (key == EReplayPropertiesKey::EHP) health[static_cast<uint16_t>(number(1))] = number(place);
        // Here a count comes first and then pairs: a count of 2 skips 1 + 2 * 2 = 5 places.
        if (key == EReplayPropertiesKey::ECharData) place += 1 + 2 * static_cast<size_t>(number(place));
        place += Values.at(static_cast<size_t>(key));
    }
}

std::optional<int> SparringPartner::Winner() const {
    const engine::SharedJson users = engine::ParseShared(mGuest.users);
    if (!users) return std::nullopt;
    for (const engine::Json& user : engine::Items(*users)) {
        const engine::Json* result = engine::Find(user, "_mr");
        const engine::SharedJson read = result ? engine::ParseShared(engine::Text(*result)) : nullptr;
        // The first user with a readable result decides, and that result must have a "win".
        if (read) return engine::ParseNumber<int>(engine::Text(*engine::Find(*read, "win")));
    }
    return std::nullopt;
}

Surroundings* Surroundings::Begin() {
    engine::SceneObject* object = engine::SceneObject::Create("Surroundings");
    object->SurviveSceneLoads();
    return object->Add<Surroundings>();
}

void Surroundings::FrameStep(float) {
    // The partner is borrowed and has to live as long as he is set here.
    if (partner) partner->Update();
    std::this_thread::sleep_for(pause);
}
