#pragma once

// The artisan's bench, and the fire in which gems grow.
void RegisterArtisanScreens();
