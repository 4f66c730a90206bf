#pragma once

#include "engine/scene/Bound.h"

#include <string>

namespace engine {
class Image;
}

// Shows a picture from the web as soon as it is there. Until then, and without one, the image is hidden.
void ShowWebPicture(const engine::Bound<engine::Image>& image, const std::string& address);
