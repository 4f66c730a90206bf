#include "battle/entities/EntityProperty.h"

#include "engine/scene/ComponentClass.h"

void EntityProperty::Describe(engine::ClassTable<EntityProperty>& table) {
#define FIELD(name) table.Field(#name, &EntityProperty::name)
    FIELD(CharacterIndex);
    FIELD(CharacterID);
    FIELD(CharacterType);
    FIELD(EnteredTime);
    FIELD(NumDeadAllies);
    FIELD(Skin);
    FIELD(RecallHP);
    FIELD(RecallIndexes);
    FIELD(Level);
    FIELD(LevelOffset);
    FIELD(SkillLV);
    FIELD(Quality);
    FIELD(Grade);
    FIELD(Star);
    FIELD(Scale);
    FIELD(IsBoss);
    FIELD(Buffs);
#undef FIELD
}
