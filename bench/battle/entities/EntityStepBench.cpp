/*
 * Times a match step of twenty entities, together with the changes before it and the message after
 * it. CreateFighters has the entity manager make test entities in place of skills; the loop
 * changes their stats and positions, lets the match step, and writes them all into one message.
 * The replaced memory operators count allocations, which are reported beside the message's size.
 */
#include "battle/entities/CEntityManager.h"
#include "battle/entities/CInput.h"
#include "engine/scene/SceneObject.h"
#include "match/CVORN.h"
#include "netstate/ZMessageBuffer.h"

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <new>

namespace {

int64_t allocations = 0;

constexpr int Fighters = 20;
constexpr int PropertiesEach = 150;
constexpr int ModifiersInAll = 100;

// An entity with as many properties as a character has.
class Fighter final : public CEntity {
public:
    using CEntity::CEntity;

    std::vector<std::unique_ptr<ZNetworkLayer::ZObjectProperties<float>>> stats;

    void RegisterObjectProperties() override {
        CEntity::RegisterObjectProperties();
        const auto fields = engine::EnumEntries<VORN::EEntityDataFields>();
        // Goes by the number of registered properties and not by i, so that those of the base
        // class count towards the 150. Each new one lies behind its own pointer and keeps its
        // address while the vector grows.
        for (size_t i = 0; GetObjectState().Properties().size() < PropertiesEach; ++i) {
            std::string name = i < fields.size() ? fields[i].name : "Stat" + std::to_string(i);
            stats.push_back(
                std::make_unique<ZNetworkLayer::ZObjectProperties<float>>(std::move(name), 100.f));
            RegisterObjectState(*stats.back(), true);
        }
    }
};

std::vector<Fighter*> CreateFighters() {
    const EntityKind realSkills = CEntityManager::Kind(VORN::EEntityType::Skill);
    EntityKind kind = realSkills;
    kind.makeEntity = [](const EntityOrder& order, engine::SceneObject* object) -> std::unique_ptr<CEntity> {
        return std::make_unique<Fighter>(order.type, order.id, object, true, false);
    };
    // The skill's kind is swapped only while the fighters are made. The cast below relies on this
    // maker, which gives nothing but a Fighter.
    CEntityManager::SetKind(VORN::EEntityType::Skill, kind);
    std::vector<Fighter*> fighters;
    for (int i = 0; i < Fighters; ++i) {
        CEntity* made =
            CEntityManager::Instance()->CreateObject({.type = VORN::EEntityType::Skill, .id = "h"});
        fighters.push_back(static_cast<Fighter*>(made));
    }
    CEntityManager::SetKind(VORN::EEntityType::Skill, realSkills);
    return fighters;
}

// A hundred buffs end and begin, everybody moves, is hurt and looks at twenty stats; then the step, and the
// message about what has changed.
void StepOfTwentyEntities(benchmark::State& state) {
    const std::vector<Fighter*> fighters = CreateFighters();
    std::vector<CEntity::Modifier> buffs(ModifiersInAll);
    ZNetworkLayer::ZMessageBuffer message;
    float turn = 0;
    int64_t allocatedBefore = 0;
    int64_t steps = 0;
    for (auto _ : state) {
        // The first steps fill the free lists.
        if (++steps == 3) allocatedBefore = allocations;
        turn += 1;
        for (size_t i = 0; i < buffs.size(); ++i) {
            // Each buff has a stat of its own: fighter 3 gets buffs 3, 23, 43, 63 and 83, on its
            // stats of the same numbers. In the first step the buffs are still null, so there is
            // nothing to remove.
            auto& stat = *fighters[i % Fighters]->stats[i];
            if (buffs[i]) stat.RemoveModifier(buffs[i]);
            buffs[i] = stat.CreateModifier(i % 2 == 0);
            stat.AddModifier(buffs[i]);
            buffs[i]->SetValue(turn);
        }
        for (Fighter* fighter : fighters) {
            fighter->SceneObject()->SetPosition({turn, 0, 0});
            fighter->stats[5]->SetValue(turn);
            for (size_t i = 0; i < 10; ++i) benchmark::DoNotOptimize(fighter->stats[i]->CurrentValue());
            for (int field = 20; field < 30; ++field) {
                benchmark::DoNotOptimize(
                    fighter->GetPropertyValue(static_cast<VORN::EEntityDataFields>(field)));
            }
        }
        CVORN::Instance()->FixedUpdate(0.025f);
        // Without this the message would grow from step to step, and "bytes" would not be the size
        // of the last step's message.
        message.Clear();
        for (Fighter* fighter : fighters) fighter->Serialize(message);
    }
    state.counters["allocations"] = static_cast<double>(allocations - allocatedBefore);
    state.counters["bytes"] = static_cast<double>(message.Bytes().size());
    CEntityManager::DestroyInstance();
    CEntity::Reset();
}
BENCHMARK(StepOfTwentyEntities)->Unit(benchmark::kMicrosecond);

}  // namespace

// Not inlined, or the compiler takes them for a mismatched pair.
[[gnu::noinline]] void* operator new(size_t size) {
    // Counts for the whole program, and for arrays too, since the standard array form calls this
    // one. The memory comes from malloc, so both forms of delete must hand it to free.
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }
