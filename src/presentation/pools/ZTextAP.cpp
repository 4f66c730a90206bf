/*
 * Reads a text style from JSON: the table ties each key to a member, or to a function where the
 * value has to be taken apart.
 */
#include "presentation/pools/ZTextAP.h"

namespace {

// "255|0|0|128"
void ReadColor(const engine::Json& value, ZTextAP& style) {
    const std::string text = engine::Text(value);
    std::vector<float> shares;
    for (const std::string_view part : engine::Split(text, '|')) {
        const std::optional<float> number = engine::ParseNumber<float>(part);
        // A part that is no number ends the reading: "255|0|x|128" leaves two shares and is
        // refused below. Parts after the fourth are ignored.
        if (!number) break;
        shares.push_back(*number / 255);
    }
    if (shares.size() < 4) throw engine::ParseError{"not four numbers: " + text};
    style.Color = {shares[0], shares[1], shares[2], shares[3]};
}

void ReadDataFields(const engine::Json& value, ZTextAP& style) {
    style.EnumDataField = engine::Text(value);
    // The parts are views into EnumDataField, so the text has to be stored there first and copied
    // afterwards.
    const std::vector<std::string_view> fields = engine::Split(style.EnumDataField, '|');
    style.DataFields = std::vector<std::string>(fields.begin(), fields.end());
}

const engine::JsonField<ZTextAP> StyleFields[] = {
    {"Name", &ZTextAP::Name},       {"Size", &ZTextAP::Size}, {"Color", ReadColor},
    {"Icon", &ZTextAP::Icon},       {"Anim", &ZTextAP::Anim}, {"Font", &ZTextAP::Font},
    {"DataFields", ReadDataFields},
};

}  // namespace

std::optional<engine::ParseError> ZTextAP::LoadJSON(const engine::Json& data) {
    return engine::ReadRecord(data, *this, StyleFields);
}
