#pragma once

#include "engine/Json.h"

class ZUserProfile;

// A player's defence against robbers.
class ZRobbery {
public:
    // Throws ParseError for a bad value.
    void LoadJSON(const engine::Json& data);

    // Whose heroes defend; it owns this record.
    void SetUserProfile(ZUserProfile* profile);
};
