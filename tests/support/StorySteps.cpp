#include "support/StorySteps.h"

#include "devserver/DevServer.h"
#include "devserver/game/player/Player.h"
#include "engine/device/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Rectangle.h"
#include "model/account/Currencies.h"
#include "model/gems/ZGem.h"
#include "model/gems/ZRecipe.h"
#include "model/heroes/HeroBonuses.h"
#include "model/heroes/ZCharacter.h"
#include "model/items/ZItemInfo.h"
#include "model/profile/ZUserProfile.h"
#include "model/skills/ZSkill.h"

#include <boost/json.hpp>

using devserver::Data;
using Account = devserver::Player;

namespace {

// Every figure under a name of its own: "h2 Skills 3". What is 0 is left out.
using Figures = std::map<std::string, float>;

template <class Number>
void Note(Figures& figures, std::string name, Number value) {
    if (value != 0) figures[std::move(name)] = static_cast<float>(value);
}

constexpr const char* Currencies[] = {"Gold",     "Diamond",  "Energy",       "LotteryPoint",
                                      "LGTicket", "LDTicket", "TrainingPoint"};

// "gem12 gem_fire" and its level, 100 more while somebody wears it.
void NotePiece(Figures& figures, const std::string& id, std::string_view type, int level, bool isWorn) {
    Note(figures, id + " " + std::string(type), level + (isWorn ? 100 : 0));
}

void NoteItem(Figures& figures, const ZItem& item) {
    if (const auto* gem = dynamic_cast<const ZGem*>(&item)) {
        NotePiece(figures, gem->_ID, gem->Info()->_ID, gem->Level, gem->isEquiped);
    } else if (const auto* tablet = dynamic_cast<const ZRecipe*>(&item)) {
        NotePiece(figures, tablet->_ID, tablet->Info()->_ID, tablet->Level, tablet->isEquiped);
    } else {
        Note(figures, item._ID, item.Quantity);
    }
}

void NoteCharacter(Figures& figures, ZCharacter& character) {
    const std::string id = character._ID() + " ";
    Note(figures, id + "Level", character.Level());
    Note(figures, id + "Exp", character.Exp());
    Note(figures, id + "Grade", character.Grade());
    Note(figures, id + "Star", character.Star());
    Note(figures, id + "Quality", character.Quality());
    for (int slot = 0; slot < ZCharacter::ItemSlotCount; ++slot)
        Note(figures, id + "ItemStars " + engine::ToText(slot), character.GetStarOfItem(slot + 1));
    for (int slot = 0; slot < ZCharacter::SkillCount; ++slot)
        Note(figures, id + "Skills " + engine::ToText(slot), character.GetSkillByIndex(slot)->Level());
    for (const auto& [stat, points] : character.GetItemBonus()) Note(figures, id + stat, points);
    for (const auto& [stat, points] : character.GetTrainingBonus())
        Note(figures, id + "Train " + stat, points);
    const CGemTabletData& tablet = character.GemTabletData();
    for (const std::string& gem : tablet.ListGemID()) Note(figures, id + "wears " + gem, gem.empty() ? 0 : 1);
    Note(figures, id + "wears " + tablet.RecipeID(), tablet.RecipeID().empty() ? 0 : 1);
    for (size_t i = 0; i < tablet.ListAbilityID().size(); ++i)
        Note(figures, id + "Ability " + engine::ToText(tablet.ListAbilityID()[i]),
             tablet.ListAbilityLevel()[i]);
}

void NoteCharacter(Figures& figures, Data character) {
    const std::string id = character["_ID"].Text() + " ";
    for (const char* key : {"Level", "Exp", "Grade", "Star", "Quality"})
        Note(figures, id + key, character[key].Number());
    for (const std::string list : {"ItemStars", "Skills"}) {
        int slot = 0;
        for (const Data entry : character[list].Items())
            Note(figures, id + list + " " + engine::ToText(slot++), entry.Number());
    }
    for (const auto& [stat, points] : character["BonusAttribute"].Members())
        Note(figures, id + std::string(stat), engine::As<float>(*points.Raw()).value_or(0));
    for (const auto& [stat, points] : character["Train"].Members())
        Note(figures, id + "Train " + std::string(stat), points.Number());
    const Data worn = character["GemTablet"];
    for (const Data gem : worn["Gem"].Items())
        Note(figures, id + "wears " + gem["_id"].Text(), gem["_id"] ? 1 : 0);
    Note(figures, id + "wears " + worn["Tablet"]["_id"].Text(), worn["Tablet"]["_id"] ? 1 : 0);
    for (const auto& [skill, level] : worn["Ability"].Members())
        Note(figures, id + "Ability " + std::string(skill), level.Number());
}

Figures FiguresOf(const ZUserProfile& profile) {
    Figures figures;
    for (const char* name : Currencies) Note(figures, name, ZUserProfile::GetCurrencyValueByString(name));
    Note(figures, "SkillPoint", profile.SkillPoint().Quantity);
    for (const auto& item : profile.ListItem()) NoteItem(figures, *item);
    for (const auto& hero : profile.ListHero()) NoteCharacter(figures, *hero);
    for (const auto& pet : profile.ListPet()) NoteCharacter(figures, *pet);
    return figures;
}

Figures FiguresOf(const Account& account) {
    Figures figures;
    for (const char* name : Currencies) Note(figures, name, account.Balance(name));
    Note(figures, "SkillPoint", account.Balance("SkillPoint"));
    for (const auto& [id, quantity] : account["ListItem"].Members())
        Note(figures, std::string(id), quantity.Number());
    for (const char* list : {"Gem", "Tablet"}) {
        for (const Data piece : account[list].Items())
            NotePiece(figures, piece["_id"].Text(), piece["type"].Text(), piece["data"]["level"].Number(),
                      engine::Get<bool>(*piece.Raw(), "equip"));
    }
    for (const char* list : {"ListHero", "ListPet"}) {
        for (const Data character : account[list].Items()) NoteCharacter(figures, character);
    }
    return figures;
}

engine::Vector2 PlaceOf(Player& player, std::string_view what) {
    const bool isInReach = player.WaitFor(what).CanTap(what);
    EXPECT_TRUE(isInReach) << what;
    return isInReach ? player.Find(what)->Rect()->OnCanvas().Center() : engine::Vector2();
}

}  // namespace

