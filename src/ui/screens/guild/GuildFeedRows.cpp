/*
 * Fills the rows of the guild board, one class for each row template that RowFor names. SetData
 * passes the entry to Keep, which stores it, looks up the cards of the players it needs and shows
 * or hides the row. Only after Keep succeeds may the rest read mActivityInfo or use a card without
 * checking for null. TextOf reads the entry's Meta at each call, so taps and time updates work
 * from the stored entry.
 */
#include "ui/screens/guild/GuildFeedRows.h"

#include "data/CGameUtility.Localisation.h"
#include "data/CLanguageManager.h"
#include "data/CUserCache.h"
#include "engine/Random.h"
#include "engine/widgets/Label.h"
#include "features/cards/ZVCardManager.h"
#include "model/account/ZUserVCard.h"
#include "model/arena/ArenaRows.h"
#include "model/guild/ZGuild.h"
#include "model/profile/ZUserProfile.h"
#include "session/ZServerManager.h"
#include "session/ZTimeManager.h"
#include "tables/CDataManager.h"
#include "ui/framework/Replays.h"
#include "ui/framework/Screens.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/screens/guild/GuildHall.h"

using CLanguageManager::LoadKey;

namespace {

// Dividing by 255.0f keeps the fraction: 20 / 255.0f is about 0.078, while whole numbers would
// give 0.
constexpr engine::Color Won{20 / 255.0f, 250 / 255.0f, 65 / 255.0f, 1};
constexpr engine::Color Lost{250 / 255.0f, 50 / 255.0f, 50 / 255.0f, 1};

}  // namespace

// A type other than CHAT and MEMBER_PK falls to the notification row, so a new kind of news needs
// no change here.
std::string_view CUxGuildActivity::RowFor(const ZGuildActivity::ActivityInfo& info) {
    if (info.Type == "CHAT") return "GuildActivityChat";
    return info.Type == "MEMBER_PK" ? "GuildActivityPKReport" : "GuildActivityNotification";
}

// A missing key reads as empty text, but mActivityInfo itself must be set.
std::string CUxGuildActivity::TextOf(const std::string& key) const {
    const auto found = mActivityInfo->Meta.find(key);
    return found == mActivityInfo->Meta.end() ? "" : found->second;
}

// The null check stands before the search, since isKnown reads mActivityInfo. With an empty player
// list any entry that is not null is shown.
bool CUxGuildActivity::Keep(Info info, std::initializer_list<const char*> players) {
    mActivityInfo = std::move(info);
    const auto isKnown = [this](const char* key) { return GuildHall::CardOf(TextOf(key)) != nullptr; };
    const bool isShown = mActivityInfo && std::ranges::all_of(players, isKnown);
    Owner()->SetActive(isShown);
    return isShown;
}

// Does nothing for a member without a bot card, so callers need not check first. Online comes
// before SetOffline, which gets a random delay between the two bounds.
void CUxGuildActivity::FakeBotOnline(std::string_view member) {
    constexpr int Shortest = 30'000, Longest = 180'000;
    const auto card = ZServerManager::Find<ZVCardManager>()->GetExistedBotOnlineVCard(member);
    if (!card) return;
    card->Online();
    card->SetOffline(engine::Random(Shortest, Longest));
}

