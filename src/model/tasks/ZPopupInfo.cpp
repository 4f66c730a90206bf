/*
 * Fills a promotion row from its JSON object through one table that pairs keys with members, and
 * returns the error that the reader reports, if there is one.
 */
#include "model/tasks/ZPopupInfo.h"

using engine::Json;

std::optional<engine::ParseError> ZPopupInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<ZPopupInfo> Fields[] = {
        {"PopupInfoID", &ZPopupInfo::PopupInfoID}, {"PopupName", &ZPopupInfo::PopupName},
        {"ImgURL", &ZPopupInfo::ImgURL},           {"ForwardPanel", &ZPopupInfo::ForwardPanel},
        {"Priority", &ZPopupInfo::Priority},       {"Time", &ZPopupInfo::Time},
        {"Avatar", &ZPopupInfo::Avatar},
    };
    return engine::ReadRecord(data, *this, Fields);
}
