/*
 * Runs callbacks after a set time by adding up the steps given to FixedUpdate. An item counts
 * towards its total and calls back once on reaching its delay; a looped one then raises its end
 * event, waits out an optional pause, resets and raises its begin event. One-shot items are
 * removed at the end of the step in which they are done. Callbacks may register or unregister
 * items while the list is walked, which is why items and list are held by shared pointers.
 */
#include "core/CJobScheduler.h"

#include "engine/Numbers.h"

#include <algorithm>

CallBackItem::CallBackItem(int totalMiliseconds, int delayMiliseconds, engine::Callback<> callBack,
                           bool isLoop, std::string extraArgs)
    : m_nTotalMiliseconds(totalMiliseconds),
      m_nDelayMiliseconds(std::max(delayMiliseconds, 1)),
      m_pCallBack(isLoop ? callBack.Weak() : std::move(callBack)),
      m_isLoop(isLoop),
      m_pArgs(std::move(extraArgs)) {}

bool CallBackItem::Compare(const CallBackItem& item) const {
    return m_pCallBack == item.m_pCallBack && m_nDelayMiliseconds == item.m_nDelayMiliseconds;
}

void CallBackItem::Edit(int totalMiliseconds, int delayMiliseconds) {
    // The ratio needs the old total, so it is taken before the fields are overwritten, and that
    // total must not be 0. At 400 of 1000, a new total of 500 gives 200. A callback that already
    // ran in this cycle does not run again.
    const float stretch = static_cast<float>(totalMiliseconds) / static_cast<float>(m_nTotalMiliseconds);
    m_nCurMiliseconds = engine::Truncate(stretch * static_cast<float>(m_nCurMiliseconds));
    m_nTotalMiliseconds = totalMiliseconds;
    m_nDelayMiliseconds = delayMiliseconds;
}

void CallBackItem::Clean() {
    m_pCallBack = nullptr;
    OnCompleteCircle.Clear();
    OnBeginNewCircle.Clear();
}

void CallBackItem::Update(float dt) {
    const int miliseconds = engine::Truncate(dt * 1000.0f);
    // The step that fills the cycle only counts; its end is handled one step later. With a total
    // of 100 and steps of 50, the second step fills it, the third resets it and the fourth counts
    // again.
    if (m_nCurMiliseconds < m_nTotalMiliseconds) {
        Count(miliseconds);
    } else if (m_isLoop) {
        Pause(miliseconds);
    }
}

void CallBackItem::Count(int miliseconds) {
    m_nCurMiliseconds += miliseconds;
    if (m_isCallback || m_nCurMiliseconds < m_nDelayMiliseconds) return;
    const std::shared_ptr<CallBackItem> self = shared_from_this();  // the callback may unregister it
    // Args is shared by all items, so it is set right before the call that reads it.
    CJobScheduler::Args = m_pArgs;
    m_pCallBack();
    m_isCallback = true;
}

void CallBackItem::Pause(int miliseconds) {
    if (m_isEndCircle) {
        m_nCircleWaiting -= miliseconds;
        if (m_nCircleWaiting > 0) return;
    }
    const std::shared_ptr<CallBackItem> self = shared_from_this();
    if (!m_isEndCircle) {
        OnCompleteCircle.Raise();
        m_isEndCircle = true;
        // Read after the event, so a handler can still change the pause through
        // UpdateCircleOffset. With an offset of 100 and steps of 50, the new cycle begins two
        // steps later; with 0 it begins at once.
        m_nCircleWaiting = m_nCircleOffset;
    }
    if (m_nCircleWaiting > 0) return;
    m_nCurMiliseconds = 0;
    m_nCircleWaiting = 0;
    m_isCallback = false;
    m_isEndCircle = false;
    OnBeginNewCircle.Raise();
}

CJobScheduler::Item CJobScheduler::RegisterCallback(int totalMiliseconds, int delayMiliseconds,
                                                    engine::Callback<> callBack, bool isLoop,
                                                    std::string extraArgs) {
    m_lsCallBackItem->push_back(std::make_shared<CallBackItem>(
        totalMiliseconds, delayMiliseconds, std::move(callBack), isLoop, std::move(extraArgs)));
    return m_lsCallBackItem->back();
}

CJobScheduler::Item CJobScheduler::RegisterCallback(int delayMiliseconds, engine::Callback<> callBack,
                                                    bool isLoop, std::string extraArgs) {
    // The total needs this lower bound too: at 0, Update would not count and the callback would
    // not run.
    const int delay = std::max(delayMiliseconds, 1);
    return RegisterCallback(delay, delay, std::move(callBack), isLoop, std::move(extraArgs));
}

bool CJobScheduler::UnRegisterCallback(const Item& item) {
    if (!item) return false;
    // Releases the callback and handlers even if someone else still holds the item.
    item->Clean();
    return std::erase(*m_lsCallBackItem, item) > 0;
}

void CJobScheduler::UpdateCallback(const Item& item, int totalMiliseconds, int delayMiliseconds,
                                   int circleOffset) {
    if (!item) return;
    const auto equal = std::find_if(m_lsCallBackItem->begin(), m_lsCallBackItem->end(),
                                    [&](const Item& other) { return other->Compare(*item); });
    if (equal == m_lsCallBackItem->end()) return;
    (*equal)->UpdateCircleOffset(circleOffset);
    (*equal)->Edit(totalMiliseconds, delayMiliseconds);
}

void CJobScheduler::FixedUpdate(float dt) {
    // The loop reads the size anew each time, so jobs registered by a callback already receive
    // this step.
    const std::shared_ptr<std::vector<Item>> items = m_lsCallBackItem;
    // By position: when a callback takes away an item at or before its own, the next one misses this step.
    for (size_t at = 0; at < items->size(); ++at) (*items)[at]->Update(dt);
    // Removal waits until the walk is over, so finished items do not shift the others. It uses the
    // local list because the scheduler may be gone by now.
    std::erase_if(*items, [](const Item& item) { return item->isDone(); });
}