bool CUxGuildActivityChat::SetData(Info info, bool isFakeOnline) {
    if (!Keep(std::move(info), {"mid"}) || !mActivityInfo->Meta.contains("msg")) {
        // Keep has already shown the row if only "msg" is missing, so it is hidden again here.
        Owner()->SetActive(false);
        return false;
    }
    const std::string speaker = TextOf("mid");
    const auto card = GuildHall::CardOf(speaker);
    // The member list's level goes onto the card before the portrait receives it.
    if (const auto member = Me().Guild().GetMember(speaker)) card->ManualUpdateLevel(member->Level);
    const bool isMine = speaker == Me().ID();
    Need("Me").Show(isMine);
    Need("Other").Show(!isMine);
    // Kept for RefreshTime, which writes into the same group later and must not run on a shown row
    // before this is set.
    mGroup = Need(isMine ? "Me" : "Other");

    const auto portrait = CUxButtonUser::FindOrTake(engine::Need(mGroup, "Avatar"));
    portrait->Init();
    // The player's own portrait is fed from the live profile, everybody else's from the card.
    if (isMine) {
        portrait->SetData(std::shared_ptr<const ZUserProfile>(Me().shared_from_this()));
    } else {
        portrait->SetData(card);
    }
    portrait->Refresh();
    portrait->SetEnable(!isMine);
    SetText(*mGroup, "Name", engine::Plain(card->Name));
    SetText(*mGroup, "//Role", engine::Format("({0}) [VIP {1}]", card->GuildRoleName(), card->VIP));
    SetText(*mGroup, "Chat", engine::Plain(CGameUtility::ReadSpeech(TextOf("msg"))));
    if (isFakeOnline) FakeBotOnline(speaker);
    RefreshTime();
    return true;
}

void CUxGuildActivityChat::RefreshTime() {
    if (!Owner()->IsActive() || !mActivityInfo) return;
    // A time that cannot be parsed counts as 0.
    const int64_t said = engine::ParseNumber<int64_t>(TextOf("time")).value_or(0);
    SetText(*mGroup, "//Time", ZTimeManager::GetStringTimeAgo(said));
}

bool CUxGuildActivityNotification::SetData(Info info, bool isFakeOnline) {
    if (!Keep(std::move(info), {})) return false;
    // Runs before Meta is copied into the gaps, so that whatever it changes there reaches the
    // line.
    mActivityInfo->ReplaceTexts();
    std::map<std::string, Value> gaps;
    for (const auto& [key, text] : mActivityInfo->Meta) gaps.emplace(key, engine::Plain(text));
    // The type picks the text: a type X loads "_g_log_X". Gaps are filled first, so the conversion
    // below also sees keys that came in with the values.
    const std::string line =
        CGameUtility::ExpandStringMacroWithLoc(LoadKey("_g_log_" + mActivityInfo->Type), gaps, "_loc.");
    SetText("Text", CGameUtility::ConvertLocalizedKeysInString(line));
    Need("BGRed").Show(mActivityInfo->IsNegative());
    Need("BGGreen").Show(!mActivityInfo->IsNegative());
    if (isFakeOnline) FakeBotOnline(mActivityInfo->GetMemberID());
    return true;
}

// Both cards are required because showSide reads their names unchecked.
bool CUxGuildActivityPKReport::SetData(Info info, bool) {
    if (!Keep(std::move(info), {"mid", "targetid"})) return false;
    // Seen from "mid": with "win" side A gets the won text and colour and side B the lost ones.
    // Any other status turns this round.
    const bool isWon = TextOf("status") == "win";
    const auto showSide = [this](std::string_view side, const char* player, bool won) {
        SetText(engine::Format("//Name/Name_{0}", side),
                engine::Plain(GuildHall::CardOf(TextOf(player))->Name));
        const auto result = Need<engine::Label>(engine::Format("//Result_{0}", side));
        result->SetText(LoadKey(won ? "_txtWin" : "_txtLose"));
        result->SetColor(won ? Won : Lost);
    };
    showSide("A", "mid", isWon);
    showSide("B", "targetid", !isWon);
    // Only a won bout has a message; otherwise the label is emptied, so that a row used again
    // keeps no old words.
    const auto message = isWon ? CDataManager::Instance()->GetPKMessageByID(TextOf("pokeid")) : nullptr;
    SetText("//Message", message ? LoadKey(message->PKMessage) : "");
    OnTap("//Replay", &CUxGuildActivityPKReport::OnClickReplay);
    return true;
}

void CUxGuildActivityPKReport::OnClickReplay() {
    CUserCache::SetGameMode(VORN::EGameMode::ArenaV1_GuildPK);
    Replays::Play(TextOf("replay"));
}
