#pragma once

#include "engine/Json.h"

struct CStateInfo;
struct CTransitionInfo;

// The form in which people write state machines: states by name, and no byte code.
//
//     { "States": {
//       "Wait": {},
//       "OnActivate": { "> FuncApplyDamage": "IsOwnerAlive()", "> FuncDestroy": "True" },
//       "FuncApplyDamage": { "Damage": "{damage}", "> FuncDestroy": "True" },
//       "FuncDestroy": {} } }
//
// The machine begins in the first state. Events start those that begin with "On"; those that begin with
// "Func" run their function. "FuncApplyDamage#2" is a second state of that name. A key that begins with ">"
// is a transition with its condition, in the order of checking; any other is a field, in which words in
// braces are macros.
//
// Appends to the lists what stands below "States"; throws engine::ParseError for a fault.
void ReadShortGraph(const engine::Json& written, std::vector<CStateInfo>& states,
                    std::vector<CTransitionInfo>& transitions);
