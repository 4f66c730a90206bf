#include "core/ZTextHelper.h"
#include "devserver/actions/Actions.h"
#include "devserver/game/Cards.h"
#include "engine/Letters.h"

// Who the player is: the first hero, the name, the picture and its frame; and the codes of gifts.
namespace devserver {

namespace {

constexpr int ShortestName = 4, LongestName = 24;
// What the client makes of this number.
constexpr int NoSuchCode = 4090;

Data AccountRules(const Player& player) { return player.world.OnlyRow("GeneralInfo")["Account"]; }

void TutorialChoiceHero(Player& player, Data arguments) {
    const std::string hero = arguments["choice"].Text();
    Require(player["ListHero"].Items().empty(), "You have chosen your first hero.");
    Require(static_cast<bool>(AccountRules(player)["StarterHeroes"][hero]),
            "That hero does not begin the journey.");
    player.AddCharacter(hero);
    if (const Data picture = player.world.Find("AvatarAccountInfo", "Avatar", "ava_" + hero))
        player.profile["Avatar"] = picture["_Index"].Number();
}

bool IsDecent(World& world, const std::string& name) {
    const int length = engine::Length16(name);
    if (length < ShortestName || length > LongestName || engine::Trim(name).empty()) return false;
    const std::string small = engine::ToLower(name);
    const auto isInIt = [&](Data word) { return ZCore::ZTextHelper::Contains(small, word.Text()); };
    return engine::HasOnlyLettersAndDigits(name, " -_[]") &&
           std::ranges::none_of(world.Table("ForbiddenName").Items(), isInIt);
}

bool IsFree(Player& player, const std::string& name) {
    return IsNameFree(player, name) && IsDecent(player.world, name);
}

void CheckName(Player& player, Data arguments) {
    player.happenings["result"] = IsFree(player, arguments["name"].Text());
}

void SetName(Player& player, Data arguments) {
    const std::string name = arguments["name"].Text();
    Require(IsFree(player, name), "That name cannot be had.");
    if (player["_Stat"]["_sum"]["rename"].Number() > 0)
        player.Pay("Diamond", AccountRules(player)["RenameDiamond"].Number());
    player.profile["Name"] = FullName(name);
    player.Tally("rename");
}

bool HasEarned(const Player& player, Data row) {
    const auto owns = [&](const std::string& character) { return player.Owns(character); };
    const auto holds = [&](const std::string& item) { return player.Quantity(item) > 0; };
    return player["Level"].Number() >= row["RequiredAccountLevel"].Number() &&
           player.Vip() >= row["RequiredVIP"].Number() &&
           std::ranges::all_of(row["RequiredCharacter"].Pieces(), owns) &&
           std::ranges::all_of(row["RequiredItem"].Pieces(), holds);
}

void Wear(Player& player, std::string_view key, std::string_view table, Data index) {
    const Data row = player.world.Find(table, "_Index", index.Text());
    Require(row && HasEarned(player, row), "You have not earned that yet.");
    player.profile[key] = row["_Index"].Number();
}

void SetAvatar(Player& player, Data arguments) {
    Wear(player, "Avatar", "AvatarAccountInfo", arguments["avatarID"]);
}

void SetAvatarFrame(Player& player, Data arguments) {
    Wear(player, "Frame", "FrameAccountInfo", arguments["frameID"]);
}

void GiftCode(Player& player, Data arguments) {
    const std::string code = engine::ToUpper(arguments["giftCode"].Text());
    const Data gift = player.world.Setting("GiftCodes")[code];
    Require(gift && !player["_server"]["giftCodes"][code], "There is no such code, or you have used it.",
            NoSuchCode);
    ObjectAt(player.Notes(), "giftCodes")[code] = 1;
    player.happenings["RewardInfo"] = player.Grant(Reward::Read(gift));
}

constexpr Action Actions[] = {
    {"TutorialChoiceHero", TutorialChoiceHero},
    {"CheckName", CheckName},
    {"SetName", SetName},
    {"SetAvatar", SetAvatar},
    {"SetAvatarFrame", SetAvatarFrame},
    {"GiftCode", GiftCode},
};

}  // namespace

std::span<const Action> IdentityActions() { return Actions; }

}  // namespace devserver
