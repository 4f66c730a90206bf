/*
 * Follows the cup through its states and shows its rounds, its matches and a notice of what comes
 * next. A state is entered once, then updated each frame, with a timer to pace its questions.
 * LeaveState asks for the overview, then for the tour, and _LoadState derives the next state from
 * the answers. Matches take a second path: they are loaded, then the cards of the participants are
 * asked for, and ShowMatches draws the selected round. Cup() is the shared store that the answers
 * fill and the drawing reads, so the cup may vanish between two frames.
 */
#include "ui/screens/arena/CArenaV1TournamentPanel.h"

#include "core/CGameUtility.Text.h"
#include "core/Milliseconds.h"
#include "core/ZSystem.h"
#include "data/CLanguageManager.h"
#include "engine/Clock.h"
#include "engine/Numbers.h"
#include "engine/Random.h"
#include "engine/widgets/Tab.h"
#include "features/ZTournamentManager.h"
#include "features/cards/ZVCardManager.h"
#include "model/account/ZUserVCard.h"
#include "model/profile/ZUserProfile.h"
#include "session/OnlineActionTypes.h"
#include "session/ZServerManager.h"
#include "session/ZTimeManager.h"
#include "session/connection/ZResponse.h"
#include "ui/framework/Screens.h"
#include "ui/framework/buttons/CUxButton.h"
#include "ui/framework/cells/CUxButtonUser.h"
#include "ui/framework/lists/CUxScrollView.h"
#include "ui/screens/arena/CArenaV1Panel.h"
#include "ui/screens/arena/TournamentPopups.h"

#include <boost/json.hpp>

#include <numeric>

using CLanguageManager::LoadKey;
using VORN::ETournamentState;

namespace {

constexpr float CountDownStep = 0.5f, UntilOverviewAgain = 20;

ZTournament& Cup() { return *ZTournament::Instance(); }

// Whole seconds, from the first up to one below the second.
float Between(int least, int below) { return static_cast<float>(engine::Random(least, below)); }

int64_t MillisecondsLeft(const ZTournament::Tour& tour) {
    // Measured against the server's time. Zero or less means that the moment has come.
    return ZCore::ZSystem::ConvertDateLocalTimeToUnixTime(tour.NextStateTime) -
           ZTimeManager::GetServerTimeNow();
}

// As the log-in names it.
std::string ServerNameOf(const ZTournament::Tour::Participant& participant) {
    // A server that is not in the list goes by the plain name the participant carries.
    const auto* server = ZServerManager::Instance()->GetLogicGameServerByLogicName(participant.Server);
    return engine::Plain(server ? server->DisplayName : participant.Server);
}

// How often a tour's players are halved until a pair is left.
int RoundsOf(const ZTournament::Tour& tour) {
    // 8 players give 3 rounds: one to begin with, one more for 8 and one more for 4, and at 2 the
    // loop stops. Fewer than 2 players, or a tour without a config, give none.
    int players = tour.Config ? tour.Config->NumberParticipant : 0;
    int rounds = players < 2 ? 0 : 1;
    for (; players > 3; players /= 2) ++rounds;
    return rounds;
}

}  // namespace

CArenaV1TournamentPanel::CArenaV1TournamentPanel(engine::SceneObject* root, CArenaV1Panel& arena)
    : UxPart(root),
      mArena(arena),
      mBoardRound(Need<CUxScrollView>("Rounds")),
      mBoardMatch(Need<CUxScrollView>("Matchs")) {
    mTeam = OnTap("Team", [this] { mArena.SetTab(CArenaV1Panel::EPanel::Team); });
}

void CArenaV1TournamentPanel::OnVisible() {
    // The rows went back when the panel was left. Meanwhile the cup has gone on, or there is another one.
    _LoadRounds(mSelectedRound);
    // What is already known is drawn first, so that the page is not blank until the answer to
    // LeaveState arrives.
    ShowMatches();
    LeaveState();
}

void CArenaV1TournamentPanel::_LoadState() {
    const auto state = [] {
        // Both are needed, the overview's list and the loaded tour. Either of them missing counts
        // as no cup.
        if (Cup().General.ListTourInfo.empty() || !Cup().MainTour) return EState::HaveNoTournament;
        switch (Cup().MainTour->State) {
            case ETournamentState::INIT: return EState::WaitToStartTournament;
            case ETournamentState::PREPARE: return EState::WaitToStartRound;
            case ETournamentState::BATTLE: return EState::RoundIsHappening;
            // The prizes come by mail, so there is nothing more to wait for.
            case ETournamentState::END:
            case ETournamentState::REWARD: return EState::TournamentEnded;
        }
        return EState::HaveNoTournament;
    }();
    // The same state is entered again only after LeaveState. Otherwise an answer that changes
    // nothing leaves the timer and the step alone.
    if (state != mState || mStep == EStep::Exit) mStep = EStep::Enter;
    mState = state;
}

