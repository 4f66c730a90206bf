/*
 * Registers the components of this folder with the engine, each under a text name that is separate
 * from the class name, so renaming a class does not change it.
 */
#include "battle/entities/EntityClasses.h"

#include "battle/entities/CDontMove.h"
#include "battle/entities/CEntityFSM.h"
#include "battle/entities/CEntityInspector.h"
#include "battle/entities/CTeammate.h"
#include "battle/entities/EntityProperty.h"

void RegisterEntityClasses() {
    engine::RegisterComponent<CDontMove>("CDontMove");
    engine::RegisterComponent<CEntityFSM>("CEntityFSM");
    engine::RegisterComponent<CEntityInspector>("CEntityInspector");
    engine::RegisterComponent<CTeammate>("CTeammate");
    engine::RegisterComponent<EntityProperty>("EntityProperty");
}
