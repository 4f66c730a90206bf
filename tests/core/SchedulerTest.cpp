/*
 * Checks three ways of measuring time: CJobScheduler by fixed battle steps, ZSystemScheduler by a
 * clock that the test moves by hand, and ZTimer by the seconds passed to Update. Callbacks write
 * into a log string, and the tests compare that text, so both the moment and the order of the
 * calls are fixed. Jobs may add, remove or destroy things while the scheduler is running them, and
 * several expectations depend on that.
 */
#include "core/CJobScheduler.h"
#include "core/ZSystemScheduler.h"
#include "core/ZTimer.h"
#include "support/GameTime.h"

namespace {

// Battle steps of 25 ms, and what was called in them: "3a" is a in the third step.
class SchedulerTest : public testing::Test, public engine::Object {
protected:
    void TearDown() override { ZCore::ZSystemScheduler::ClearAll(); }

    CJobScheduler::Item Add(int total, int delay, std::string name, std::function<void()> action = nullptr,
                            bool loops = false) {
        // Args is read while the job runs and then holds the name given at registration. The
        // lambda keeps its own copies of name and action, because it outlives this call.
        const auto call = [this, name, action] {
            log += std::to_string(step) + CJobScheduler::Args + " ";
            if (action) action();
        };
        return CJobScheduler::Instance()->RegisterCallback(total, delay, {this, call}, loops, name);
    }
    std::string Run(int steps) {
        for (int i = 0; i < steps; ++i) {
            ++step;
            CJobScheduler::Instance()->FixedUpdate(0.025f);
        }
        // Emptying the log here makes each Run return only what its own steps wrote, while `step`
        // goes on counting.
        return std::exchange(log, "");
    }

