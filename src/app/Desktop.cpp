#include "app/Desktop.h"

#include "engine/Log.h"

#include <SDL_error.h>
#include <SDL_misc.h>

void Desktop::OpenSafe(const std::string& address) {
    DeviceRecorder::OpenSafe(address);
    if (SDL_OpenURL(address.c_str()) != 0) {
        engine::LogWarning(std::string("the browser does not open: ") + SDL_GetError());
    }
}
