#pragma once

#include <string>

class ZGem;
class ZRecipe;

// What gems and tablets do, in words, for the hero whom the artisan has selected.

// A line each; those that its level has not opened yet are grey.
std::string LoadGemAbility(const ZGem& gem);
std::string LoadRecipeAbility(const ZRecipe& tablet);
// Who may take it and with which gems, a line each.
std::string LoadRecipeConditions(const ZRecipe& tablet);
