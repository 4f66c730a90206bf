#pragma once

// Makes the map, the node and party screens and the results of the campaign known by their names.
void RegisterCampaignScreens();
