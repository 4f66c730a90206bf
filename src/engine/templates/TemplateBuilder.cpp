#include "engine/templates/TemplateBuilder.h"

#include "engine/layout/Layout.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/SceneWorld.h"
#include "engine/templates/Template.h"
#include "engine/templates/TemplateEntry.h"
#include "engine/widgets/Rectangle.h"

namespace engine {

namespace {

enum class Room { World, Interface };

class TemplateBuilder {
public:
    SceneObject* Make(const TemplateEntry& entry, std::string name, SceneObject* parent, Room room) {
        if (entry.words.Is(Words::World)) room = Room::World;
        if (entry.words.kind == Kind::Canvas) room = Room::Interface;
        SceneObject* object = SceneObject::Create(std::move(name), parent);
        Describe(*object, entry, room);
        int order = 0;
        MakeChildren(entry, *object, nullptr, room, order);
        return object;
    }

    // Fields name descendants, so they are filled when everything stands.
    void FillFields() {
        for (const Pending& pending : mPending) {
            const ComponentClass* described = FindComponentClass(pending.part->component);
            for (const auto& [field, value] : pending.part->fields) {
                if (described->SetField(*pending.component, field, value, *pending.object)) continue;
                internal::ReportMissing(pending.object->Name() + ": nothing fits " + described->name + "'s " +
                                        field + " = '" + Text(value) + "'");
            }
        }
    }

private:
    struct Pending {
        SceneObject* object;
        Component* component;
        const TemplateEntry::Part* part;
    };

    void MakeChildren(const TemplateEntry& entry, SceneObject& owner, SceneObject* box, Room room,
                      int& order) {
        for (const TemplateEntry& child : entry.children) {
            if (!child.IsBox()) {
                const int place = order++;
                SceneObject* made = Make(child, child.name, &owner, room);
                Layout::SetPlace(*made, box, place);
            } else if (room == Room::Interface) {
                SceneObject* made = SceneObject::CreateBox(child.name, owner);
                Describe(*made, child, room);
                Layout::SetPlace(*made, box, order++);
                MakeChildren(child, owner, made, room, order);
            } else {
                MakeChildren(child, owner, box, room, order);
            }
        }
    }

    void Describe(SceneObject& object, const TemplateEntry& entry, Room room) {
        if (entry.words.Is(Words::Hidden)) object.SetActive(false);
        if (!entry.tag.empty()) object.SetTag(entry.tag);
        object.SetLayer(entry.layer);
        object.SetLocalScale(entry.scale);
        if (entry.angles != Vector3()) object.SetLocalRotation(Quaternion::FromEuler(entry.angles));
        if (room == Room::Interface) {
            object.Add<Rectangle>();
            Layout::SetWords(object, entry.words);
            DressObject(object, entry.words);
        }
        if (room == Room::World || entry.position != Vector3()) object.SetLocalPosition(entry.position);
        for (const TemplateEntry::Part& part : entry.parts) AddPart(object, part);
        if (room == Room::Interface) OutfitObject(object, entry.words);
        if (!entry.states.empty()) object.Add<Animator>()->SetStates(entry.states);
    }

    void AddPart(SceneObject& object, const TemplateEntry::Part& part) {
        const ComponentClass* described = FindComponentClass(part.component);
        if (!described) {
            return internal::ReportMissing(object.Name() + ": there is no component '" + part.component +
                                           "'");
        }
        // Words may have brought it already, and a template that consists of another adds fields to its
        // parts.
        for (const auto& component : object.Components()) {
            if (FindComponentClass(*component) == described) {
                return mPending.push_back({&object, component.get(), &part});
            }
        }
        mPending.push_back({&object, object.Attach(described->make()), &part});
    }

    std::vector<Pending> mPending;
};

}  // namespace

SceneObject* BuildTemplate(const TemplateEntry& entry, std::string name, SceneObject* parent) {
    const SceneWorld::Building building;
    TemplateBuilder builder;
    SceneObject* made = builder.Make(entry, std::move(name), parent, Room::Interface);
    builder.FillFields();
    return made;
}

void BuildSceneEntries(const TemplateEntry& scene) {
    const SceneWorld::Building building;
    TemplateBuilder builder;
    for (const TemplateEntry& entry : scene.children) builder.Make(entry, entry.name, nullptr, Room::World);
    builder.FillFields();
}

}  // namespace engine
