/*
 * Enters the guild's row components, its two panels and its popups in the registries under fixed
 * string names, so that other code can ask for a screen by text. The popups of
 * GuildWishPopups.cpp, for instance, open one another as "GuildWishPopup" and "GuildReplyPopup",
 * so a name changed here must change at those calls too.
 */
#include "ui/screens/guild/GuildScreens.h"

#include "engine/scene/ComponentClass.h"
#include "ui/framework/UxRegistry.h"
#include "ui/screens/guild/CGuildAttendanceRewardPopup.h"
#include "ui/screens/guild/CGuildMemberDetailPopup.h"
#include "ui/screens/guild/CGuildMissionPanel.h"
#include "ui/screens/guild/CGuildPanel.h"
#include "ui/screens/guild/CGuildSettingPanel.h"
#include "ui/screens/guild/CGuildsPanel.h"
#include "ui/screens/guild/GuildFeedRows.h"
#include "ui/screens/guild/GuildRows.h"
#include "ui/screens/guild/GuildWishPopups.h"

using engine::RegisterComponent;

void RegisterGuildScreens() {
    RegisterComponent<CUxGuildActivityChat>("CUxGuildActivityChat");
    RegisterComponent<CUxGuildActivityNotification>("CUxGuildActivityNotification");
    RegisterComponent<CUxGuildActivityPKReport>("CUxGuildActivityPKReport");
    RegisterComponent<CUxGuildAttendanceReward>("CUxGuildAttendanceReward");
    RegisterComponent<CUxGuildHistory>("CUxGuildHistory");
    RegisterComponent<CUxGuildItem>("CUxGuildItem");
    RegisterComponent<CUxGuildItemDonate>("CUxGuildItemDonate");
    RegisterComponent<CUxGuildMember>("CUxGuildMember");
    RegisterComponent<CUxGuildMember_old>("CUxGuildMember_old");
    RegisterComponent<CUxGuildMission>("CUxGuildMission");
    RegisterComponent<CUxGuildPackWishReply>("CUxGuildPackWishReply");

    RegisterPanel<CGuildsPanel>("GuildsPanel");
    RegisterPanel<CGuildPanel>("GuildPanel");
    // A popup takes a second name beside the one it is opened by. Here it is mostly the first with
    // "Popup" moved to the front: "GuildNamePopup" gives "PopupGuildName".
    RegisterPopup<CGuildAttendanceRewardPopup>("GuildAttendanceRewardPopup", "PopupGuildAttendanceReward");
    RegisterPopup<CGuildCreatePopup>("GuildCreatePopup", "PopupGuildCreate");
    RegisterPopup<CGuildDonatePopup>("GuildDonatePopup", "PopupGuildDonate");
    RegisterPopup<CGuildMemberDetailPopup>("GuildMemberDetailPopup", "PopupGuildMemberDetail");
    RegisterPopup<CGuildNamePopup>("GuildNamePopup", "PopupGuildName");
    RegisterPopup<CGuildNoticePopup>("GuildNoticePopup", "PopupGuildNotice");
    // The second name departs from that pattern: it is "PopupGuildWishAndReply", so it can't be
    // worked out from the first.
    RegisterPopup<CGuildPackWishReplyPopup>("GuildPackWishReplyPopup", "PopupGuildWishAndReply");
    RegisterPopup<CGuildPointPopup>("GuildPointPopup", "PopupGuildPoint");
    RegisterPopup<CGuildReplyPopup>("GuildReplyPopup", "PopupGuildReply");
    RegisterPopup<CGuildWishPopup>("GuildWishPopup", "PopupGuildWish");
}
