/*
 * Puts documents through UpdateProfile, either for the player's own instance, which LogInWith must
 * create before Receive can change it, or for an opponent that stays apart from it.
 */
#include "support/Documents.h"

ZUserProfile& LogInWith(std::string_view document) {
    std::make_shared<ZUserProfile>()->CreateInstance();
    Receive(document);
    return Me();
}

void Receive(std::string_view document) { Me().UpdateProfile(*JsonOf(document)); }

std::shared_ptr<ZUserProfile> OpponentWith(std::string_view document) {
    auto opponent = std::make_shared<ZUserProfile>();
    opponent->UpdateProfile(*JsonOf(document));
    return opponent;
}

engine::SharedJson JsonOf(std::string_view text) {
    std::string why;
    if (engine::SharedJson json = engine::ParseShared(text, &why)) return json;
    ADD_FAILURE() << why;
    // Callers dereference the result, so even a failed parse must yield a document.
    return engine::ParseShared("{}");
}
