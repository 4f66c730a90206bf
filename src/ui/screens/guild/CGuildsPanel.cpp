/*
 * Offers guilds to a player who has none: he can search, apply or found his own. OnEnter first
 * fetches his own guild, since the profile may not know yet that he was admitted, and then fills
 * the list. From then on a timer repeats that fetch quietly, and as soon as the profile holds a
 * guild, the hall opens. Answers to an application are sorted by error code in
 * _OnGuildApplyComplete, where some errors count as success.
 */
#include "ui/screens/guild/CGuildsPanel.h"

#include "core/Milliseconds.h"
#include "data/CLanguageManager.h"
#include "engine/Clock.h"
#include "engine/widgets/InputField.h"
#include "features/ZGuildManager.h"
#include "model/account/Currencies.h"
#include "model/guild/ZGuild.h"
#include "model/guild/ZGuildActivity.h"
#include "model/guild/ZGuildInfo.h"
#include "model/profile/ZUserProfile.h"
#include "presentation/audio/ScreenSounds.h"
#include "session/ZTimeManager.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/dialogs/CLoadingPopup.h"
#include "ui/framework/dialogs/Dialogs.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/common/CHUDPanel.h"
#include "ui/screens/common/Lobby.h"
#include "ui/screens/guild/GuildHall.h"
#include "ui/screens/guild/GuildRows.h"

#include <boost/json.hpp>

using CLanguageManager::LoadKey;
using engine::Format;

namespace {

// NoPoll is long enough to keep the timer quiet until ShowGuilds has a list and sets Poll.
constexpr float NoPoll = 3600, Poll = 15, AtOnce = 0.1f;  // seconds to the next look at the own guild
constexpr const char* Block = "GuildJoin";

}  // namespace

void CGuildsPanel::OnInit() {
    mBoard = Need<CUxScrollView>("Scroll");
    mSearchBox = Need<engine::InputField>("Top/SearchBox");
    OnTap("Top/Search", &CGuildsPanel::OnClickSearch);
    OnTap("Top/Refresh", [this] { _OnGuildSearch(""); });
    OnTap("Top/Create", [] { ShowPopup("GuildCreatePopup"); });
}

void CGuildsPanel::OnEnter() {
    using enum CHUDPanel::Part;
    CUxManager::Instance()->PushFlow(this);
    CHUDPanel::Arrange({Back, Menu, Diamond}, Own(&CGuildsPanel::OnBack));
    mHasList = false;
    mCheckTimer.SetCountDown(NoPoll);
    // What was said in a former hall is not for the next one.
    Me().GuildActitity().Reset();
    // A profile that already holds a guild skips the first fetch and goes straight to the list.
    Me().Guild()._ID.empty() ? _OnGuildLoad(true) : _OnGuildSearch("");
}

bool CGuildsPanel::OnVisible() {
    Lobby::TellTutorial(*this, "enter");
    return true;
}

void CGuildsPanel::OnExit() {
    Lobby::TellTutorial(*this, "exit");
    // The way back does not lead whoever has found a guild to the choice again.
    CUxManager* screens = CUxManager::Instance();
    if (Lobby::IsInGuild() && screens->CheckFlowExist(Name)) screens->PopFlow(Name);
}

void CGuildsPanel::OnBack() { GuildHall::GoBack(*this); }

void CGuildsPanel::OnUpdateUx(float seconds) {
    mCheckTimer.Update(seconds);
    if (!mCheckTimer.IsJustDone()) return;
    // Started again before the request, so the looks go on even if an answer fails to come.
    mCheckTimer.SetCountDown(Poll);
    _OnGuildLoad(false);
}

void CGuildsPanel::_OnGuildLoad(bool isLoading) {
    // Both ways end in the same completion, which ignores the answer and reads the profile. They
    // differ in that the first look shows a loading popup and later ones do not disturb the
    // player.
    const auto look = Own<const Answer*>([this] { _OnGuildLoadComplete(); });
    GuildHall::Requests().GetGuild(
        isLoading ? Await<const Answer*>(&CGuildsPanel::_OnGuildLoadComplete, CLoadingPopup::Search) : look);
}

void CGuildsPanel::_OnGuildLoadComplete() {
    // The answer may come after the panel was closed, and must not open the hall then.
    if (!IsOpen()) return;
    if (!Me().Guild()._ID.empty()) return ShowPanel("GuildPanel");
    // Only a look without a list starts a search. Later ones leave the rows alone, so the results
    // of the player's own search are not replaced.
    if (!mHasList) _OnGuildSearch("");
}

void CGuildsPanel::_OnGuildSearch(const std::string& search) {
    const auto refused = [] { Dialogs::Refuse("_g_titleRefreshError", LoadKey("_g_titleRefreshError")); };
    const auto completion =
        UxWork::Sort(UxWait::WithSpinner(CLoadingPopup::Search),
                     Own<const Answer&>(&CGuildsPanel::ShowGuilds), Own<const Answer&>(refused));
    // An empty text stands for suggestions, which is how Refresh and the first fill use this
    // method.
    if (search.empty()) {
        GuildHall::Requests().SuggestGuild(false, completion);
    } else {
        GuildHall::Requests().SearchGuild(false, search, completion);
    }
}

