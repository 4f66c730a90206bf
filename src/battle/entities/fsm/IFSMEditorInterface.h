#pragma once

#include <vector>

struct CStateInfo;
struct CTransitionInfo;

// Shows the state machine that a controller runs.
class IFSMEditorInterface {
public:
    virtual const std::vector<CStateInfo>& GetStateList() const = 0;
    virtual const std::vector<CTransitionInfo>& GetTransitionList() const = 0;
    virtual const CStateInfo* GetCurrentState() const = 0;

protected:
    ~IFSMEditorInterface() = default;
};
