#pragma once

#include "presentation/pools/CPoolerManager.h"

// What one of the pools should have ready before a battle begins.
struct PreloadList : std::vector<CPoolerManager::PreloadItem> {
    // How a file writes its entries: "1023-2-5" is a particle, its profile and its copies; "LaserRed-2"
    // something pooled and its copies; the name of a file stands alone.
    enum Form { Particles, Pooled, Files };

    // Appends the entries of a file. False at the first that cannot be read; those before it stay.
    bool Read(std::string_view content, Form form);
    // The same ID and profile, however many.
    bool HasPreloadItemExit(const CPoolerManager::PreloadItem& item) const;
    // Appends those that it does not have yet.
    void MergePreloadList(const PreloadList& other);
};
