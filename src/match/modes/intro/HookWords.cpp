/*
 * Shows the intro's words in two forms: a speech bubble with portrait and name, and a column of
 * narrated lines. For both, Init comes first, since it finds the child widgets that the other
 * methods use. A bubble is filled by SetText, typed from Show on and cut short by Hide.
 */
#include "match/modes/intro/HookWords.h"

#include "data/CLanguageManager.h"
#include "data/CUxTextUtility.h"
#include "engine/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "model/heroes/ZCharacterInfo.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxAssetManager.h"
#include "ui/framework/buttons/CUxButton.h"

using engine::Need;

void CBubbleTalk::Init() {
    mAvatar = Need<engine::Image>(Owner(), "//Avatar");
    mName = Need<engine::Label>(Owner(), "//Name");
    mContent = Need<engine::Label>(Owner(), "//Text");
    mTextUtility = Need<CUxTextUtility>(Owner(), "//Text");
    Need<CUxButton>(Owner(), "Dim")->OnButtonClick().Set(this, &CBubbleTalk::OnClickClose);
}

void CBubbleTalk::SetText(std::string_view charID, std::string content, float seconds) {
    mAvatar->SetSprite(CUxAssetManager::LoadAvatar("pic_" + std::string(charID)));
    const auto info = CDataManager::Instance()->GetCharacterInfo(charID);
    // An unknown character speaks without a name.
    mName->SetText(info ? info->Name() : "");
    mContent->SetText(std::move(content));
    if (seconds > 0) mTextUtility->totalTimeAutoTyping = seconds;
}

// Typing starts here and not in SetText, so the text has to be set before.
void CBubbleTalk::Show() {
    Owner()->SetActive(true);
    mTextUtility->AutoTyping();
}

void CBubbleTalk::Hide() {
    // What is still to be typed must not end up in the next line.
    mTextUtility->StopRoutines();
    Owner()->SetActive(false);
}

// Binds Text_0 to Text_9 and hides them all, so that AddLine can reveal them one by one.
void CHookStoryline::Init() {
    mIndex = 0;
    for (size_t line = 0; line < mTextUtilities.size(); ++line) {
        mTextUtilities[line] = Need<CUxTextUtility>(Owner(), "//Text_" + std::to_string(line));
        mTextUtilities[line].Hide();
    }
}

void CHookStoryline::AddLine(std::string content, float seconds, size_t linesKept) {
    if (mIndex == mTextUtilities.size()) return;
    for (size_t line = 0; line + linesKept < mIndex; ++line) mTextUtilities[line].Hide();
    const engine::Bound<CUxTextUtility>& line = mTextUtilities[mIndex++];
    line.Show();
    line->Text(std::move(content));
    line->AutoTyping(seconds);
}
