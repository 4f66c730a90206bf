#pragma once

// In place of an advertiser's videos: three seconds of a title card, for whoever plays with play money.
void PlayVideos();
