#pragma once

#include "engine/Json.h"

class ZUserProfile;

// A player's bases and stocks in the assault.
class ZAssaultV2 {
public:
    // Throws ParseError for a bad value.
    void LoadJSON(const engine::Json& data);

    // Whose heroes defend; it owns this record.
    void SetUserProfile(ZUserProfile* profile);

    // Health, fury and revival potions.
    int HPQuantity = 0;
    int FPQuantity = 0;
    int RPQuantity = 0;
};