// The check for a vanished cup has to stay first: the countdown and the round's polling read
// MainTour without a test of their own. It relies on the states with a cup coming after
// HaveNoTournament in EState.
void CArenaV1TournamentPanel::OnUpdateUx(float seconds) {
    // The overview has told of another cup.
    if (!Cup().MainTour && mState > EState::HaveNoTournament) _LoadState();
    if (mStep == EStep::Enter) Enter();
    // No else here: Enter mostly moves on to Update, which then runs in the same frame. In the
    // steps Exit and WaitToUpdate neither runs, and the page waits for an answer.
    if (mStep == EStep::Update) Update(seconds);
    const bool teamsCount = mState == EState::WaitToStartTournament || mState == EState::WaitToStartRound;
    // The wish is tested last, so it is not used up before the cup reaches a state in which teams
    // can be changed.
    if (teamsCount && std::exchange(mIsAutoClickTeam, false)) mArena.SetTab(CArenaV1Panel::EPanel::Team);
}

void CArenaV1TournamentPanel::Enter() {
    const bool waitsForAnswer = mState == EState::HaveNoTournament || mState == EState::TournamentEnded;
    // These two states hold back their notice and polling until their first answer. Retry ends the
    // wait without a cup, _OnQuerryUsers the one after its end.
    mStep = waitsForAnswer ? EStep::WaitToUpdate : EStep::Update;
    // A cup that has not begun may still be at round 0, and its first round is shown then. 0
    // stands for no cup.
    mProcessedRound = Cup().MainTour ? std::max(Cup().MainTour->Round, 1) : 0;
    mCountFrame = 0;
    mTimer.SetCountDown(CountDownStep);
    // Entering a state moves the selection back to the current round, even if the player was
    // looking at another one.
    _LoadRounds(mProcessedRound);
    // The cases that return skip the loading of matches below. Without a cup there is no tour to
    // ask for, and before its start the pairs are made from the participants, so just their cards
    // are needed.
    switch (mState) {
        case EState::HaveNoTournament:
            SetNotice("");
            ShowMatches();
            mTimer.SetCountDown(Between(4, 6));
            return _OnTournamentLoadGeneralInfo();
        case EState::WaitToStartTournament: UpdateCountDown(); return _OnQuerryUsers();
        case EState::RoundIsHappening: mTimer.SetCountDown(Between(5, 8)); break;
        case EState::TournamentEnded: mTimer.SetCountDown(Between(2, 3)); break;
        default: break;
    }
    _OnTournamentLoadMatches(mProcessedRound);
}

// Called each frame. The notice and the team button are set each time, while questions and
// countdown wait until the timer is due.
void CArenaV1TournamentPanel::Update(float seconds) {
    mTimer.Update(seconds);
    const bool isDue = mTimer.IsDone();
    switch (mState) {
        case EState::HaveNoTournament:
        case EState::TournamentEnded:
            SetNotice(
                LoadKey(mState == EState::TournamentEnded ? "_a1_txtTourIsOver" : "_a1_txtTourUnavailable"));
            _LoadSetupTeamStatus(false, false);
            if (isDue) PollOverview();
            return;
        case EState::WaitToStartTournament:
        case EState::WaitToStartRound:
            _LoadSetupTeamStatus(true, false);
            if (isDue) UpdateCountDown();
            return;
        case EState::RoundIsHappening: {
            constexpr int FramesADot = 20;
            // Counted in frames, not seconds: no dot up to frame 19, one from 20, two from 40,
            // three from 60, and none again at 80.
            const size_t dots = static_cast<size_t>(++mCountFrame / FramesADot % 4);
            SetNotice(LoadKey("_a1_txtRoundIsTakingPlace", mProcessedRound) + std::string(dots, '.'));
            _LoadSetupTeamStatus(true, true);
            if (isDue) PollRound();
            return;
        }
        // A question has failed.
        case EState::None:
            // _OnRefused has set the timer, and when it runs out the whole chain of questions
            // begins anew.
            if (isDue) LeaveState();
            return;
    }
}

