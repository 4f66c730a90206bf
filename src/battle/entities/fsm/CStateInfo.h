#pragma once

#include "battle/entities/fsm/Name.h"

#include <map>

// A parameter of a state. Its macros are the places in the value that whoever runs the state fills in.
struct CStateField {
    std::string Name;
    std::string Value;
    std::vector<std::string> Macro;
};

// One state of a graph, shared by all machines that loaded it.
struct CStateInfo {
    using Params = std::map<std::string, std::string>;

    std::string StateDefault;  // "True" for the state a machine begins in
    std::string StateTrigger;  // "True" for a state that an event starts
    ZFSM::Name StateFunction;  // "False" for a state that is updated; any other runs its function
    ZFSM::Name StateName;
    ZFSM::Name StateID;
    float X = 0;  // where the graph's drawing shows it
    float Y = 0;
    std::vector<CStateField> StateFields;

    // Fills `param` with the fields, their macros replaced by those that `macro` knows; it may be none.
    void GetFunctionParam(Params& param, const Params* macro) const;
};