    std::string log;
    int step = 0;
};

TEST_F(SchedulerTest, RunsJobsInBattleTime) {
    Add(100, 100, "once");
    CJobScheduler::Instance()->RegisterCallback(0, {this, [this] { log += std::to_string(step) + "soon "; }});
    // Its delay of 100 ms lies beyond its total of 25 ms, so the job is over before its call is
    // due.
    Add(25, 100, "never");
    const auto loop = Add(100, 50, "loop", nullptr, true);
    loop->OnCompleteCircle.Add(this, [this] { log += std::to_string(step) + "end "; });
    loop->OnBeginNewCircle.Add(this, [this] { log += std::to_string(step) + "begin "; });
    // The loop is called 50 ms into its cycle, in step 2. The 100 ms are full in step 4, but end
    // and begin are reported in step 5, from which the next call is again two steps away, in step
    // 7.
    EXPECT_EQ(Run(7), "1soon 2loop 4once 5end 5begin 7loop ");
    loop->m_nCircleOffset = 50;
    // The offset puts a pause of 50 ms between the cycles: the end comes in step 10, the beginning
    // two steps later in 12, and the call in 14.
    EXPECT_EQ(Run(9), "10end 12begin 14loop ");
}

TEST_F(SchedulerTest, KeepsItsOrderWhenCallbacksAddAndRemoveJobs) {
    CJobScheduler::Item self, earlier, later;
    earlier = Add(200, 200, "earlier");
    // `self` is captured by reference, because the item exists only once Add has returned, and the
    // callback needs it later.
    self = Add(25, 25, "self", [&] {
        CJobScheduler::Instance()->UnRegisterCallback(self);
        Add(25, 25, "added");
    });
    Add(25, 25, "skipped");  // moves into the place of `self`, and misses this step
    Add(25, 25, "remover", [&] { CJobScheduler::Instance()->UnRegisterCallback(later); });
    later = Add(25, 25, "later");
    Add(25, 25, "last");
    // `later` is removed before its turn and `last` is still reached. `added` joins at the end of
    // the list during the step, so it is already called in that same step.
    EXPECT_EQ(Run(1), "1self 1remover 1last 1added ");
    EXPECT_EQ(Run(1), "2skipped ");
    EXPECT_TRUE(CJobScheduler::Instance()->UnRegisterCallback(earlier));
    EXPECT_FALSE(CJobScheduler::Instance()->UnRegisterCallback(earlier));
    // `earlier` would have been due after 200 ms, in step 8, so twenty silent steps prove that it
    // is gone.
    EXPECT_EQ(Run(20), "");
}

TEST_F(SchedulerTest, SurvivesTheEndOfItsBattle) {
    Add(25, 25, "end", [] { CJobScheduler::DestroyInstance(); });
    Add(25, 25, "gone");
    // The first job destroys the scheduler in the middle of its update, so `gone` is not called.
    // The second step asks for the instance anew.
    EXPECT_EQ(Run(2), "1end ");
}

TEST_F(SchedulerTest, GivesJobsNewTimes) {
    const auto loop = Add(100, 50, "loop", nullptr, true);
    EXPECT_EQ(Run(1), "");
    CJobScheduler::Instance()->UpdateCallback(loop, 200, 100);  // a quarter of the cycle has passed, still
    // A quarter of the new 200 ms is 50 ms, so two more steps reach the new delay of 100 ms.
    EXPECT_EQ(Run(2), "3loop ");
    CJobScheduler::Instance()->UpdateCallback(loop, 400, 300);  // it ran in this cycle and does not run again
    EXPECT_EQ(Run(8), "");
    // Half of the cycle had passed, which becomes 200 of 400 ms. The cycle is full in step 11, the
    // next begins in step 12, and 300 ms are another twelve steps, hence 24.
    EXPECT_EQ(Run(14), "24loop ");
}

TEST_F(SchedulerTest, RunsRealTimeJobsAsTheyWereScheduled) {
    using namespace ZCore;
    HandClock clock;
    const auto after = [this](float seconds, const char* name) {
        ZSystemScheduler::SetTimeOut(seconds, {this, [this](const Value& arg) { log += arg.Text() + " "; }},
                                     name);
    };
    after(2, "two");
    after(1, "one");
    after(-1, "never");
    // Moving the clock inside the callback makes the job it has just added due within the same
    // Update.
    ZSystemScheduler::SetTimeOut(0, {this, [&](const Value&) {
                                         after(0, "added");
                                         clock.seconds += 0.5;
                                     }});
    ZSystemScheduler::Update();
    EXPECT_EQ(std::exchange(log, ""), "");  // no time has passed yet
    clock.seconds += 0.1;
    ZSystemScheduler::Update();
    EXPECT_EQ(std::exchange(log, ""), "added ");
    clock.seconds += 3;
    ZSystemScheduler::SetTimeOut(0, {this, [](const Value&) { ZSystemScheduler::ClearAll(); }});
    after(0, "cleared");
    clock.seconds += 1;
    ZSystemScheduler::Update();
    ZSystemScheduler::Update();
    // Both were overdue, and they run in the order in which they were scheduled, not by due time.
    // The job after them clears the list before `cleared` gets its turn.
    EXPECT_EQ(log, "two one ");
}

TEST(ZTimer, DoesNotDrift) {
    // A countdown that is no whole number of steps ends with the step that passes it: 0.11 s is
    // 4.4 steps, so it takes 5.
    for (const auto& [seconds, steps] : {std::pair{0.1f, 4}, {1.0f, 40}, {10.0f, 400}, {0.11f, 5}}) {
        ZCore::ZTimer timer;
        timer.SetCountDown(seconds);
        int taken = 0;
        for (; !timer.IsDone(); ++taken) timer.Update(0.025f);
        EXPECT_EQ(taken, steps) << seconds;
    }
}

TEST(ZTimer, TellsOnceThatItRanOut) {
    ZCore::ZTimer timer;
    EXPECT_TRUE(timer.IsDone());
    EXPECT_TRUE(timer.IsJustDone());
    EXPECT_FALSE(timer.IsJustDone());
    timer.SetCountDown(0);
    EXPECT_TRUE(timer.IsJustDone());
    EXPECT_FALSE(timer.IsJustDone());
    timer.SetCountDown(1);
    timer.Update(0.6f);
    EXPECT_FALSE(timer.IsJustDone());
    EXPECT_FLOAT_EQ(timer.GetPercent(), 0.6f);
    timer.Update(0.6f);
    // IsJustDone uses up its notice when it returns true, so the copies are made before the first
    // question.
    ZCore::ZTimer noticedLate = timer, forgotten = timer;
    EXPECT_TRUE(timer.IsJustDone());
    // A finished timer gives 2 here, not the 1.2 that the elapsed time alone would give.
    EXPECT_EQ(timer.GetPercent(), 2);
    noticedLate.Update(0.6f);
    forgotten.Update(0.6f);
    forgotten.Update(0.6f);
    EXPECT_TRUE(noticedLate.IsJustDone());
    // The notice outlasts one further Update but not two.
    EXPECT_FALSE(forgotten.IsJustDone());
}

}  // namespace