void CArenaV1TournamentPanel::UpdateCountDown() {
    const int64_t left = MillisecondsLeft(*Cup().MainTour);
    // When the cup's start has come, the page goes over to waiting for the round without asking.
    // Entering that state loads the matches. If NextStateTime is still the old one at the next
    // step of the countdown, the line below asks the server.
    if (left <= 0 && mState == EState::WaitToStartTournament) {
        mState = EState::WaitToStartRound;
        mStep = EStep::Enter;
        return;
    }
    // The server decides what follows. Until it answers the step is Exit, so this is not asked
    // again each frame.
    if (left <= 0) return LeaveState();
    mTimer.SetCountDown(CountDownStep);
    const std::string clock =
        CGameUtility::ConvertTime(engine::Saturate<int>(left / Milliseconds::Second), false);
    if (mState == EState::WaitToStartRound) {
        SetNotice(LoadKey("_a1_txtRoundWillStartIn", mProcessedRound, clock));
    } else if (left < Milliseconds::Day) {
        // Less than a day ahead the notice counts down, from a full day on it names the date.
        SetNotice(LoadKey("_a1_txtTourWillStartIn", clock));
    } else {
        const engine::Date start = engine::ToDate(Cup().MainTour->NextStateTime);
        const std::string date =
            engine::Format("{0:D2}:{1:D2} {2}/{3}", start.hour, start.minute, start.day, start.month);
        SetNotice(LoadKey("_a1_txtTourWillStartAt", date));
    }
}

// Only when something has told of a change, or a cup that is announced could not be loaded.
void CArenaV1TournamentPanel::PollOverview() {
    const bool isNews = ZTournamentManager::IsNeedUpdateTournamentGeneral() ||
                        (Cup().General.MainTourInfo && !Cup().MainTour);
    // After news the next look is due in 20 seconds, else in 4 or 5. The timer is set before the
    // question, because an answer without a cup sets it anew through Retry.
    mTimer.SetCountDown(isNews ? UntilOverviewAgain : Between(4, 6));
    if (isNews) _OnTournamentLoadGeneralInfo();
}

void CArenaV1TournamentPanel::PollRound() {
    mTimer.SetCountDown(Between(4, 6));
    // While the round is being fought its matches are loaded again. Once it has ended, the
    // overview has to tell what comes next.
    const bool isFought =
        Cup().MainTour->State == ETournamentState::BATTLE && !Cup().CheckRoundEnd(mProcessedRound);
    isFought ? _OnTournamentLoadMatches(mProcessedRound) : LeaveState();
}

void CArenaV1TournamentPanel::LeaveState() {
    // Exit does two things: it stops Enter and Update while the answer is awaited, and it makes
    // _LoadState enter the state again even if it is the same.
    mStep = EStep::Exit;
    _OnTournamentLoadGeneralInfo();
}

void CArenaV1TournamentPanel::Retry() {
    // Sets the step alone and leaves the state, so that Update goes on and polls in 4 or 5
    // seconds.
    mStep = EStep::Update;
    mTimer.SetCountDown(Between(4, 6));
}

// What is known of the cup may be long out of date: it may even be forgotten.
void CArenaV1TournamentPanel::_OnRefused() {
    // In the state None, Update waits for the timer and then calls LeaveState, so a refusal leads
    // to another try.
    mState = EState::None;
    Retry();
}

void CArenaV1TournamentPanel::_OnTournamentLoadGeneralInfo() {
    SendQuietly(EOnlineAction::TournamentgGeneralInfo, {},
                &CArenaV1TournamentPanel::_OnTournamentLoadGeneralInfoComplete,
                &CArenaV1TournamentPanel::_OnRefused);
}

void CArenaV1TournamentPanel::_OnTournamentLoadGeneralInfoComplete(const Answer& answer) {
    if (const engine::Json* document = answer.ProfileDocument()) {
        Cup().LoadJSONGeneral(*document);
        ZTournamentManager::JustUpdatedTournamentGeneral();
    }
    // An announced cup needs its details before the state can be told, so _LoadState runs at the
    // end of that second question.
    if (Cup().General.MainTourInfo) return _OnTournamentLoadTourInfo(Cup().General.MainTourInfo->ID);
    // Retry must come before _LoadState, which may set the step to Enter. The other way round
    // Retry would overwrite it. It also clears Exit, so a page that stays without a cup is not
    // entered again, where it would ask again at once.
    Retry();
    _LoadState();
}

