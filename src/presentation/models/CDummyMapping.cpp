/*
 * Looks up a model's attachment points by name once and answers later requests from that map.
 * Created fills it from the fixed names and twenty numbered effect names, and a name that the
 * model lacks gets no entry. GetDummy must therefore run after Created to find a point; until then
 * it gives the model itself.
 */
#include "presentation/models/CDummyMapping.h"

#include "engine/Text.h"
#include "engine/scene/SceneObject.h"

namespace {

constexpr std::pair<EDummyType, const char*> NamedDummies[] = {
    {EDummyType::Pelvis, "spine1"},
    {EDummyType::ProjectileInput, "Dummy_ProjectileInput"},
    {EDummyType::ProjectileOutput, "Dummy_ProjectileOutput"},
    {EDummyType::AboveParticle, "Dummy_AboveParticle"},
    {EDummyType::BelowParticle, "Dummy_BelowParticle"},
    {EDummyType::HealthBar, "Dummy_HealthBar"},
    {EDummyType::StraightBegin, "Dummy_StraightBegin"},
    {EDummyType::StraightEnd, "Dummy_StraightEnd"},
};
constexpr int EffectDummies = 20;

// Their values run in two rows of ten, with a gap between them.
EDummyType EffectDummy(int number) {
    // Number 10 gives 100 + 9 = 109, and number 11 gives 111 + 0 = 111, so 110 stays unused.
    const int first = static_cast<int>(number <= 10 ? EDummyType::Effect_1 : EDummyType::Effect_11);
    return static_cast<EDummyType>(first + (number - 1) % 10);
}

}  // namespace

void CDummyMapping::Created() {
    const auto lookFor = [this](EDummyType type, std::string_view name) {
        if (engine::SceneObject* dummy = Owner()->FindDescendant(name)) mDummies[type] = dummy;
    };
    for (const auto& [type, name] : NamedDummies) lookFor(type, name);
    for (int number = 1; number <= EffectDummies; ++number) {
        lookFor(EffectDummy(number), "Dummy_Effect_" + engine::ToText(number));
    }
}

engine::SceneObject* CDummyMapping::GetDummy(EDummyType dummyType) const {
    const auto found = mDummies.find(dummyType);
    // Hearth and Root have no name above, so they too end at the model.
    return found != mDummies.end() && found->second ? found->second.Get() : Owner();
}
