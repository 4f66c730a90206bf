/*
 * Reads an opponent and rates its strength. Heroes and pets go into one list, and the base keeps
 * only their IDs, so the power of a node is found by handing the base a finder that searches this
 * list. GetTotalPower rates the whole list without looking at the base.
 */
#include "model/assault/ZAssaultEnemyInfo.h"

#include "model/FindByID.h"
#include "model/Reading.h"
#include "model/assault/ZAssault.h"
#include "model/heroes/ZCharacter.h"
#include "model/modes/TeamPower.h"
#include "tables/CDataManager.h"

using engine::Json;

namespace {

void ReadBase(const Json& value, ZAssaultEnemyInfo& enemy) {
    enemy.Assault = Reading::Value<std::shared_ptr<ZAssault>>(value);
}

void ReadDefenders(const Json& list, ZAssaultEnemyInfo& enemy) {
    for (const Json& character : engine::Items(list)) {
        // Appends, because the heroes and the pets both come through here into the same list.
        enemy.ListDefenseCharacter.push_back(std::make_shared<ZCharacter>(Reading::Object(character)));
    }
}

}  // namespace

std::optional<engine::ParseError> ZAssaultEnemyInfo::LoadJSON(const Json& data) {
    // Not static, unlike a fixed table of keys: the key of the base depends on this record.
    // "Arena2" wins when both are there, and "GWDefend" is read otherwise.
    const engine::JsonField<ZAssaultEnemyInfo> fields[] = {
        {"_id", &ZAssaultEnemyInfo::_ID},
        {"Name", &ZAssaultEnemyInfo::Name},
        {"Avatar", &ZAssaultEnemyInfo::mAvatar},
        {"Level", &ZAssaultEnemyInfo::Level},
        {engine::Find(data, "Arena2") ? "Arena2" : "GWDefend", ReadBase},
        {"ListHero", ReadDefenders},
        {"ListPet", ReadDefenders},
    };
    // The readers only append, so without this a second load would keep the former defenders. It
    // happens before reading, so a failed load loses them too.
    ListDefenseCharacter.clear();
    return engine::ReadRecord(data, *this, fields);
}

std::shared_ptr<ZAccountAvatarInfo> ZAssaultEnemyInfo::AvatarInfo() const {
    return CDataManager::Instance()->GetAccountAvatarInfo(mAvatar);
}

std::shared_ptr<ZAccountFrameInfo> ZAssaultEnemyInfo::FrameInfo() const {
    return CDataManager::Instance()->GetAccountFrameInfo(0);
}

std::shared_ptr<ZCharacter> ZAssaultEnemyInfo::GetCharacter(std::string_view charID) const {
    return FindByID(ListDefenseCharacter, charID);
}

int ZAssaultEnemyInfo::GetTotalPower(bool isRecalculate) const {
    return TeamPower(ListDefenseCharacter, isRecalculate);
}

int ZAssaultEnemyInfo::GetNodeHighestPower(bool isRecalculate) const {
    // Capturing this is enough, as the finder is used only during the call below.
    const auto findDefender = [this](std::string_view id) { return GetCharacter(id); };
    return Assault ? Assault->GetHighestPower(findDefender, isRecalculate) : 0;
}