void CArenaV1TournamentPanel::_OnTournamentLoadTourInfo(const std::string& tourID) {
    // The sign stays until ShowMatches hides it.
    Need("Notice/Refresh").Show();
    SendQuietly(EOnlineAction::TournamentgDetailedInfo, {{"tour_id", tourID}},
                &CArenaV1TournamentPanel::_OnTournamentLoadTourInfoComplete,
                &CArenaV1TournamentPanel::_OnRefused);
}

void CArenaV1TournamentPanel::_OnTournamentLoadTourInfoComplete(const Answer& answer) {
    if (const engine::Json* document = answer.ProfileDocument()) Cup().LoadJSONMainTour(*document);
    _LoadState();
}

void CArenaV1TournamentPanel::_OnTournamentLoadMatches(int round) {
    Need("Notice/Refresh").Show();
    // A refusal goes on to the cards as well, so what is already known can be drawn and the wait
    // of an ended cup is over.
    SendQuietly(EOnlineAction::TournamentGeneralMatches,
                {{"tour_id", Cup().MainTour->ID}, {"round", std::max(round, 1)}},
                &CArenaV1TournamentPanel::_OnTournamentLoadMatchesComplete,
                &CArenaV1TournamentPanel::_OnQuerryUsers);
}

void CArenaV1TournamentPanel::_OnTournamentLoadMatchesComplete(const Answer& answer) {
    if (const engine::Json* document = answer.ProfileDocument()) Cup().LoadJSONMainTourMatches(*document);
    _OnQuerryUsers();
}

void CArenaV1TournamentPanel::_OnQuerryUsers() {
    if (mStep == EStep::WaitToUpdate) mStep = EStep::Update;
    // The cup may have been forgotten while the matches were on their way.
    if (!Cup().MainTour) return;
    ZServerManager::Find<ZVCardManager>()->QueryUserVCards(
        Cup().MainTour->GetParticipantIDs(),
        AwaitQuietly<const ZVCardManager::Found<ZUserVCard>&>(&CArenaV1TournamentPanel::ShowMatches));
}

void CArenaV1TournamentPanel::SetNotice(std::string notice) {
    // Update calls this each frame, and the same text is not set twice. The visibility below is
    // therefore worked out when the text changes, not when mState does.
    if (notice == mNotice) return;
    mNotice = std::move(notice);
    SetText("Notice/Text", mNotice);
    // Between two cups the parchment on the door says it.
    Need("Notice").Show(!mNotice.empty() && mState != EState::HaveNoTournament);
}

// Only for the player's own cup.
void CArenaV1TournamentPanel::_LoadSetupTeamStatus(bool isShown, bool isGray) const {
    // The button is left out for a cup that the player merely watches. In his own it stays visible
    // during a round, but can't be used.
    const bool isMine = Cup().MainTour && Cup().MainTour->ID == Cup().General.MyTourID;
    mTeam.Show(isShown && isMine);
    mTeam->SetUsable(!isGray);
}

void CArenaV1TournamentPanel::_LoadRounds(int round) {
    mSelectedRound = round;
    // Without a cup, or with round 0, the list is empty. Otherwise the rounds are numbered from 1,
    // so 8 players give 1, 2 and 3.
    std::vector<int> rounds(static_cast<size_t>(Cup().MainTour && round > 0 ? RoundsOf(*Cup().MainTour) : 0));
    std::iota(rounds.begin(), rounds.end(), 1);
    // Without a cup the door is bare.
    for (const char* list : {"Rounds", "Matchs"}) Need(list).Show(!rounds.empty());
    mBoardRound->Fill<engine::SceneObject>(
        this, std::move(rounds), [this](engine::SceneObject& row, int number) {
            SetText(row, "Round", engine::Format("{0} {1}", LoadKey("_arenaV1_txtRound"), number));
            engine::Need<engine::Tab>(&row, "")->SetCurrent(number == mSelectedRound);
            const auto button =
                OnTap(engine::Need<CUxButton>(&row, ""), [this, number] { OnClickRound(number); });
            // Rounds that are still to come can be seen but not chosen: at round 2 the buttons 1
            // and 2 are usable and 3 is not.
            button->SetUsable(number == 1 || number <= Cup().MainTour->Round);
        });
}

