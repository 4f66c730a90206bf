#pragma once

#include <cstdint>
#include <vector>

namespace ZNetworkLayer {

class ZAction;
class ZMessageBuffer;

// What all players do in one turn, in the order in which it came. The actions go back to their pool with it.
class TurnInfo {
public:
    // Their count takes one byte.
    static constexpr size_t MaxActions = 255;

    TurnInfo() = default;
    TurnInfo(const TurnInfo&) = delete;
    ~TurnInfo() { Clear(); }

    int Count() const { return static_cast<int>(m_TurnAction.size()); }
    const ZAction* GetItemAt(int index) const { return m_TurnAction[static_cast<size_t>(index)]; }
    // One too many goes back at once.
    void AddTurnAction(ZAction* action);
    // Takes the place of the first of this type, or the last place when there is none.
    void ReplaceTurnAction(ZAction* action, int16_t type);
    void Clear();

    void Serialize(ZMessageBuffer& message) const;
    // False when the message makes no sense, or when the pool runs out. The turn is empty then.
    bool Deserialize(ZMessageBuffer& message);

private:
    std::vector<ZAction*> m_TurnAction;
};

}  // namespace ZNetworkLayer
