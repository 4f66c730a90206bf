#pragma once

#include "engine/scene/Component.h"

#include <string>

namespace engine {
class Label;
}

// Stands beside a label: shows the text of a language key in it, and types texts out letter by letter.
class CUxTextUtility : public engine::Component {
public:
    // Filled by the template.
    bool isLocalization = true;
    bool isAutoTyping = false;  // types the label out when it appears
    float totalTimeAutoTyping = 0;
    std::string suffixLocalization;
    engine::Ref<engine::Label> text;  // the object's own label, unless another one is named
    std::string key;                  // the label's first text, unless the template says otherwise

    // Shows the key's text in the present language; with `isForce` also where localisation is off.
    void LocalizeText(bool isForce = false);
    // Types the label's text out; without seconds in the time that was set before.
    void AutoTyping(float seconds = -1);
    void Text(std::string content);

    static void Describe(engine::ClassTable<CUxTextUtility>& table);

protected:
    void Created() override;
    void Started() override;
    void Enabled() override;
    void Disabled() override;

private:
    void TakeLabel();
    void TakeCaption();
    engine::Routine TypingText(std::string autoTypingText, float characterDelay);

    std::string defaultText;   // of the label that it took itself
    std::string localizeText;  // what it showed last
    bool isInited = false;
};