void CArenaV1TournamentPanel::OnClickRound(int round) {
    // The cup is tested again at the tap, as it may be gone since the row was filled.
    if (!Cup().MainTour || round == mSelectedRound || round > Cup().MainTour->Round) return;
    _LoadRounds(round);
    const ZTournament::Matches* known = Cup().GetMatchesByRound(round);
    // A round that has ended changes no more, and the current one was loaded on entry and is
    // polled while it is fought. Any other round, or one without known matches, is loaded first.
    const bool isFresh = known && !known->empty() && (Cup().CheckRoundEnd(round) || round == mProcessedRound);
    isFresh ? ShowMatches() : _OnTournamentLoadMatches(round);
}

// Before the first round there are only the pairs, and until their names are asked for not even these.
void CArenaV1TournamentPanel::ShowMatches() {
    Need("Notice/Refresh").Hide();
    // The selected round is drawn, whichever round the answer was for.
    const ZTournament::Matches* known = Cup().GetMatchesByRound(mSelectedRound);
    // A copy, so that clearing it or moving it into the board leaves the stored matches alone.
    ZTournament::Matches matches = known ? *known : ZTournament::Matches();
    if (mState == EState::WaitToStartTournament && Cup().MainTour && mSelectedRound > 0) {
        matches.clear();
        const auto& players = Cup().MainTour->ListParticipant;
        // Neighbours in the list meet: five players give first against second, third against
        // fourth, and the fifth against index 0.
        for (size_t first = 0; first < players.size(); first += 2) {
            const auto pair = std::make_shared<ZTournament::Match>();
            pair->IndexA = players[first]->Index;
            pair->IndexB = first + 1 < players.size() ? players[first + 1]->Index : 0;
            matches.push_back(pair);
        }
    }
    // Between two cups nobody's name is awaited, but whether there is one has to be asked first.
    const bool isBetweenCups = !Cup().MainTour && mState != EState::None;
    // With matches neither sign is shown, and without any exactly one of the two.
    Need("Waiting").Show(matches.empty() && !isBetweenCups);
    Need("Washed").Show(matches.empty() && isBetweenCups);
    mBoardMatch->Fill<engine::SceneObject>(
        this, std::move(matches),
        [this](engine::SceneObject& row, const std::shared_ptr<ZTournament::Match>& match) {
            ShowMatch(row, match);
        });
}

void CArenaV1TournamentPanel::ShowMatch(engine::SceneObject& row,
                                        const std::shared_ptr<ZTournament::Match>& match) {
    const bool isOver = match->State == ETournamentState::END;
    const Tour& tour = *Cup().MainTour;
    // A side is struck out when the match is over and its score is the lower one. At 2 to 1 that
    // is side 2, and at equal scores neither.
    ShowSide(row, 1, tour.GetParticipant(match->IndexA).get(), isOver && match->ScoreA < match->ScoreB);
    ShowSide(row, 2, tour.GetParticipant(match->IndexB).get(), isOver && match->ScoreB < match->ScoreA);
    // The tap holds the match by its shared pointer, so it stays alive for the popup even after
    // the list has been replaced.
    const auto detail = OnTap(engine::Need<CUxButton>(&row, "Detail"), [match] {
        const auto popup = ShowPopup<CTournamentMatchHistoryPopup>("TournamentMatchHistoryPopup");
        if (popup) popup->SetData(match);
    });
    detail->SetUsable(isOver);
}

void CArenaV1TournamentPanel::ShowSide(engine::SceneObject& row, int side,
                                       const Tour::Participant* participant, bool isOut) const {
    const auto card =
        participant ? ZServerManager::Find<ZVCardManager>()->GetExistedUserVCard(participant->GetFullID())
                    : nullptr;
    // Without a card, be it for want of a participant or because it has not arrived, name and
    // server stay blank. Where there is a card there is a participant too, which is why the
    // server's name can be read below.
    std::string name = card ? engine::Plain(card->Name) : "";
    // The player finds himself by the colour. The tag is added after Plain, which therefore never
    // sees it.
    if (card && card->_ID == Me().ID()) name = "<color=#5AE0E8>" + name + "</color>";
    engine::SceneObject* place = engine::Need(&row, "Name_" + engine::ToText(side));
    SetText(*place, "Text", name);
    SetText(*place, "Server", card ? "(" + ServerNameOf(*participant) + ")" : "");
    engine::Need(place, "Eliminate").Show(isOut);

    const auto portrait = CUxButtonUser::FindOrTake(engine::Need(&row, "Avatar_" + engine::ToText(side)));
    portrait.Show(card != nullptr);
    // The portrait is already hidden here, and there is nothing to fill it with.
    if (!card) return;
    portrait->Init();
    portrait->SetData(card);
    portrait->SetEnable(false);
    portrait->Refresh();
}
