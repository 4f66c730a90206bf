/*
 * Plays the game at random. Play walks to the monkey's haunt and then picks weighted deeds until
 * their number runs out or nothing leads on; a game that has quit is launched again. Gestures and
 * waits run through Frame, which steps the player and then notes the screens, the server's
 * refusals and whether there is still a way on. Deeds are weighted by the screen noted last. The
 * choices draw on one Dice, so one more or one fewer draw anywhere changes all that a seed does
 * afterwards.
 */
#include "support/chance/Monkey.h"

#include "app/PlayVideos.h"
#include "data/CUserCache.h"
#include "devserver/DevServer.h"
#include "devserver/game/world/World.h"
#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/drawing/Bitmap.h"
#include "engine/drawing/Picture.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/InputField.h"
#include "engine/world/WorldShape.h"
#include "realtime/CClientController.h"
#include "session/ZAccount.h"
#include "session/connection/ZResponse.h"
#include "support/Sight.h"
#include "support/TestLog.h"
#include "support/chance/RandomProfile.h"
#include "ui/framework/CUxBase.h"
#include "ui/framework/CUxManager.h"
#include "ui/framework/UxRegistry.h"

#include <unistd.h>

#include <thread>

using engine::SceneObject;
using engine::Vector2;
namespace Input = engine::Input;

// Ways from the lobby that are too long to be found often by chance. What is not there is passed over, "#" is
// any digit, '~' a blank, and "Field=words" types them.
struct Errand {
    std::string_view way;
    int level = 1;           // that opens it
    bool needsRoom = false;  // for a real-time match
};

