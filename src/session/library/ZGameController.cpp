#include "session/library/ZGameController.h"

#include "core/Common.Root.h"
#include "core/ZLog.h"
#include "engine/scene/ComponentSingleton.h"
#include "session/library/Documents.h"

namespace ZClientV2 {

using namespace ZCore;
using engine::Json;

namespace {

using Controller = ZGameController::GameController;
constexpr auto Required = engine::Presence::Required;

void ReadRooms(const Json& value, Controller& controller) {
    if (engine::IsNull(value)) throw engine::ParseError{"it is null"};
    controller.NumRoomAllive = engine::ParseNumber<int>(engine::Text(value)).value_or(0);
}

const engine::JsonField<Controller> ControllerFields[] = {
    {"m_ID", Documents::ReadText<&Controller::ID>, Required},
    {"m_Type", Documents::ReadText<&Controller::Type>, Required},
    {"m_Address", Documents::ReadText<&Controller::Address>, Required},
    {"m_NumRoomAlive", ReadRooms, Required},
};

}  // namespace

std::string Controller::URL(std::string_view path) const {
    if (path.starts_with('/')) path.remove_prefix(1);
    return engine::Format("https://{0}/{1}", Address, path);
}

ZGameController* ZGameController::GetInstance() {
    return engine::OnlyComponent<ZGameController>("ZGameServerController", Common::GetRootNode());
}

std::shared_ptr<Controller> ZGameController::GetGameController(std::string_view id) const {
    return Documents::WithID(m_Database, id);
}

std::shared_ptr<Controller> ZGameController::ChoiceGameController(std::string_view type) const {
    const Controllers ofThatKind = GetGameControllerByType(type);
    return ofThatKind.empty() ? nullptr : ofThatKind.front();
}

ZGameController::Controllers ZGameController::GetGameControllerByType(std::string_view type) const {
    Controllers found = m_Database;
    std::erase_if(found, [type](const auto& controller) { return controller->Type != type; });
    return found;
}

void ZGameController::FixedStep(float) {
    if (m_ProcessingState != ZGameControllerState::Refresh) return;
    const bool accepted = ZServerConnector::GetInstance()->Request(
        ZServerRequestTypeEnum::ZServiceGetControllers, {{"mode", "1"}}, {this, &ZGameController::OnAnswer});
    if (accepted) m_ProcessingState = ZGameControllerState::Waiting;
}

void ZGameController::_OnStateChange(ConnectorState state) {
    if (state == ConnectorState::Connected) Refresh();
    if (state == ConnectorState::Disconnected) Shutdown();
}

void ZGameController::OnAnswer(ZServerRequestTypeEnum, int code, const std::string& text) {
    m_ProcessingState = code == 200 ? TakeAnswer(text) : ZGameControllerState::ErrorWhileRefreshing;
}

ZGameController::ZGameControllerState ZGameController::TakeAnswer(const std::string& text) {
    const engine::SharedJson answer = Documents::ParseObject(text);
    if (!answer) return ZGameControllerState::ErrorWhileRefreshing;
    if (!engine::Find(*answer, "GSC")) return ZGameControllerState::ErrorWhileParseRefreshingData;

    // Both lists are merged as one, or the second would take away what the first has brought.
    std::vector<std::reference_wrapper<const Json>> elements;
    bool hasList = false;
    for (const char* key : {"GSC", "GM"}) {
        const Json* list = engine::Find(*answer, key);
        if (!list || !engine::IsList(*list)) continue;
        hasList = true;
        std::ranges::copy(engine::Items(*list), std::back_inserter(elements));
    }
    if (!hasList) return ZGameControllerState::Complete;
    for (const std::string& id : Documents::Merge(m_Database, elements, ControllerFields).added) {
        ZLog::Log(ZLog::LOG_FUNCTION, "[ZGameController] Add Game Controller {0}", id);
    }
    return ZGameControllerState::Complete;
}

}  // namespace ZClientV2
