#pragma once

#include "presentation/pools/CPoolerManager.h"

// What one of the pools should have ready before a battle begins.
struct PreloadList : std::vector<CPoolerManager::PreloadItem> {
    // The same ID and profile, however many.
    bool HasPreloadItemExit(const CPoolerManager::PreloadItem& item) const;
    // Appends those that it does not have yet.
    void MergePreloadList(const PreloadList& other);
};
