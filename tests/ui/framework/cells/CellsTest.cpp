/*
 * Builds the small cells of the screens from their templates, gives them data and checks which
 * texts, pictures and marks they show. The cells stand side by side on one page in an otherwise
 * empty lobby, and a picture of that page is taken when a test ends. Helpers make heroes and
 * pieces, and turn the visible parts of a cell into one line of text, so that a state can be
 * compared at a glance. The last two tests go through the reward popup, which fills its rows with
 * such cells.
 */
#include "engine/drawing/Sprite.h"
#include "engine/widgets/Image.h"
#include "model/account/AvatarRows.h"
#include "model/account/ZUserVCard.h"
#include "model/gems/ZGem.h"
#include "model/gems/ZRecipe.h"
#include "model/heroes/ZCharacter.h"
#include "model/profile/ZUserProfile.h"
#include "support/Documents.h"
#include "support/Sight.h"
#include "ui/framework/UxFixture.h"
#include "ui/framework/cells/CCharacterSmall.h"
#include "ui/framework/cells/CUxAvatarItem.h"
#include "ui/framework/cells/CUxButtonCharacter.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/framework/cells/CUxCharacterItem.h"
#include "ui/framework/cells/HeroSlots.h"
#include "ui/framework/cells/ItemCells.h"
#include "ui/framework/cells/RewardCells.h"
#include "ui/framework/dialogs/CRewardPopup.h"

#include <boost/json.hpp>

namespace {

using engine::Need;
using engine::SceneObject;

// Each test leaves a picture of its cells in all their states.
class Cells : public EmptyLobby {
protected:
    // Makes this profile the current one, so that cells which look up the player's goods find what
    // a test puts there.
    Cells() { profile->CreateInstance(); }
    // The player belongs to the base class and is still alive here, so the cells can be painted
    // after the test's last check.
    ~Cells() override { player.Settle().Picture("Cells"); }

    template <class T = SceneObject>
    T& Add(const std::string& name) {
        // The empty path means the root of the new cell, from which the wanted component is taken.
        return *Need<T>(engine::Build("Prefabs/Ux/" + name, page), "");
    }
    static std::shared_ptr<ZCharacter> Hero(std::string id, int quality, int star, int grade) {
        // The level is fixed at 48, which is the number in the texts below.
        return std::make_shared<ZCharacter>(std::move(id), 48, quality, star, grade);
    }
    template <class T>
    static std::shared_ptr<T> Piece(const char* type, int level) {
        const auto piece = std::make_shared<T>();
        // The type serves as the id too; two pieces of one type would share it.
        piece->LoadJSON({{"_id", type}, {"type", type}, {"data", {{"level", level}}}});
        return piece;
    }
    // Those of the parts that are shown, with a blank between them.
    static std::string Shown(SceneObject* cell, std::initializer_list<std::string> parts) {
        std::vector<std::string> shown;
        for (const std::string& part : parts) {
            // Asks for the whole chain of parents: a part that is on inside a hidden one does not
            // count. The slashes find it at whatever depth.
            if (Need(cell, "//" + part)->IsActiveInHierarchy()) shown.push_back(part);
        }
        return engine::Join(shown, " ");
    }
    static std::string PictureOf(SceneObject* cell, std::string_view part) {
        const engine::Sprite* picture = Need<engine::Image>(cell, part)->GetSprite();
        // An image without a sprite gives an empty name instead of a crash.
        return picture ? picture->Name() : "";
    }

