#include "match/MatchClasses.h"

#include "engine/ComponentClass.h"
#include "match/CMatchManager.h"

void RegisterMatchClasses() { engine::RegisterComponent<CMatchManager>("CMatchManager"); }