void OnServer(Player& player, const Profile::Change& change) {
    player.Server().GameWorld().Change(ZUserProfile::Instance()->ID(), change);
}

void ExpectAgreement(Player& player) {
    OnServer(player, [&](Account& account) {
        EXPECT_THAT(FiguresOf(*ZUserProfile::Instance()), testing::ContainerEq(FiguresOf(account)))
            << "on " << player.Screen();
    });
}

Profile::Change Grown(std::string id, std::string key, int value) {
    return [=](Account& account) { account.Character(id)[key] = value; };
}

Player& DoubleTap(Player& player, std::string_view what) {
    const engine::Vector2 place = PlaceOf(player, what);
    for (const bool isDown : {true, false, true, false}) {
        engine::Input::FeedPointer(place, isDown);
        player.Step();
    }
    return player.Settle();
}

Player& Press(Player& player, std::string_view what) {
    engine::Input::FeedPointer(PlaceOf(player, what), true);
    return player.Settle();
}

Player& OpenCollection(Player& player) {
    if (!player.CanTap("Dock/Heroes")) player.Tap("HUDMenu");
    return player.Tap("Dock/Heroes");
}

Player& OpenHero(Player& player, std::string_view name) { return OpenCollection(player).Tap(name); }

Player& WatchReveal(Player& player) {
    constexpr int MostHeroes = 10;
    const auto isOver = [&] { return player.Sees("BG/Confirm"); };
    for (int heroes = 0; heroes <= MostHeroes && !isOver(); ++heroes) {
        player.WaitUntil([&] { return isOver() || player.Sees("ConfirmHero"); });
        if (!isOver()) player.Wait(0.6f).Picture("Hero").Tap("ConfirmHero");
    }
    return player.Picture("Prizes");
}
