/*
 * Lets a player choose a first hero, take a name, wear a picture or frame, look up an opponent and
 * redeem gift codes. Lasting choices are written to the profile, while answers for the client go
 * into player.happenings. CheckName and SetName share IsFree and so judge a name alike; both
 * picture handlers go through Wear, which asks HasEarned before it saves.
 */
#include "devserver/actions/Actions.h"
#include "devserver/game/modes/Teams.h"
#include "devserver/game/player/Expiry.h"
#include "devserver/game/world/Cards.h"
#include "devserver/game/world/Names.h"

// Who the player is: the first hero, the name, the picture and its frame; and the codes of gifts.
namespace devserver {

namespace {

// The client knows refusals by these numbers.
constexpr int NoSuchCode = 4090, OwnName = 409;

Data AccountRules(const Player& player) { return player.world.OnlyRow("GeneralInfo")["Account"]; }

void TutorialChoiceHero(Player& player, Data arguments) {
    const std::string hero = arguments["choice"].Text();
    // Owning any hero at all closes this choice, however that hero was gained.
    Require(player["ListHero"].Items().empty(), "You have chosen your first hero.");
    Require(static_cast<bool>(AccountRules(player)["StarterHeroes"][hero]),
            "That hero does not begin the journey.");
    player.AddCharacter(hero);
    // Pictures of heroes are named "ava_" and the hero's id; without such a row the picture stays
    // as it was.
    if (const Data picture = player.world.Find("AvatarAccountInfo", "Avatar", "ava_" + hero))
        player.profile["Avatar"] = picture["_Index"].Number();
}

bool IsFree(Player& player, const std::string& name) {
    // An owner of 0 means that nobody has the name. The player's own name counts as free too.
    const int64_t owner = PlayerNamed(player.world, name);
    return (owner == 0 || owner == player.id) && IsDecentName(player.world, name);
}

void CheckName(Player& player, Data arguments) {
    player.happenings["result"] = IsFree(player, arguments["name"].Text());
}

void SetName(Player& player, Data arguments) {
    const std::string name = arguments["name"].Text();
    Require(IsFree(player, name), "That name cannot be had.");
    // The first naming is free, as the count is still 0; from then on each costs "RenameDiamond".
    if (player["_Stat"]["_sum"]["rename"].Number() > 0)
        player.Pay("Diamond", AccountRules(player)["RenameDiamond"].Number());
    player.profile["Name"] = FullName(name);
    player.Tally("rename");
}

// Somebody to fight, by the name that he shows. Nobody is no refusal: the client tells that itself.
void TranslateName(Player& player, Data arguments) {
    constexpr int LeastLevel = 10;
    const int64_t named = PlayerNamed(player.world, arguments["name"].Text());
    Require(named != player.id, "That is your own name.", OwnName);
    if (named == 0) return;
    const Player& other = player.world.Meet(named);
    // Rivals are shown at any level, others from level 10. Below that the answer simply lacks
    // "_translate".
    if (other.IsRival() || other["Level"].Number() >= LeastLevel)
        player.happenings["_translate"] = ProfileOfTeam(other, DefenceIn("Arena", other));
}

bool HasEarned(const Player& player, Data row) {
    const auto owns = [&](const std::string& character) { return player.Owns(character); };
    const auto holds = [&](const std::string& item) {
        return player.Quantity(item) > 0 && !HasExpired(player, item);
    };
    // An empty list satisfies all_of, so a row that names no characters or items asks only for the
    // account and VIP levels.
    return player["Level"].Number() >= row["RequiredAccountLevel"].Number() &&
           player.Vip() >= row["RequiredVIP"].Number() &&
           std::ranges::all_of(row["RequiredCharacter"].Pieces(), owns) &&
           std::ranges::all_of(row["RequiredItem"].Pieces(), holds);
}

void Wear(Player& player, std::string_view key, std::string_view table, Data index) {
    // The request's index is only used for the search; what is saved is the row's own number.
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
    // The typed code may be in any case, but the keys of "GiftCodes" must be in capitals to be
    // found.
    const std::string code = engine::ToUpper(arguments["giftCode"].Text());
    const Data gift = player.world.Setting("GiftCodes")[code];
    Require(gift && !player["_server"]["giftCodes"][code], "There is no such code, or you have used it.",
            NoSuchCode);
    // The mark is the player's own, so one code serves many players, but each of them once.
    ObjectAt(player.Notes(), "giftCodes")[code] = 1;
    player.happenings["RewardInfo"] = player.Grant(Reward::Read(gift));
}

constexpr Action Actions[] = {
    {"TutorialChoiceHero", TutorialChoiceHero},
    {"CheckName", CheckName},
    {"SetName", SetName},
    {"TranslateName", TranslateName},
    {"SetAvatar", SetAvatar},
    {"SetAvatarFrame", SetAvatarFrame},
    {"GiftCode", GiftCode},
};

}  // namespace

std::span<const Action> IdentityActions() { return Actions; }

}  // namespace devserver