    // Built after the base class has started the game, as it needs the canvas.
    SceneObject* page = Put("Page", R"({".": "panel"})");
    std::shared_ptr<ZUserProfile> profile = std::make_shared<ZUserProfile>();
};

TEST_F(Cells, PortraitsShowTheirHero) {
    using Portrait = CUxButtonCharacter;
    // A row changes a fresh portrait, then tells its text and its visible parts. Stars count from
    // zero: five light up to Star_4, six up to Star_5, and four leave both dark. The grade is the
    // number after the plus sign, and grade 0 shows none.
    const struct {
        void (*change)(Portrait& portrait);
        const char* text;
        const char* parts;
    } cases[] = {
        {[](Portrait&) {}, "48 +4", "Avatar Grade Star_4"},
        {[](Portrait& one) { one.SetData(Hero("h12", 3, 4, 0)); }, "48", "Avatar Grade"},
        {[](Portrait& one) { one.SetData(Hero("p1", 2, 2, 2)); }, "48", "Avatar SignPet"},
        {[](Portrait& one) { one.SetData(one.Data(), true); }, "", "Avatar"},
        {[](Portrait& one) { one.SetData(nullptr); }, "", ""},
        {[](Portrait& one) { one.SetInfo(one.Info()); }, "", "Avatar"},
        {[](Portrait& one) { one.SetSelected(true); }, "48 +4", "Avatar Grade Star_4 SignSelected_B"},
        {[](Portrait& one) { one.SetDead(true); }, "48 +4", "Avatar Grade Star_4 SignDead"},
        {[](Portrait& one) { one.SetHeath(0.6f), one.SetFury(0); }, "48 +4",
         "Avatar Grade Star_4 Health Fury"},
        {[](Portrait& one) { one.SetTeam(1), one.SetTeam(2); }, "48 +4", "Avatar Grade Star_4 SignTeam2"},
        {[](Portrait& one) { one.SetTeam(1), one.SetTeam(2, true); }, "48 +4",
         "Avatar Grade Star_4 SignTeam1 SignTeam2"},
        {[](Portrait& one) { one.SetGray(true), one.SetStar(6); }, "48 +4", "Avatar Grade Star_4 Star_5"},
    };
    for (const auto& [change, text, parts] : cases) {
        auto& portrait = Add<Portrait>("SampleHeroV2");
        // The starting state of every row: quality 5, five stars, grade 4.
        portrait.SetData(Hero("h12", 5, 5, 4));
        change(portrait);
        EXPECT_EQ(Sight::TextOf(*portrait.Owner()), text);
        EXPECT_EQ(Shown(portrait.Owner(), {"Avatar", "Grade", "Star_4", "Star_5", "SignPet", "SignSelected_B",
                                           "SignDead", "Health", "Fury", "SignTeam1", "SignTeam2"}),
                  parts);
    }
    // Children lie in the order of the rows, counted from 0: 1 is the hero of quality 3, 3 the one
    // given with `true`, 11 the grey one. A row put in between would shift these numbers.
    EXPECT_EQ(PictureOf(page->Child(1), "UnitQuality"), "UnitQuality_3");
    EXPECT_EQ(PictureOf(page->Child(3), "Avatar"), "ava_h0");
    EXPECT_TRUE(Need<engine::Image>(page->Child(11), "Avatar")->material);
}

TEST_F(Cells, HeroesCanBeChosen) {
    using enum CCharacterSmall::EButtonState;
    for (const auto state : {Disable, Enable, Selected, Ticked, SelectAndTick}) {
        CCharacterSmall cell(&Add("CharacterSmall"), Hero("h12", 4, 3, 0));
        cell.SetState(state);
        // Unlike the portrait above, this cell writes a grade of 0 as well.
        EXPECT_EQ(Sight::TextOf(*cell.Root()), "48 +0");
        // A disabled cell cannot be chosen, nor can one that is already selected. A ticked one
        // still takes taps, even when it is selected too.
        EXPECT_EQ(Sight::IsReachable(*cell.Root()), state != Disable && state != Selected);
    }

    auto& pick = Add<CUxHeroPickItem>("HeroPickItem");
    pick.SetData(Hero("h12", 1, 1, 1));
    pick.Select();
    EXPECT_EQ(Shown(pick.Owner(), {"Selected"}), "Selected");

    for (const char* type : {"h", "p"}) {
        auto& slot = Add<CUxButtonSelection>("TeamSlot");
        slot.Init(true);
        slot.SetType(type);
        // The pet slot gets no hero and shows the name of its kind instead.
        slot.SetData(type[0] == 'h' ? Hero("h12", 2, 2, 1) : nullptr);
        EXPECT_EQ(Sight::TextOf(*slot.Owner()), type[0] == 'h' ? "Hero 48 +1" : "Pet");
    }
}

TEST_F(Cells, TheCollectionShowsPowerOrSoulStones) {
    // Takes an owned hero as well as the mere description of one, and builds a new row for either.
    const auto shownFor = [this](const auto& record) {
        auto& row = Add<CUxCharacterItem>("CharacterItem");
        row.Init();
        row.SetData(record);
        row.Refresh();
        return Shown(row.Owner(), {"Items", "Power", "PetPower", "SoulStone", "FX_MaskBorder"});
    };
    EXPECT_EQ(shownFor(Hero("h12", 3, 3, 1)), "Items Power");
    EXPECT_EQ(shownFor(Hero("p1", 1, 1, 1)), "PetPower");
    // Just the description is kept, which stands for a hero that the player does not own.
    const auto unowned = Hero("h2", 1, 1, 1)->Info();
    profile->AddItem("sou_h2", 6);
    EXPECT_EQ(shownFor(unowned), "SoulStone");
    EXPECT_EQ(player.Reads("SoulStone"), "6/10");
    // 6 and 4 make the 10 stones that are needed, and the border lights up.
    profile->AddItem("sou_h2", 4);
    EXPECT_EQ(shownFor(unowned), "SoulStone FX_MaskBorder");
}

TEST_F(Cells, ItemsShowTheirStates) {
    using enum CItemSmall::EButtonState;
    const std::pair<CItemSmall::EButtonState, const char*> cases[] = {
        {Disable, ""},
        {Selected, "Selected"},
        {SelectedTick, "SelectedTick"},
        {EnableSelectedTick, "Selected SelectedTick"}};
    for (const auto& [state, marks] : cases) {
        CItemSmall cell(&Add("ItemSmall"), std::make_shared<ZItem>("itm_11", 12));
        cell.SetState(state);
        EXPECT_EQ(Shown(cell.Root(), {"Selected", "SelectedTick"}), marks);
        // Here a selected cell can still be tapped, unlike that of a hero.
        EXPECT_EQ(Sight::IsReachable(*cell.Root()), state != Disable);
    }
    // None left of an item: the cell hides itself.
    EXPECT_FALSE(CItemSmall(&Add("ItemSmall"), std::make_shared<ZItem>("itm_11", 0)).Root()->IsActive());

    const auto gem = Piece<ZGem>("gem_fire", 8);
    gem->isEquiped = true;
    CGemSmall gemCell(&Add("GemSmall"), gem);
    // Changed behind the cell's back. Refresh does not take the mark away, so it stays as it was
    // when the cell was made.
    gem->isEquiped = false;
    gemCell.Refresh();
    EXPECT_EQ(PictureOf(gemCell.Root(), "Rare"), "RareGem7");
    EXPECT_EQ(Shown(gemCell.Root(), {"IsEquip"}), "IsEquip");
    CRecipeSmall tablet(&Add("RecipeSmall"), Piece<ZRecipe>("rcp_1", 12));
    EXPECT_EQ(player.Reads("RecipeSmall"), "Lv.12");

    int selected = 0;
    // Counts the taps that arrive; a handler called twice would give 2.
    tablet.OnSelectItem.Add(this, [&](const auto&) { ++selected; });
    tablet.AddListener();
    player.Tap("RecipeSmall");
    EXPECT_EQ(selected, 1);
}

TEST_F(Cells, RewardsAndPlayersShowWhatTheyAreGiven) {
    auto& item = Add<CUxSampleItem>("SampleItem");
    item.SetData("gem_ice?2", true);
    EXPECT_EQ(Shown(item.Owner(), {"BG", "VIP", "Time"}), "BG");
    auto& offer = Add<CUxSampleItem>("SampleItem");
    offer.SetData(RewardEntry::OfCurrency("Gold", 1).picture, 12500, 0, true);
    // An unknown name must leave the cell as it was, with the amount and VIP level set before.
    offer.SetData("nonsense");
    EXPECT_EQ(Sight::TextOf(*offer.Owner()), "VIP 0 12500");
    // An item with a count of 0 is still shown as one piece.
    Add<CUxSampleReward>("SampleReward").SetData(ZItem("itm_12", 0));
    EXPECT_EQ(player.Reads("SampleReward"), "x 1");

    const auto card = std::make_shared<ZUserVCard>("7", "Lan", 31, 0, 1);
    const auto user = CUxButtonUser::FindOrTake(page);
    user->SetData(card);
    // Changed after the cell got the card. Refresh reads the level again from the same card, so 31
    // becomes 32.
    card->ManualUpdateLevel(32);
    user->Refresh();
    EXPECT_EQ(player.Reads("SampleUser"), "32");
    EXPECT_EQ(PictureOf(user.Owner(), "Border"), "ava_frame_1");
    for (const bool isLocked : {false, true}) {
        auto& choice = Add<CUxAvatarItem>("AvatarItem");
        choice.SetData(card->AvatarInfo(), card->FrameInfo());
        isLocked ? choice.SetLock(true) : choice.SetSelect(true);
        EXPECT_EQ(choice.IsLocked(), isLocked);
    }
}

// Diamonds come first, then gold, then the items, with equal ones added up: itm_11 and itm_11@2
// give "x 3". Up to four entries fill one row; more are halved, the first row taking the odd one,
// so 5 become 3 and 2, and 7 become 4 and 3. The castle ticket is not among them.
TEST_F(Cells, TheRewardPopupFillsItsRows) {
    const struct {
        const char* items;
        const char* firstRow;
        const char* secondRow;
    } cases[] = {
        {"itm_11|itm_12|itm_11@2", "x 50 x 1200 x 3 x 1", ""},
        {"itm_11|itm_12@2|gem_ice", "x 50 x 1200 x 1", "x 2 x 1"},
        {"itm_11|itm_12@2|itm_13|itm_14|itm_15@5", "x 50 x 1200 x 1 x 2", "x 1 x 1 x 5"},
    };
    int closed = 0;
    for (const auto& [items, firstRow, secondRow] : cases) {
        const auto popup = Ux().ShowPopup<CRewardPopup>("RewardPopup");
        popup->SetReward(
            engine::Json{{"Gold", 1200}, {"Diamond", 50}, {"CastleTicket", 1}, {"ListItem", items}});
        popup->SetDescription("A gift from Lan");
        // The first description stays; a second one is ignored.
        popup->SetDescription("Too late");
        popup->SetAction({this, [&] { ++closed; }});
        EXPECT_EQ(player.Settle().Reads("Rewards"), firstRow);
        EXPECT_EQ(player.Sees("Rewards_2") ? player.Reads("Rewards_2") : "", secondRow);
        EXPECT_EQ(player.Reads("Description"), "A gift from Lan");
        player.Tap("Confirm");
    }
    const auto empty = Ux().ShowPopup<CRewardPopup>("RewardPopup");
    // Must be set before the reward: without a reward the popup closes at once and calls the
    // action, with no tap. Three confirmed popups and this one make 4.
    empty->SetAction({this, [&] { ++closed; }});
    empty->SetReward(std::shared_ptr<ZReward>());
    EXPECT_EQ(closed, 4);

    Ux().ShowPopup("RewardPopup");
    // From here on the back key does not close the popup, so it has to be confirmed.
    profile->SetTutorial(10000);
    EXPECT_EQ(player.PressBack().Reads("Title"), "You received") << "the back key rests in the tutorial";
    player.Tap("Confirm");
}

TEST_F(Cells, NewGemsLieOnTheirRarity) {
    Receive(R"({"Gem": [{"_id": "gem1", "type": "gem_ice", "data": {"level": 7, "rare": 7}}]})");
    // Marks the gem as newly won. A slot for gem_ice can then be matched with it and take its
    // rarity.
    profile->ListNewGemID() = {"gem1"};
    Ux().ShowPopup<CRewardPopup>("RewardPopup")->SetReward(engine::Json{{"ListItem", "gem_ice|gem_fire"}});
    const std::vector<CUxSampleItem*> slots = player.Settle().Find("Rewards")->GetAllBelow<CUxSampleItem>();
    EXPECT_EQ(PictureOf(slots[0]->Owner(), "BG"), "RareGem7");
    // No new gem of this type is known, so the slot has no rarity to show and its background stays
    // hidden.
    EXPECT_EQ(Shown(slots[1]->Owner(), {"Avatar", "BG"}), "Avatar");
}

}  // namespace
