#pragma once

#include "support/Skirmish.h"

// The ID of the skill that a test makes up.
constexpr uint32_t TestSkill = 1;

// Replaces all skills by this one: `DefineSkill("one", R"("hit": 50)")`.
void DefineSkill(std::string_view graph, std::string_view figures = "");
// The name of a new graph with these states, behind "Wait" unless they begin with one of that name.
std::string DefineGraph(std::string_view states);
// The same for a graph that runs one action once, and ends its cast.
std::string DefineOneAction(std::string_view action, std::string_view fields);

// Stands where it is put, with 100 skill power and a body of radius 20.
Fighter Post(std::string name, engine::Vector3 position);
int CastsUnderWay();

// The shipped character whose skill that is, by its number. Empty for gems, tablets and fates.
std::string OwnerOfSkill(uint32_t skillID);
// Whether line-ups give it to a unit of theirs. It stands in a slot that nobody has.
bool IsHabit(uint32_t skillID);
