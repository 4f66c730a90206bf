#pragma once

// Makes the collection, the hero's screen and its popups known by their names.
void RegisterHeroScreens();
