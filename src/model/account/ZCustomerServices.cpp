/*
 * Keeps the support address, title and body from the latest readable configuration and builds a
 * "mailto:" link from them each time the player asks for help.
 */
#include "model/account/ZCustomerServices.h"

#include "data/HubSlots.h"
#include "engine/device/Device.h"
#include "engine/device/Http.h"

namespace {

// Escapes only what would end its field of the address: the configuration may have escaped the rest.
std::string KeepInField(std::string text) {
    // "%" is left alone, so a title that already holds "%20" keeps it, while "a&b" becomes
    // "a%26b".
    for (const char* sign : {"&", "#", "?", " ", "\r", "\n"}) {
        text = engine::Replace(text, sign, ZCustomerServices::MyEscapeURL(sign));
    }
    return text;
}

}  // namespace

std::string ZCustomerServices::MyEscapeURL(std::string_view url) {
    // A real plus is "%2B" by now, so a "+" that is left stands for a blank.
    return engine::Replace(engine::UrlEncode(url), "+", "%20");
}

void ZCustomerServices::LoadData(const engine::Json& data) {
    using enum engine::Presence;
    static const engine::JsonField<ZCustomerServices> Fields[] = {
        {"email", &ZCustomerServices::emailAddress, Required},
        {"title", &ZCustomerServices::emailTitle, Required},
        {"body", &ZCustomerServices::emailContent, Required},
    };
    const engine::SharedJson configuration = engine::ParseShared(engine::Get<std::string>(data, "d"));
    const engine::Json* letter = configuration ? engine::Find(*configuration, "CustomerServices") : nullptr;
    // Filled apart, so a missing text leaves the former three in place.
    ZCustomerServices read;
    if (letter && !engine::ReadRecord(*letter, read, Fields)) *this = std::move(read);
}

void ZCustomerServices::OpenEmailSupport() const {
    if (emailAddress.empty()) return;
    // The ID goes in before the escaping, which covers the whole body: a "%20" configured there
    // would become "%2520".
    const std::string body = engine::Replace(emailContent, "{0}", HubSlots::Instance()->accountID());
    engine::GameDevice().Open("mailto:" + KeepInField(emailAddress) + "?subject=" + KeepInField(emailTitle) +
                              "&body=" + MyEscapeURL(body));
}