namespace {

// One transfer in so many goes wrong.
constexpr int Lines[] = {15, 60, 300};
constexpr Vector2 Screens[] = {Input::UsualScreen, {2048, 1536}, {2560, 1152}};
constexpr float FrameLengths[] = {1.0f / 60, 1.0f / 30, 1.0f / 15};
// On average one frame in so many is a hitch, with a length drawn from 0 to LongestHitch in place
// of the usual one.
constexpr int FramesBetweenHitches = 200;
constexpr float LongestHitch = 0.5f;
constexpr float Absences[] = {2, 90, 4000, 100'000};  // seconds

// Longer than a row of requests that all time out.
constexpr float LongestSpinner = 150;
constexpr float LongestBattle = 300;
// Longer than a few battles.
constexpr float LongestStay = 900;
constexpr int MostDeedsOnScreen = 400;
// Patience is the longest wait for rest after a deed or a step, and ends early when rest comes.
// Fade is passed in full after a step.
constexpr float Patience = 3, Fade = 0.6f;
// Below the level of every other errand, so it can stand for an account without a profile.
constexpr int NewPlayer = 0;

// Into the modes. One of them is where a monkey starts.
constexpr Errand Haunts[] = {
    {"", NewPlayer},
    {"Campaign Node_# Node_# Node_# (party)"},
    {"Campaign Node_# Node_# Node_# Camp_1 (party)", 11},
    {"Campaign Chap_1/Node_7 Camp_2 (party)", 11},
    {"Campaign Castle Chapters/2 CastleItem/Go Attack (team) (team) (team)", 11},
    {"Campaign Castle Chapters/2 CastleItem/Go Worship Worship5", 11},
    {"EventButtons/Event The~Lamp~That~Flickers Page/Go Elite/Elite_1 Castle~Lord", 11},
    {"Assault Close Rank/Button Base_1 Exit Panel/Fight (team)", 9},
    {"Assault Close Base/Base_1 Defense (team) Upgrade Grid/Health/Upgrade Items/Health", 9},
    {"PK Single SearchBox=Bryn~Reed Search/PK (team)", 10},
    {"PK Single Setup (team) History Detail Replay", 10},
    {"PK Tabs/Tournament Tournament/Team Team/Edit ArenaV1TournamentTeam/Edit (team) Swap SwapFrom SwapTo",
     10},
    {"Robbery Setup (team) Rob/Button Panel/Fight (team)", 12},
    {"Crusade Level_0 Change (team) Panel/Fight", 15},
    {"Boss Buttons/Go Background/Fight (team)", 16},
    {"GuildWar Registration/Register Matching/Find Button_1 ScrollEnemy/Fight Panel/Fight (team)", 18},
    {"ChatBox PopupChat/ChatBox=!hook Send"},
    {"ChatBox PopupChat/ChatBox=!boss|h2_h3 Send"},
    {"ChatBox PopupChat/ChatBox=!testmp Send Connect Matching HeroPickItem HeroPickItem Confirm Update Go", 1,
     true},
};
// What several ways have in common.
constexpr std::pair<std::string_view, std::string_view> Parts[] = {
    {"(party)", "Setup Characters/0 Characters/1 Characters/2 Pet Characters/0 Characters/1 Go Go Yes"},
    {"(team)",
     "TabHero Characters/SampleHeroV2 Characters/SampleHeroV2 TabPet Characters/SampleHeroV2 Selection/Go "
     "Yes"}};

constexpr Errand Errands[] = {
    {"Campaign Node_0 (party)"},
    {"Campaign Node_# Node_# Node_# Raid/Raid Raid_N"},
    {"Dock/Heroes SampleHeroV2 EquipAll Yes FXEvolveGrade"},
    {"Dock/Heroes SampleHeroV2 UseAlmightySoul/BoxCheck FXEvolveStar"},
    {"Dock/Heroes SampleHeroV2 FXEvolveQuality Board/EvolveQuality"},
    {"Dock/Heroes SampleHeroV2 Item_# Item_# FindBtn"},
    {"Dock/Heroes SampleHeroV2 SKILL Enable Enable"},
    {"Dock/Heroes SampleHeroV2 CHEER Hero1 EquipBtn"},
    {"Dock/Heroes SampleHeroV2 FXEvolveQuality Type1/BoxCheck Board/EvolveQuality"},
    {"Dock/Heroes SampleHeroV2 TRAINING btnTrain btnAutoTrain AutoTrainingView/btnTrain btnClose", 14},
    {"Dock/Heroes SampleHeroV2 ARTISAN Fire Scroll/GemSmall btnEquip Scroll/GemSmall btnUpgrade GemSmall "
     "btnUpGrade",
     17},
    {"Dock/Lottery"},
    {"Dock/Guild Scroll/Apply BG_Left/Member ButtonRight Info/Reward Receive", 5},
    {"Dock/Guild Scroll/Apply BG_Left/Member GuildMember Wish Scroll/BG Confirm", 5},
    {"Dock/Guild Scroll/Apply BG_Left/Member (Leader) Reply Scroll/BG Confirm", 5},
    {"Dock/Guild Create Panel/Create Setting Name/Change", 5},
    {"Dock/Guild Mission Add InventoryItem Confirm", 5},
    {"Dock/Mine GoldPanel/BG2 Upgrade ImgUpgrade", 8},
    {"Dock/Mine Upgrade ImgUpgrade Button_1 Upgrade ImgUpgrade Button_1 GemPanel/BG2", 17},
    {"Dock/Shop GreenMarket BtnBuy ItemSmall In btnBuy", 10},
    {"Dock/Shop BlackMarket BtnBuy Item_1/Button", 10},
    {"Dock/Shop VIP BtnBuy Board/Confirm BtnNewTrade Panel/Confirm", 10},
    {"PK Tabs/Tournament Round~1 Detail Replay", 10},
    {"Diamond VIPInfo"},
    {"GuildWar BG_Left/History GuildWarHistory", 18},
    {"Leaderboard/Rank_0 BossFight Scroll_2/BG"},
    {"Leaderboard/Rank_0 Scroll/BG PopupUserProfile/PK BG/Fight", 10},
    {"EventButtons/Event Pedlar's~Cart Buy"},
    {"BotBar/Mail ClaimAll"},
    {"Inventory itm_1# itm_2# btnSell"},
    {"Inventory Recipe btnSell"},
    {"Inventory Gift btnUse GiftItem_# Board/Confirm"},
    {"HUDUser InviteCode ButtonRule"},
    {"HUDUser ChangeName Input Check Save"},
    {"HUDUser Logout Btn_L Btn_R Btn_L Btn_R Btn_A Btn_B Btn_A Btn_B"},
};
constexpr int HighestDigit = 7, LongestWayHome = 20;
// Where "back" does nothing.
constexpr std::string_view WaysOut[] = {"Quit", "Exit", "ConfirmBtn", "Button_1", "Button_2"};

// Nothing that a finger reaches opens these.
constexpr std::string_view Unopened[] = {"ArenaV1MatchPopup", "Dialog0ButtonToastPopup"};

// What the game logs of every real-time match.
constexpr std::string_view MatchNotes[] = {"Send Loading Complete", "canRetry"};
// What the game logs of a bad line is no error of its own.
constexpr std::string_view Complaints[] = {"[ZServerConnector] No answer from", "OnMatchStart Failed",
                                           "This order has been delivered already."};

// Before there is a manager nothing can spin, so that counts as rest.
bool IsAtRest() { return !CUxManager::Existing() || CUxManager::Existing()->IsAtRest(); }

// Buttons and text fields, whether a finger would reach them or not.
std::vector<SceneObject*> ShownControls() {
    std::vector<SceneObject*> controls;
    const std::function<void(SceneObject&)> collect = [&](SceneObject& object) {
        // What is inactive hides its children too, so the walk does not go below it.
        if (!object.IsActive()) return;
        if (object.Get<engine::Button>() || object.Get<engine::InputField>()) controls.push_back(&object);
        for (SceneObject* child : object.Children()) collect(*child);
    };
    for (const engine::Canvas* canvas : engine::Canvas::InOrder()) collect(*canvas->Owner());
    return controls;
}

// The root adds no name of its own: a Button in a Panel on a canvas gives "/Panel/Button".
std::string PathOf(const SceneObject& object) {
    return object.Parent() ? PathOf(*object.Parent()) + "/" + object.Name() : "";
}

// The rows of a list count as one button, and so do the nodes of the map.
std::string KindOf(const SceneObject& control) {
    std::string path = PathOf(control);
    // Digits go from the whole path, not just from its end: "/Map_2/Node_3" and "/Map_1/Node_12"
    // both become "/Map_/Node_".
    std::erase_if(path, [](char letter) { return letter >= '0' && letter <= '9'; });
    return path;
}

// With the bar and the spinner, by the names under which they are registered.
std::set<std::string> ShownScreens() {
    std::set<std::string> names;
    const CUxManager* manager = CUxManager::Existing();
    if (!manager) return names;
    if (manager->IsShowLoading()) names.insert("LoadingPopup");
    const CUxBase* const screens[] = {manager->GetCurrentUxBase(), manager->GetCurrentUxPopup(),
                                      manager->HUDPanel};
    for (const CUxBase* screen : screens) {
        if (!screen || !screen->IsOpen()) continue;
        for (const auto& [name, entry] : UxRegistry::Get().entries) {
            // Compares the type that the object really has, not CUxBase. A class registered under
            // two names is noted under both.
            if (*entry.type == typeid(*screen)) names.insert(name);
        }
    }
    return names;
}

// Nobody looks at it; drawing can go wrong, too.
void Paint() {
    engine::PaintPicture(128, 72, [](engine::Painter& painter) {
        engine::PaintWorld(painter);
        engine::Canvas::PaintAll(painter);
    });
}

}  // namespace

std::vector<std::string> Sightings::ScreensNeverSeen() const {
    std::vector<std::string> names;
    for (const auto& [name, entry] : UxRegistry::Get().entries) {
        // Asks only whether there is an entry, not for its count. That works because NoteScreen
        // makes an entry for a name only while it is shown.
        if (!screens.contains(name) && std::ranges::count(Unopened, name) == 0) names.push_back(name);
    }
    return names;
}

// The numbers are weights within their column. In the menus they add up to 895, so a tap on a
// button comes about two times in three; in a battle it is 15 in 1011. A 0 rules the deed out
// there, as for errands in a battle.
const Monkey::Deed Monkey::Deeds[] = {
    {"taps", &Monkey::TapButton, 600, 15},
    {"drums", &Monkey::DrumOnButton, 60, 5},
    {"holds", &Monkey::HoldButton, 25, 3},
    {"drags", &Monkey::DragButton, 30, 3},
    {"taps anywhere", &Monkey::TapAnywhere, 40, 100},
    {"drags anywhere", &Monkey::DragAnywhere, 30, 50},
    {"turns the wheel", &Monkey::Wheel, 30, 5},
    {"presses back", &Monkey::PressBack, 25, 10},
    {"casts", &Monkey::CastSkill, 0, 200},
    {"gives an order", &Monkey::OrderHero, 0, 200},
    {"pauses", &Monkey::Pause, 0, 15},
    {"runs an errand", &Monkey::RunErrand, 35, 0},
    {"watches", &Monkey::Watch, 15, 400},
    {"looks away", &Monkey::LookAway, 4, 4},
    {"starts again", &Monkey::Restart, 1, 1},
};

// The members are set up in the order of the header, so mDice has to stand first there: the line
// and the profile draw from it. The haunt is not drawn but follows from the seed, so that seeds in
// a row go through all 19 of them; 0 and 19 both give a new player.
Monkey::Monkey(uint32_t seed, Sightings& seen)
    : mDice(seed),
      mLine(mDice.NewSeed(), mDice.Pick(Lines)),
      mHand([this] { Frame(); }, mDice),
      mHaunt(Haunts[seed % std::size(Haunts)]),
      mProfile(mHaunt.level == NewPlayer ? std::nullopt : std::optional(RandomProfile(mDice, mHaunt.level))),
      mSeen(seen) {
    Launch();
}

// Launch handed out a pointer to mDevice. This body runs before the members go, so the game lets
// go of the device while it still exists.
Monkey::~Monkey() { engine::SetGameDevice(nullptr); }

void Monkey::Play(int deeds) {
    // The line counts for its whole life. The difference keeps a second call of Play from adding
    // the first one's mishaps again.
    const int mishaps = mLine.Mishaps();
    // The room has to be open before the errand, which connects to it on its way.
    if (mHaunt.needsRoom) OpenRoom();
    Run(mHaunt);
    for (; deeds > 0 && !mIsStuck; --deeds) {
        const Deed& deed = mDice.Pick(Deeds, mScreen == "PlayPanel" ? &Deed::inBattle : &Deed::inMenus);
        engine::LogInfo(
            engine::Format("Frame {0}: the monkey {1} on {2}", engine::Frame::Count(), deed.name, mScreen));
        // Counted before the deed, so that a change of screen during it sets the count back to 0.
        ++mDeedsOnScreen;
        (this->*deed.act)();
        if (Input::IsTyping()) mHand.Type();
        // Half of the time it does not wait for what it has set going.
        mDice.OneIn(2) ? AwaitRest(Patience) : Pass(mDice.Between(0.0f, 0.3f));
        // Toasts pass by without being the screen.
        if (mPlayer->Sees("NotificationPopup")) ++mSeen.screens["NotificationPopup"];
        // Frame and Pass do nothing once the game has quit, so without a new launch the remaining
        // deeds would have no effect.
        if (engine::Frame::HasQuit()) Launch();
    }
    // A second longer than a spinner may last, so that one left behind by the last deed is still
    // caught by CheckWayOn instead of going unnoticed.
    AwaitRest(LongestSpinner + 1);
    mSeen.mishaps += mLine.Mishaps() - mishaps;
    // Without a single mishap these errors have no excuse and still fail the test.
    if (mLine.Mishaps() > 0) std::ranges::for_each(Complaints, AllowErrors);
}

void Monkey::TapButton() { mHand.Press(ChooseButton()); }

void Monkey::DrumOnButton() {
    // Chosen once for all taps: they go on hitting the same spot, even when the first has opened
    // something over it.
    const Vector2 place = ChooseButton();
    for (int taps = mDice.Between(2, 6); taps > 0; --taps) mHand.Press(place);
}

// Held for 10 to 120 frames, where a tap lasts one.
void Monkey::HoldButton() { mHand.Press(ChooseButton(), mDice.Between(10, 120)); }
void Monkey::DragButton() { mHand.Drag(ChooseButton()); }
void Monkey::TapAnywhere() { mHand.Press(mHand.Anywhere()); }
void Monkey::DragAnywhere() { mHand.Drag(mHand.Anywhere()); }
void Monkey::Wheel() { mHand.Wheel(mHand.Anywhere()); }
void Monkey::PressBack() { mHand.Strike(Input::Key::Back); }
void Monkey::OrderHero() { mHand.OrderHero(); }
void Monkey::Pause() { mHand.TapIfThere("Pause"); }
// Now and then it sees a battle through.
void Monkey::Watch() {
    // In a battle one watch in twelve goes on to the end; the others, and those in the menus, last
    // half a second to eight.
    if (mScreen != "PlayPanel" || !mDice.OneIn(12)) return Pass(mDice.Between(0.5f, 8.0f));
    // Counts rounds and not the clock. Pass returns at once when the game has quit or the monkey
    // is stuck, and the loop still ends after 300 of them.
    for (float seconds = 0; seconds < LongestBattle && mScreen == "PlayPanel"; ++seconds) Pass(1);
}

void Monkey::CastSkill() {
    // One of the three single skills is tried only when no combination could be tapped.
    if (!mHand.TapIfThere("Skill_Combination"))
        mHand.TapIfThere(engine::Format("SkillV2_{0}", mDice.Between(1, 3)));
}

// Neither the level nor the room of an errand is looked at here. Steps that this account does not
// find are passed over.
void Monkey::RunErrand() { Run(mDice.OneIn(2) ? mDice.Pick(Haunts) : mDice.Pick(Errands)); }

void Monkey::Run(const Errand& errand) {
    GoHome();
    engine::LogInfo(errand.way);
    std::string way(errand.way);
    // Before the split, since "(party)" and "(team)" each stand for many steps with blanks between
    // them.
    for (const auto& [part, steps] : Parts) way = engine::Replace(way, part, steps);
    for (const std::string_view step : engine::Split(way, ' ')) {
        // Drawn once a step, also when the step has no "#". All "#" of one step get the same
        // digit: "Node_#" becomes one of Node_0 to Node_7.
        const std::string digit = engine::ToText(mDice.Between(0, HighestDigit));
        const std::string plain = engine::Replace(engine::Replace(step, "#", digit), "~", " ");
        const std::vector<std::string_view> words = engine::Split(plain, '=');
        if (!mHand.TapIfThere(words[0])) continue;
        if (words.size() > 1) {
            // Words given by the errand are typed as they stand. A field that opened without any
            // gets random text below.
            Input::FeedText(words[1]);
        } else if (Input::IsTyping()) {
            mHand.Type();
        }
        AwaitRest(Patience);
        Pass(Fade);
    }
}

void Monkey::GoHome() {
    // Gives up after LongestWayHome tries. An errand then starts from wherever the monkey is, and
    // skips what it does not find.
    for (int step = 0; step < LongestWayHome && mScreen != "MainMenuPanel"; ++step) {
        // These two screens are left by going on as a guest, not by going back. As long as that
        // button cannot be tapped, it waits.
        const bool isOutside = mScreen == "DLCPanel" || mScreen == "LoginPanel";
        if (!mHand.TapIfThere(isOutside ? "TypeGuest" : mDice.Pick(WaysOut)))
            isOutside ? Pass(Patience) : PressBack();
        AwaitRest(LongestSpinner);
    }
    Pass(Fade);
}

// The game goes to the background, for a moment or until tomorrow.
void Monkey::LookAway() {
    engine::Frame::Pause(true);
    const float absence = mDice.Pick(Absences);
    mPlayer->clock.Pass(absence);
    // The absence must not count as time spent on the screen or at a spinner. Otherwise 4000
    // seconds away, with a spinner on at the return, would be far beyond LongestSpinner and end
    // the run as stuck.
    mScreenSince += absence;
    mLastRest += absence;
    engine::Frame::Pause(false);
}

// Without a word to the game, as when the battery dies, or in order.
void Monkey::Restart() {
    if (mDice.OneIn(2)) engine::Frame::Quit();
    Launch();
}

Vector2 Monkey::ChooseButton() {
    std::map<std::string, std::vector<SceneObject*>> kinds;
    for (SceneObject* control : ShownControls()) kinds[KindOf(*control)].push_back(control);
    while (!kinds.empty()) {
        const std::string kind =
            mDice.Pick(kinds, [this](const auto& one) { return std::pow(1.0 + mUses[one.first], -2); }).first;
        // Takes the kind out of the map. When none of its controls can be reached, the next round
        // draws among the others, and the loop ends when no kind is left.
        std::vector<SceneObject*> controls = std::move(kinds.extract(kind).mapped());
        mDice.Shuffle(controls);
        for (const SceneObject* control : controls) {
            if (!Sight::IsReachable(*control)) continue;
            // Only a control that is really chosen counts as a use; kinds that were covered keep
            // their weight.
            ++mUses[kind];
            engine::LogInfo(PathOf(*control));
            return Sight::MiddleOf(*control);
        }
    }
    return mHand.Anywhere();
}

void Monkey::Launch() {
    // Saved before the old player goes and set in the new one's clock below, so that a restart
    // does not take the game back to an earlier date.
    const std::optional<int64_t> date = mPlayer ? std::optional(mPlayer->clock.utc) : std::nullopt;
    mPlayer.reset();
    mFrameSeconds = mDice.Pick(FrameLengths);
    mPlayer.emplace("BootScene", [this] {
        Input::FeedScreen(mDice.Pick(Screens), 0);
        PlayVideos();
        engine::SetGameDevice(&mDevice);
    });
    mPlayer->clock.utc = date.value_or(mPlayer->clock.utc);
    FurnishServer();
    // Makes NoteScreen begin a new stay even when the game comes up on the screen on which it
    // ended. The times noted before belong to the clock of the old player, so mLastRest starts
    // afresh as well.
    mScreen.clear();
    mLastRest = mPlayer->clock.seconds;
    NoteScreen();
}

// Everything can be bought and announced there.
void Monkey::FurnishServer() {
    devserver::World& world = mPlayer->Server().GameWorld();
    world.isPlayMoney = true;
    // Runs when the server makes an account. Without a profile the account stays as the server
    // makes it.
    if (mProfile) world.onNewPlayer = [this](devserver::Player& account) { mProfile->ApplyTo(account); };
}

// The game finds its address where it was typed in the last time.
void Monkey::OpenRoom() {
    mRoom.emplace(
        "vorn_room",
        std::vector<std::string>{"-patient", "yes", "-alone", "0", "-parent", engine::ToText(getpid())},
        STDOUT_FILENO);
    // The first line that the room prints is its port. It is stored where the game looks for the
    // last one typed in, so the errand only has to tap Connect.
    CUserCache::SetCustomData("TestMPPORT", mRoom->ReadLine());
    std::ranges::for_each(MatchNotes, AllowErrors);
}

void Monkey::Frame() {
    // Gestures and waits may still be in the middle of a loop when the game quits or the monkey
    // gets stuck. From then on their frames pass without effect.
    if (engine::Frame::HasQuit() || mIsStuck) return;
    mPlayer->Step(mDice.OneIn(FramesBetweenHitches) ? mDice.Between(0.0f, LongestHitch) : mFrameSeconds);
    // The room is a program of its own, for which a game that runs as fast as it can would not wait.
    if (CClientController::Existing()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    // The screen is noted before the check, which would otherwise measure a stay that has just
    // ended.
    NoteScreen();
    NoteRefusal();
    CheckWayOn();
}

void Monkey::Pass(float seconds) {
    const double end = mPlayer->clock.seconds + seconds;
    while (mPlayer->clock.seconds < end && !engine::Frame::HasQuit() && !mIsStuck) Frame();
}

void Monkey::AwaitRest(float seconds) {
    constexpr float Glance = 0.1f;
    for (float waited = 0; waited < seconds; waited += Glance) {
        // Lets time pass before the first look, since what a deed sets going may not show until a
        // later frame. The caller is not told whether rest came or the time ran out.
        Pass(Glance);
        if (IsAtRest()) return;
    }
}

void Monkey::NoteScreen() {
    const std::set<std::string> before = std::exchange(mShown, ShownScreens());
    // Adds 1 only when the name was not shown a frame ago: a popup that stays for 100 frames
    // counts once, and again when it comes back.
    for (const std::string& name : mShown) mSeen.screens[name] += !before.contains(name);

    const std::string screen = Sight::ScreenName();
    if (screen == mScreen) return;
    mScreen = screen;
    mScreenSince = mPlayer->clock.seconds;
    mDeedsOnScreen = 0;
    // About one change of screen in ten is painted, not every frame.
    if (mDice.OneIn(10)) Paint();
}

// The game logs it as an error, but it is the server's word on a wrong code, or on what was asked twice.
void Monkey::NoteRefusal() {
    const ZAccount* account = ZAccount::Existing();
    const auto answer = account ? account->LastFlushActionResponse : nullptr;
    // The same answer is there frame after frame, and is counted only when it is a new object. As
    // mLastAnswer keeps the old one alive, a new answer cannot get its address and be taken for
    // it.
    if (!answer || std::exchange(mLastAnswer, answer) == answer || answer->ErrorMessage.empty()) return;
    ++mSeen.refusals[answer->ErrorMessage];
    AllowErrors(answer->ErrorMessage);
}

// A room that nobody keeps is given up by the real clock, whatever the test's says.
bool Monkey::RestsInRealTime() {
    constexpr int RealSeconds = 30, FramesOfSecond = 50;
    if (mScreen != "TestMPPanel") return false;
    // At most 30 * 50 = 1500 frames of 20 real milliseconds each, and fewer when rest comes
    // sooner.
    for (int frame = 0; frame < RealSeconds * FramesOfSecond && !IsAtRest(); ++frame) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1000 / FramesOfSecond));
        // Steps the player directly. Frame would call CheckWayOn, which would end up here again.
        mPlayer->Step();
    }
    // Rest found here starts the count for the next spinner anew.
    if (IsAtRest()) mLastRest = mPlayer->clock.seconds;
    return IsAtRest();
}

void Monkey::CheckWayOn() {
    const double now = mPlayer->clock.seconds;
    if (IsAtRest()) mLastRest = now;
    // The real wait can take half a minute, so it stands last and is reached only when the spinner
    // has outlasted its limit by the test's clock.
    const bool spins = now - mLastRest > LongestSpinner && !RestsInRealTime();
    // A stay has to be both long and busy. A battle watched for 900 seconds with few deeds is
    // fine, and so are 500 deeds in a few minutes; more than 400 deeds in more than 900 seconds
    // mean that nothing leads away.
    mIsStuck = spins || (now - mScreenSince > LongestStay && mDeedsOnScreen > MostDeedsOnScreen);
    // Once this is set, Frame returns before it gets here, so the failure below is reported once
    // for a monkey.
    if (!mIsStuck) return;
    ADD_FAILURE() << (spins ? "The screen does not come to rest.\n" : "Nothing leads away from here.\n")
                  << Sight::Describe();
    mPlayer->Picture("stuck");
}
