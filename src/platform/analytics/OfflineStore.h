#pragma once

#include "engine/device/Tracker.h"

#include <span>

struct CAnalyticReportData;

// The file in which unsent analytics hits wait for the next start: a JSON list, compressed, as Base64.
namespace OfflineStore {

// Hits of an earlier run, each list in the order of the file.
struct Hits {
    std::vector<engine::EventHit> events;
    std::vector<engine::TransactionHit> transactions;
    std::vector<engine::ItemHit> items;
};

// Replaces the file, unless there is nothing to keep.
void WriteData(std::span<const CAnalyticReportData* const> queued, const Hits& earlier);
// Reads the file and deletes it. A bad entry costs only itself.
Hits Take();

}  // namespace OfflineStore
