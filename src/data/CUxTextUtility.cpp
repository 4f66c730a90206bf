/*
 * Puts a translated text into a label and can type it out letter by letter. Created finds the
 * label; Started translates first and types second, so that the typed text is the translation.
 * Disabled puts defaultText back into the label, and Enabled shows localizeText again.
 */
#include "data/CUxTextUtility.h"

#include "data/CLanguageManager.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Routine.h"
#include "engine/templates/Caption.h"
#include "engine/widgets/Label.h"

namespace {

// Leaves what a frame had too much, so that a text takes its time however many letters fall into one frame.
engine::Wait RunDown(float& seconds) {
    // Holds a reference, so the float must outlive the wait; TypingText keeps it as a local of the
    // coroutine.
    return {[&seconds](float passed) { return (seconds -= passed) <= 0; }};
}

}  // namespace

void CUxTextUtility::Describe(engine::ClassTable<CUxTextUtility>& table) {
    table.Field("isLocalization", &CUxTextUtility::isLocalization)
        .Field("isAutoTyping", &CUxTextUtility::isAutoTyping)
        .Field("totalTimeAutoTyping", &CUxTextUtility::totalTimeAutoTyping)
        .Field("suffixLocalization", &CUxTextUtility::suffixLocalization)
        .Field("text", &CUxTextUtility::text)
        .Field("key", &CUxTextUtility::key);
}

void CUxTextUtility::TakeLabel() {
    if (text) return;
    text = Owner()->Get<engine::Label>();
    if (text) defaultText = text->Text();
}

// A caption would write its text without the suffix. The label gets its key back, and the caption none.
void CUxTextUtility::TakeCaption() {
    engine::SceneObject* owner = text ? text->Owner() : Owner();
    auto* label = owner->Get<engine::Label>();
    auto* caption = owner->Get<engine::Caption>();
    if (!label || !caption || caption->Key().empty()) return;
    label->SetText(caption->Key());
    caption->SetKey("");
}

void CUxTextUtility::Created() {
    // Has to come before TakeLabel: the caption's key goes into the label first, and TakeLabel
    // then saves it as defaultText.
    if (isLocalization) TakeCaption();
    if (isLocalization || isAutoTyping) TakeLabel();
}

void CUxTextUtility::Started() {
    if (isLocalization) {
        CLanguageManager::AddLocalize(this);
        if (!CLanguageManager::IsLanguageLoaded()) CLanguageManager::LoadDefaultLanguage();
        LocalizeText();
    }
    if (isAutoTyping) AutoTyping();
}

void CUxTextUtility::Enabled() {
    // Until LocalizeText has run, localizeText is empty, and writing it would wipe the key out of
    // the label.
    if ((isLocalization || isAutoTyping) && isInited) Text(localizeText);
}

void CUxTextUtility::Disabled() {
    if (isLocalization || isAutoTyping) Text(defaultText);
}

void CUxTextUtility::LocalizeText(bool isForce) {
    if (!text || (!isLocalization && !isForce)) return;
    // The label holds the key only until the first translation is shown, so it is kept here for
    // later calls.
    if (key.empty()) key = text->Text();
    localizeText = CLanguageManager::LoadKey(key) + suffixLocalization;
    isInited = true;
    Text(localizeText);
}

void CUxTextUtility::AutoTyping(float seconds) {
    if (seconds > 0) totalTimeAutoTyping = seconds;
    if (totalTimeAutoTyping <= 0) return;
    TakeLabel();
    if (!text || text->Text().empty()) return;
    // Counts in the same units as TypingText: one letter of one unit and one of two make 3, so 3
    // seconds give 1 second per unit.
    const auto letters = static_cast<float>(engine::Length16(text->Text()));
    StartRoutine(TypingText(text->Text(), totalTimeAutoTyping / letters));
}

void CUxTextUtility::Text(std::string content) {
    TakeLabel();
    if (text) text->SetText(std::move(content));
}

// Takes the text by value, because the label is emptied first and the loop's view looks into this
// copy across the waits.
engine::Routine CUxTextUtility::TypingText(std::string autoTypingText, float characterDelay) {
    Text("");
    float wait = 0;
    for (std::string_view rest = autoTypingText; !rest.empty() && text;) {
        // A letter beyond the first 65,536 takes two units, and two delays.
        const int units = engine::Cut16(rest, 1).empty() ? 2 : 1;
        const std::string_view letter = engine::Cut16(rest, units);
        // Moves on by at least one byte, or the loop would not end when Cut16 returns nothing.
        rest.remove_prefix(std::max<size_t>(letter.size(), 1));
        Text(text->Text() + std::string(letter));
        wait += characterDelay * static_cast<float>(units);
        // With a delay of 0.01 and a frame of 0.033 seconds, wait drops from 0.01 to -0.023. The
        // next two letters raise it to -0.013 and -0.003 without waiting; the third brings it to
        // 0.007 and waits again.
        if (wait > 0) co_await RunDown(wait);
    }
}
