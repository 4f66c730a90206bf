/*
 * Walks the live canvases and answers questions about what is visible there: which objects match a
 * name or text, what they say, where they are and whether a tap reaches them. AllVisible gathers
 * the objects through CollectBelow, and Find, UntranslatedText and Describe start from its list.
 * That list is built anew at every call, so it shows the screen of that moment, and its pointers
 * should not be kept while the scene changes.
 */
#include "support/Sight.h"

#include "data/CDlcUtility.h"
#include "data/CLanguageManager.h"
#include "engine/Json.h"
#include "engine/layout/Layout.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Rectangle.h"
#include "ui/framework/CUxBase.h"
#include "ui/framework/CUxManager.h"

#include <cstdlib>
#include <ranges>
#include <set>

namespace Sight {

namespace {

using engine::SceneObject;
using Objects = std::vector<SceneObject*>;

// Without a rectangle, or in a group of opacity 0, an object counts as hidden. CollectBelow does
// not descend into a hidden child, so whatever lies under it is left out too.
bool IsVisible(const SceneObject& object) {
    const auto* group = object.Get<engine::CanvasGroup>();
    return object.IsActive() && object.Rect() && (!group || group->opacity > 0);
}

// Screens from the front to the back, and within each in the order of its template.
void CollectBelow(const SceneObject& object, Objects& visible) {
    // Copied into a vector of its own because the order may have to be turned round, which the
    // span of constant pointers does not allow.
    const std::span<SceneObject* const> drawn = engine::Layout::Drawn(object);
    Objects children(drawn.begin(), drawn.end());
    if (object.Get<engine::Canvas>() || object.Name() == "Popup") std::ranges::reverse(children);
    for (SceneObject* child : children) {
        if (!IsVisible(*child)) continue;
        visible.push_back(child);
        CollectBelow(*child, visible);
    }
}

Objects AllVisible() {
    Objects visible;
    const std::vector<engine::Canvas*> canvases = engine::Canvas::InOrder();
    // The canvas's own object is neither tested nor listed; the list begins with its children.
    for (const engine::Canvas* canvas : canvases | std::views::reverse)
        CollectBelow(*canvas->Owner(), visible);
    return visible;
}

std::string OwnText(const SceneObject& object) {
    // An input field goes before a label on the same object. With neither the text is empty, which
    // TextOf and Describe leave out.
    if (const auto* input = object.Get<engine::InputField>()) return input->Text();
    const auto* label = object.Get<engine::Label>();
    return label ? engine::ReadMarkup(label->Text()).text : "";
}

// With VORN_LANGUAGE an English text also stands for its translations: as it is, as a title in capitals, or
// with a number behind it.
std::set<std::string> Wordings(std::string_view english) {
    std::set<std::string> wordings{std::string(english)};
    if (!std::getenv("VORN_LANGUAGE")) return wordings;
    // Read once, at the first call with VORN_LANGUAGE set. Without the file the table is empty,
    // and the English text is the one wording left.
    static const engine::SharedJson table =
        engine::ParseShared(CDlcUtility::GetConfig("Configs/Localization/en").value_or("{}"));
    // Cuts blanks and digits off the end: "Level 12" leaves "Level", and the " 12" is put back
    // behind the translation below. For digits alone npos + 1 is 0, so no words are left.
    const std::string_view words = english.substr(0, english.find_last_not_of(" 0123456789") + 1);
    for (const auto& [key, value] : engine::Members(*table)) {
        const std::string text = engine::Text(value);
        // The whole text is compared before the shortened one, so an entry that itself ends in a
        // number is found as well.
        if (text == english) wordings.insert(CLanguageManager::LoadKey(key));
        if (!engine::Equal(text, words, engine::Case::Ignore)) continue;
        const std::string translated =
            CLanguageManager::LoadKey(key) + std::string(english.substr(words.size()));
        // Words that differ from the entry in case alone are taken for capitals: with an entry
        // "Play", "PLAY 2" gives its translation in capitals and " 2".
        wordings.insert(text == words ? translated : engine::ToUpper(translated));
    }
    return wordings;
}

// Rows keep the name of their template, with "(Clone)" behind it.
Objects Matching(Objects objects, std::string_view what) {
    const std::set<std::string> wordings = Wordings(what);
    std::erase_if(objects, [&](const SceneObject* object) {
        const std::string_view name = object->Name();
        // Without "(Clone)" find gives npos, and substr keeps the whole name.
        return name.substr(0, name.find("(Clone)")) != what && !wordings.contains(OwnText(*object));
    });
    return objects;
}

}  // namespace

Objects Find(std::string_view what) {
    // The text is tried as a whole first, so a label such as "3/5" is found before its slash is
    // read as a path.
    Objects found = Matching(AllVisible(), what);
    if (!found.empty()) return found;
    Objects candidates = AllVisible();
    for (const std::string_view step : engine::Split(what, '/')) {
        // The exchange empties the candidates, so the next step looks only below what this one
        // found. For "Friends/Lan/Send" that is first the screen, then all below "Friends", then
        // all below "Lan". A step without a match leaves nothing for those after it. Where one
        // match lies inside another, what is below both is listed twice.
        found = Matching(std::exchange(candidates, {}), step);
        for (const SceneObject* object : found) CollectBelow(*object, candidates);
    }
    return found;
}

std::string TextOf(const SceneObject& object) {
    Objects parts;
    CollectBelow(object, parts);
    std::vector<std::string> texts{OwnText(object)};
    // The object itself is read even when it is hidden, but below it only visible parts count.
    for (const SceneObject* part : parts) texts.push_back(OwnText(*part));
    std::erase(texts, "");
    return engine::Join(texts, " ");
}

std::string UntranslatedText() {
    const auto isKey = [](std::string_view word) {
        // "_shop_title" is a key by its second underscore, "_shop" is not.
        return word.starts_with("txt") || (word.starts_with('_') && word.find('_', 1) != word.npos);
    };
    for (const SceneObject* object : AllVisible()) {
        const std::string text = object->Get<engine::Label>() ? OwnText(*object) : "";
        // A text that LoadKey turns into something else is itself a key, whatever it looks like.
        const bool isOneKey = !text.empty() && CLanguageManager::LoadKey(text) != text;
        if (isOneKey || std::ranges::any_of(engine::Split(text, ' '), isKey) || text.find("{0}") != text.npos)
            return text;
    }
    return "";
}

// The object must have a rectangle, as those from Find do.
engine::Vector2 MiddleOf(const SceneObject& object) { return object.Rect()->OnCanvas().Center(); }

bool IsReachable(const SceneObject& object) { return engine::EventSystem::WhoHearsTapOn(object); }

std::string ScreenName() {
    const CUxManager* manager = CUxManager::Existing();
    const CUxBase* panel = manager ? manager->GetCurrentUxBase() : nullptr;
    const CUxBase* popup = manager ? manager->GetCurrentUxPopup() : nullptr;
    const std::string name = panel ? panel->Name : engine::Scene::Name();
    // Being the current popup is not enough to be named; it has to be open too.
    return popup && popup->IsOpen() ? name + "+" + popup->Name : name;
}

std::string Describe() {
    std::string lines = "On the screen, " + ScreenName() + ":\n";
    for (const SceneObject* object : AllVisible()) {
        // A button that has a text of its own gets two lines, one for the button and one for the
        // text.
        if (object->Get<engine::Button>()) {
            lines += "  [" + object->Name() + "]" + (IsReachable(*object) ? "\n" : " out of reach\n");
        }
        const std::string text = OwnText(*object);
        if (!text.empty()) lines += "  " + object->Name() + ": \"" + text + "\"\n";
    }
    return lines;
}

}  // namespace Sight
