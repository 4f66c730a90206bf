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
    if (!mGuest.ownID.empty() && !std::exchange(mIsReady, true)) {
        mGuest.TellOfHimself(engine::Format(R"({"_h":"{0}","_p":6})", mHeroes));
        mGuest.Say(CommonMessageHeader::Ready);
    }
    for (; mGuest.Heard(ZFPSMessageHeader::SpawnObject); mGuest.Take(ZFPSMessageHeader::SpawnObject))
        mGuest.Say(CommonMessageHeader::LoadingComplete);
    while (mGuest.Heard(ZFPSMessageHeader::ObjectInfo)) {
        ZMessageBuffer answer = CreateMessage(ZFPSMessageHeader::TurnConfirm);
        answer.Write(mGuest.Take(ZFPSMessageHeader::ObjectInfo).Read<uint32_t>());
        mGuest.Say(std::move(answer), MessageChannel::Logic);
    }
}

std::optional<int> SparringPartner::Winner() const {
    const engine::SharedJson users = engine::ParseShared(mGuest.users);
    if (!users) return std::nullopt;
    for (const engine::Json& user : engine::Items(*users)) {
        const engine::Json* result = engine::Find(user, "_mr");
        const engine::SharedJson read = result ? engine::ParseShared(engine::Text(*result)) : nullptr;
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
    if (partner) partner->Update();
    std::this_thread::sleep_for(pause);
}
