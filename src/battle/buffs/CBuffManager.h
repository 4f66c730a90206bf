#pragma once

#include "battle/buffs/BuffTypes.h"
#include "battle/rules/Params.h"

#include <vector>

class CBuffBase;
class CCharacter;
struct BuffOrder;

// The buffs that one character carries, in the order in which it got them. Buffs of one type stand side by
// side, each with its own effect.
class CBuffManager {
public:
    using BuffType = ::BuffType;

    explicit CBuffManager(CCharacter& character);
    ~CBuffManager();

    // It takes its first step with the next pass, or with the one under way. It leaves the list two steps
    // after it has stopped, so keep it by Ref.
    CBuffBase& AddBuff(BuffType type, SharedParams parameters);
    std::unique_ptr<CBuffBase> CreateBuff(BuffType type, SharedParams parameters) const;
    // One step of every buff.
    void UpdateListBuff(float deltaTime);

    // For a character that is revived: the passive ones that have ended with its fall begin anew.
    void ReturnPassiveBuffs();

    // These tell buffs to stop, which they do in the next pass.
    void RemoveBuff(CBuffBase& buff);
    void RemoveBuff(uint16_t buffID);
    void RemoveAllBuff();
    // All but those whose parameter "passive" is "1".
    void RemoveNonePassiveBuff();

    const std::vector<std::unique_ptr<CBuffBase>>& Buffs() const { return mBuffs; }
    // Those that are stopping count, too.
    int GetAmountStackBuff(BuffType type) const;
    // The numbers of their types: "4, 13, ".
    std::string ToString() const;

private:
    CCharacter& mCharacter;
    std::vector<std::unique_ptr<CBuffBase>> mBuffs;
    std::vector<BuffOrder> mLostPassives;  // with the last fall
};
