#include "engine/templates/Caption.h"

#include "engine/scene/SceneObject.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"

namespace engine {

namespace {

Translator captionTranslator;
Event<> translatorChanged;

}  // namespace

void Caption::Created() { translatorChanged.Add(this, &Caption::Show); }

void Caption::SetKey(std::string key) {
    mKey = std::move(key);
    Show();
}

void Caption::Show() {
    if (mKey.empty()) return;
    if (auto* label = Owner()->Get<Label>()) label->SetText(Translate(mKey));
    if (auto* input = Owner()->Get<InputField>()) input->hint = Translate(mKey);
}

void SetTranslator(Translator translator) {
    captionTranslator = std::move(translator);
    translatorChanged.Raise();
}

std::string Translate(std::string_view key) {
    return captionTranslator ? captionTranslator(key) : std::string(key);
}

}  // namespace engine
