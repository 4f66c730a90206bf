/*
 * Reads the rows of castles and of their defenders' advantages. Rows keep language keys, a
 * picture's name and the buff's ID, and the accessors resolve these at each call, so a castle row
 * can be read before the buff it names.
 */
#include "model/castle/ZCastleNodeInfo.h"

#include "data/CLanguageManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"

std::optional<engine::ParseError> ZCastleBuffInfo::LoadJSON(const engine::Json& data) {
    static const engine::JsonField<ZCastleBuffInfo> Fields[] = {
        {"_ID", &ZCastleBuffInfo::_ID},
        {"Description", &ZCastleBuffInfo::mDescription},
        {"Image", &ZCastleBuffInfo::mImage},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::string ZCastleBuffInfo::Description() const { return CLanguageManager::LoadKey(mDescription); }

engine::Sprite* ZCastleBuffInfo::Image() const { return CUxAssetManager::LoadAvatar(mImage); }

std::optional<engine::ParseError> ZCastleNodeInfo::LoadJSON(const engine::Json& data) {
    // The ID stands under "_NodeID" here, while ZCastleBuffInfo reads its own from "_ID".
    static const engine::JsonField<ZCastleNodeInfo> Fields[] = {
        {"_NodeID", &ZCastleNodeInfo::_ID},    {"Chapter", &ZCastleNodeInfo::Chapter},
        {"Ticket", &ZCastleNodeInfo::Ticket},  {"Value", &ZCastleNodeInfo::Value},
        {"Name", &ZCastleNodeInfo::mName},     {"LogicID", &ZCastleNodeInfo::LogicID},
        {"BuffID", &ZCastleNodeInfo::mBuffID},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::string ZCastleNodeInfo::Name() const { return CLanguageManager::LoadKey(mName); }

std::shared_ptr<ZCastleBuffInfo> ZCastleNodeInfo::BuffInfo() const {
    // The castle stores only the number of its buff; the row itself belongs to another table and
    // is looked up there.
    return CDataManager::Instance()->GetCastleBuffInfo(mBuffID);
}
