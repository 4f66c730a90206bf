#pragma once

#include "engine/Callback.h"
#include "engine/Event.h"
#include "engine/Singleton.h"

#include <memory>
#include <string>
#include <vector>

// A callback at one moment of a cycle, once or in every cycle. All times are whole milliseconds of the
// battle.
class CallBackItem : public std::enable_shared_from_this<CallBackItem> {
public:
    CallBackItem(int totalMiliseconds, int delayMiliseconds, engine::Callback<> callBack, bool isLoop,
                 std::string extraArgs);

    // Equal callbacks and equal delays.
    bool Compare(const CallBackItem& item) const;
    // Keeps its place in the cycle when the cycle gets another length.
    void Edit(int totalMiliseconds, int delayMiliseconds);
    void UpdateCircleOffset(int offset) { m_nCircleOffset = offset; }
    void Clean();
    void Update(float dt);
    bool isDone() const { return !m_isLoop && m_nCurMiliseconds >= m_nDelayMiliseconds; }

    engine::Event<> OnCompleteCircle;
    engine::Event<> OnBeginNewCircle;
    int m_nCircleOffset = 0;  // the pause between two cycles

private:
    void Count(int miliseconds);
    void Pause(int miliseconds);

    int m_nTotalMiliseconds;
    int m_nDelayMiliseconds;
    int m_nCurMiliseconds = 0;
    engine::Callback<> m_pCallBack;
    bool m_isLoop;
    bool m_isCallback = false;   // it ran in this cycle
    bool m_isEndCircle = false;  // between two cycles
    int m_nCircleWaiting = 0;
    std::string m_pArgs;
};

// Timed callbacks in battle time: the blow of an attack, the events of an animation. The battle advances it
// by its fixed step.
class CJobScheduler : public engine::Singleton<CJobScheduler> {
public:
    using Item = std::shared_ptr<CallBackItem>;

    ~CJobScheduler() { m_lsCallBackItem->clear(); }
    // The next battle starts without jobs.
    static void DestroyInstance() { Drop(); }

    Item RegisterCallback(int totalMiliseconds, int delayMiliseconds, engine::Callback<> callBack,
                          bool isLoop = false, std::string extraArgs = "");
    // A cycle that ends with its callback.
    Item RegisterCallback(int delayMiliseconds, engine::Callback<> callBack, bool isLoop = false,
                          std::string extraArgs = "");
    // Whether it was registered.
    bool UnRegisterCallback(const Item& item);
    // Gives new times to the first item that is equal to this one.
    void UpdateCallback(const Item& item, int totalMiliseconds, int delayMiliseconds, int circleOffset = 0);
    void FixedUpdate(float dt);

    // What was registered with the callback that runs, or ran last.
    static inline std::string Args;

private:
    // Shared with the step that walks it: a callback may end the battle, and the scheduler with it.
    const std::shared_ptr<std::vector<Item>> m_lsCallBackItem = std::make_shared<std::vector<Item>>();
};
