#pragma once

#include "engine/Event.h"
#include "engine/scene/Component.h"

#include <functional>
#include <string>
#include <string_view>

namespace engine {

// Keeps the language key of a label, or of an input field's hint. The label shows the key's text whenever it
// is shown, whatever code has written there meanwhile, and again when the language changes.
class Caption : public Component {
public:
    const std::string& Key() const { return mKey; }
    void SetKey(std::string key);

protected:
    void Created() override;
    void Enabled() override { Show(); }

private:
    void Show();

    std::string mKey;
};

// Turns language keys into texts. Without one, and for keys that it does not know, a key is its own text.
using Translator = std::function<std::string(std::string_view key)>;
// Captions that are shown change at once. Call it again with the same one when the language has changed.
void SetTranslator(Translator translator);
std::string Translate(std::string_view key);

}  // namespace engine
