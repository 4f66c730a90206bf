#pragma once

#include "engine/Event.h"

#include <string>

// The publisher's accounts and payments, as the game uses them. The hub owns it and passes the answers on.
class TaviSDK {
public:
    // Before anything else, once the hub stands.
    void Init();
    void Login();
    void Logout();
    // Tells the publisher who plays, and where.
    void SetConfig();
    // The player chooses the product on the publisher's own screens.
    void Payment(std::string_view productID);
    void PaymentMonthlyCard(std::string_view productID);

    void OnLoginSuccessfulCallback(std::string_view json);
    void OnLogoutSuccessfulCallback(std::string_view json);
    void OnPaymentSuccessfulCallback(std::string_view json);

    // Of the last log-in that succeeded.
    std::string ID;
    std::string Token;

    // Whether it succeeded, and the token.
    engine::Event<bool, const std::string&> OnLoginComplete;
    engine::Event<const std::string&> OnLogoutComplete;
    // The order.
    engine::Event<const std::string&> OnPaymentComplete;
};
