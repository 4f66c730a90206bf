#pragma once

#include "engine/Json.h"

// The letter with which the player asks for help. Its texts come with the online configuration.
class ZCustomerServices {
public:
    // With "%20" for blanks.
    static std::string MyEscapeURL(std::string_view url);

    // Takes all three texts from the answer "GAME_CONFIG", or nothing.
    void LoadData(const engine::Json& data);
    // Opens the letter in the player's own program; nothing before there is an address.
    void OpenEmailSupport() const;

    std::string emailAddress;
    std::string emailTitle;
    std::string emailContent;  // "{0}" stands for the account's ID
};
