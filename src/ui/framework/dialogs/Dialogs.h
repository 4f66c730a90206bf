#pragma once

#include "engine/Callback.h"

#include <initializer_list>
#include <string>
#include <string_view>

namespace ZClientV2 {
class ZResponse;
}

// The usual dialogs, each in one call. They lie over the popup that is open. Titles and captions are language
// keys; contents are ready texts.
namespace Dialogs {

// No to what the player has just tapped, and why. It is heard. `closed` runs when the player has read it.
void Refuse(std::string content, engine::Callback<> closed = nullptr);
void Refuse(std::string_view titleKey, std::string content, engine::Callback<> closed = nullptr);
// The same with another caption than "Close".
void RefuseWithButton(std::string_view titleKey, std::string content, std::string_view captionKey,
                      engine::Callback<> closed = nullptr);
void TellNotEnoughMoney();
// Without a sound: news, and whatever comes by itself.
void Tell(std::string content, engine::Callback<> closed = nullptr);
void Tell(std::string_view titleKey, std::string content, engine::Callback<> closed = nullptr);
void TellWithButton(std::string_view titleKey, std::string content, std::string_view captionKey,
                    engine::Callback<> closed = nullptr);
// Good news, with fireworks. It waits for the popup that is open.
void Celebrate(std::string_view titleKey, std::string content, engine::Callback<> closed = nullptr);
void AskYesNo(std::string_view titleKey, std::string content, engine::Callback<> yes,
              engine::Callback<> no = nullptr);
// A question that can be confirmed or cancelled.
void Ask(std::string_view titleKey, std::string content, engine::Callback<> confirmed,
         engine::Callback<> cancelled = nullptr);
// A line at the top of the screen, which takes no taps.
void Toast(std::string content, float seconds = 1.5f);

// An error code of the server, the language key that explains it, and the one above the dialog.
struct Refusal {
    int code;
    std::string_view key;
    std::string_view titleKey = "_main_titleError";
};
// The reason of a refusal, ready for a label. The server gives it in English, which the language tables take
// as a key.
std::string ReasonOf(const ZClientV2::ZResponse& refusal);
// Why an action failed: in the server's own words if it sent some, else in those for its code, else by
// its reason.
void ShowRefusal(const ZClientV2::ZResponse& answer, std::initializer_list<Refusal> known = {});

// Makes the popups of this folder known by their names.
void Register();

}  // namespace Dialogs
