#include "battle/entities/EntityClasses.h"

#include "battle/entities/CDontMove.h"
#include "battle/entities/CTeammate.h"

void RegisterEntityClasses() {
    engine::RegisterComponent<CDontMove>("CDontMove");
    engine::RegisterComponent<CTeammate>("CTeammate");
}
