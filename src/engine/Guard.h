#pragma once

#include "engine/Log.h"

#include <exception>
#include <string>

namespace engine {

// Runs one of many calls so that its exception does not stop the others: it is logged.
template <class Name, class Call>
void Guarded(const Name& what, Call&& call) {
    try {
        call();
    } catch (const std::exception& error) {
        LogError(std::string(what) + " failed: " + error.what());
    } catch (...) {
        LogError(std::string(what) + " failed");
    }
}

}  // namespace engine
