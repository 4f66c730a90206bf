/*
 * Ties the classes of the chat line and the chat popup to the names they are registered under.
 */
#include "ui/screens/chat/ChatScreens.h"

#include "engine/scene/ComponentClass.h"
#include "ui/framework/UxRegistry.h"
#include "ui/screens/chat/CChatPopup.h"
#include "ui/screens/chat/CUxChatLine.h"

void RegisterChatScreens() {
    engine::RegisterComponent<CUxChatLine>("CUxChatLine");
    RegisterPopup<CChatPopup>("ChatPopup", "PopupChat");
}
