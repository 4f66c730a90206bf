/*
 * Prepares what a battle needs in slices, so that a caller can spread the work over several calls.
 * Batch cuts the slice out of the list. Particles, texts and lines are then taken and returned by
 * Fill to make their pools grow, while state machines and sounds are just loaded.
 */
#include "presentation/pools/CPoolerManager.h"

#include "battle/entities/fsm/CJsonStateTransitionInfo.h"
#include "presentation/audio/CAudioManager.h"
#include "tables/CDataManager.h"

namespace {

using PreloadItem = CPoolerManager::PreloadItem;
using Items = std::span<const PreloadItem>;

// Of 10 items, a start at 8 with a maximum of 4 gives the last 2, and a start at 12 gives none.
Items Batch(Items data, int beginIndex, int maxObject) {
    if (beginIndex < 0 || beginIndex >= std::ssize(data) || maxObject <= 0) return {};
    const Items rest = data.subspan(static_cast<size_t>(beginIndex));
    return rest.first(std::min(rest.size(), static_cast<size_t>(maxObject)));
}

// All copies are out at the same time, so the pools have to grow to hold them. False for an empty batch.
template <class TakeOne>
bool Fill(CPoolerManager& pools, Items batch, TakeOne takeOne) {
    // Returning each copy at once would lend the same object again. Held together, entries of 2
    // and 3 copies of one ID leave at least 5 objects in its pool. A failed take adds an empty
    // handle, which Return ignores.
    std::vector<CPoolerManager::Handle> taken;
    for (const PreloadItem& item : batch) {
        for (int copy = 0; copy < item.Number; ++copy) taken.emplace_back(takeOne(item));
    }
    for (const CPoolerManager::Handle& object : taken) pools.Return(object);
    return !batch.empty();
}

}  // namespace

std::string CPoolerManager::PreloadItem::ToString() const { return engine::Format("{0} - {1}", ID, Number); }

bool CPoolerManager::PreloadParticles(Items data, int beginIndex, int maxObject) {
    const Items batch = Batch(data, beginIndex, maxObject);
    const auto takeOne = [this](const PreloadItem& item) {
        return UseParticle(engine::Vector3(), item.ID, static_cast<uint16_t>(item.Profile), nullptr, true);
    };
    // The answer is already false for the batch that holds the last item: 10 items in steps of 4
    // give true, true, false. The other lists need one more call, with an empty batch. Fill is
    // tested first because an empty batch has no back().
    return Fill(*this, batch, takeOne) && &batch.back() != &data.back();
}

bool CPoolerManager::PreloadTexts(Items data, int beginIndex, int maxObject) {
    return Fill(*this, Batch(data, beginIndex, maxObject),
                [this](const PreloadItem& item) { return LoadUx_Text({}, item.ID); });
}

bool CPoolerManager::PreloadLineRenderers(Items data, int beginIndex, int maxObject) {
    return Fill(*this, Batch(data, beginIndex, maxObject),
                [this](const PreloadItem& item) { return LoadLineRenderer(item.ID, 0); });
}

// Each item is loaded once; Number plays no part.
bool CPoolerManager::PreloadFSM(Items data, int beginIndex, int maxObject) {
    const Items batch = Batch(data, beginIndex, maxObject);
    for (const PreloadItem& item : batch) {
        CJsonStateTransitionInfo::LoadFromResource(CDataManager::FSMCONFIGDIR + item.ID);
    }
    return !batch.empty();
}

bool CPoolerManager::PreloadSFX(Items data, int beginIndex, int maxObject) {
    const Items batch = Batch(data, beginIndex, maxObject);
    for (const PreloadItem& item : batch) {
        CAudioManager::Instance()->LoadSFXClip(CDataManager::SFX_CHARACTER_BASE_PATH, item.ID);
    }
    return !batch.empty();
}
