/*
 * Lists the fields of EntityProperty for the engine, each as a text name with a pointer to the
 * member, so that they can be reached by name.
 */
#include "battle/entities/EntityProperty.h"

#include "engine/scene/ComponentClass.h"

void EntityProperty::Describe(engine::ClassTable<EntityProperty>& table) {
    // The names are plain strings, so renaming a member does not rename its field. A member added
    // to the class is not described until it gets an entry here.
    table.Field("CharacterIndex", &EntityProperty::CharacterIndex)
        .Field("CharacterID", &EntityProperty::CharacterID)
        .Field("CharacterType", &EntityProperty::CharacterType)
        .Field("EnteredTime", &EntityProperty::EnteredTime)
        .Field("NumDeadAllies", &EntityProperty::NumDeadAllies)
        .Field("Skin", &EntityProperty::Skin)
        .Field("RecallHP", &EntityProperty::RecallHP)
        .Field("RecallIndexes", &EntityProperty::RecallIndexes)
        .Field("Level", &EntityProperty::Level)
        .Field("LevelOffset", &EntityProperty::LevelOffset)
        .Field("SkillLV", &EntityProperty::SkillLV)
        .Field("Quality", &EntityProperty::Quality)
        .Field("Grade", &EntityProperty::Grade)
        .Field("Star", &EntityProperty::Star)
        .Field("Scale", &EntityProperty::Scale)
        .Field("IsBoss", &EntityProperty::IsBoss)
        .Field("Buffs", &EntityProperty::Buffs);
}
