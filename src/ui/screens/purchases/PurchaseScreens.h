#pragma once

// The Counting House, and what else is about purchases and videos.
void RegisterPurchaseScreens();