void CGuildsPanel::ShowGuilds(const Answer& answer) {
    std::vector<Guild> guilds;
    // An answer without this part gives an empty list, and "Nobody" is shown.
    if (const engine::Json* list = answer.ProfilePart("guild")) {
        for (const engine::Json& data : engine::Items(*list)) {
            guilds.push_back(std::make_shared<ZGuild>());
            guilds.back()->LoadJSON(data, false);
        }
    }
    mHasList = true;
    mCheckTimer.SetCountDown(Poll);
    Need("Nobody").Show(guilds.empty());
    mBoard->Fill<CUxGuildItem>(this, std::move(guilds),
                               [this](CUxGuildItem& row, const Guild& guild) { ShowGuild(row, guild); });
}

void CGuildsPanel::ShowGuild(CUxGuildItem& row, const Guild& guild) {
    row.SetInfo(guild);
    row.Refresh();
    // The tap reads the guild from the row when it happens, not from the guild passed in here.
    const auto apply =
        OnTap(engine::Need<CUxButton>(row.Owner(), "Apply"), [this, &row] { OnClickApply(row); });
    // The required level itself is enough: at level 10 a player can apply where 10 is required, at
    // level 9 he cannot.
    apply->SetUsable(Me().Level() >= guild->RequiredLevel);
}

void CGuildsPanel::OnClickSearch() {
    // Refused here, because an empty text would bring suggestions instead of a search.
    if (mSearchBox->Text().empty()) return Dialogs::Refuse(LoadKey("_g_desNameEmpty"));
    _OnGuildSearch(mSearchBox->Text());
}

void CGuildsPanel::OnClickApply(CUxGuildItem& row) {
    const int64_t wait = Me().CurrencyBlock().GetRemainingTimeMs(Block);
    if (wait > 0) {
        // The wait is raised to at least a second, so a rest of 300 ms is not shown as no time at
        // all.
        return Dialogs::Refuse("_g_titleJoinFineTime",
                               LoadKey("_g_contentJoinFineTime",
                                       ZTimeManager::GetStringTime(std::max(wait, Milliseconds::Second))));
    }
    // Copied, because the answer comes later and the row may show another guild by then.
    const std::string guildID = row.Info()->_ID;
    const auto answered = [this, guildID](const Answer& answer) { _OnGuildApplyComplete(answer, guildID); };
    GuildHall::Requests().JoinGuild(guildID, "", AwaitAnswer(answered, answered));
}

void CGuildsPanel::_OnGuildApplyComplete(const Answer& answer, const std::string& guildID) {
    constexpr int HasGuild = 4090, Applied = 4091, AppliedToo = 4092, MustWait = 450;
    Lobby::TellTutorial(*this, "applyComplete");
    // The player turns out to have a guild already. The short countdown makes OnUpdateUx fetch it,
    // and the completion then opens the hall.
    if (answer.Error == HasGuild) return mCheckTimer.SetCountDown(AtOnce);
    if (answer.Error == MustWait) {
        // Here the end of the wait is told as local time, not as a duration: five past nine on 3
        // July becomes "9:05 03-07".
        const engine::Date end =
            engine::ToDate(engine::ToLocal(Me().CurrencyBlock().GetBlockTimeAsDateTime(Block)));
        const std::string time = Format("{0}:{1:D2} {2:D2}-{3:D2}", end.hour, end.minute, end.day, end.month);
        return Dialogs::Refuse("_g_titleJoinFineTime", LoadKey("_g_contentJoinFineTime", time));
    }
    if (!answer.IsSuccess() && answer.Error != Applied && answer.Error != AppliedToo) {
        Dialogs::Refuse("_g_titleApplyError", LoadKey("_g_contentApplyError"));
        return _OnGuildSearch("");
    }
    // A guild in the profile means that the player was admitted at once. Otherwise his application
    // waits, and he stays with the list.
    if (!Me().Guild()._ID.empty()) {
        ZGuildManager::RemindUpdateGuild(true);
        return ShowPanel("GuildPanel");
    }
    Dialogs::Tell("_g_titleApplySuccessful", LoadKey("_g_contentApplySuccessful"));
    // The button of this one guild is switched off in place, so the list keeps its content.
    // Entries can be empty and are passed over.
    for (const CUxScrollView::Item& item : mBoard->GetListItems()) {
        const auto* row = item ? item->Get<CUxGuildItem>() : nullptr;
        if (row && row->Info()->_ID == guildID)
            engine::Need<CUxButton>(item.Get(), "Apply")->SetUsable(false);
    }
}

void CGuildCreatePopup::OnEnter() {
    const int price = GuildHall::Rules().Base.CreateDiamond;
    SetText("Panel/Bot/Create/Price", engine::ToText(price));
    OnTap("Panel/Bot/Create", &CGuildCreatePopup::OnClickCreate)->SetUsable(Me().Diamond() >= price);
}

void CGuildCreatePopup::OnClickCreate() {
    // Cleared before the request and not after it: the hall sends a player whose guild has no _ID
    // back to this list.
    Me().Guild().Reset();
    Me().GuildActitity().Reset();
    // Shared by both outcomes. After a refusal the reminder matters too, because the guild in the
    // profile was cleared above.
    const auto close = [this] {
        Close();
        ZGuildManager::RemindUpdateGuild(true);
    };
    const auto created = [close] {
        close();
        PlayUiSound("sfx_coins");
        ShowPanel("GuildPanel");
    };
    const auto refused = [close] {
        close();
        Dialogs::Refuse("_g_titleCreateError", LoadKey("_g_contentCreateError"));
    };
    GuildHall::Requests().CreateGuild("", {}, AwaitAnswer(created, refused));
}
