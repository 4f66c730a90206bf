/*
 * Tests how events, callbacks and references behave when the objects they point to go away.
 * Listeners write their calls into one shared string, so a single comparison shows which handlers
 * ran, in what order and with what number.
 */
#include "engine/Callback.h"
#include "engine/Event.h"

namespace {

struct Listener : engine::Object {
    std::string* log;
    char name;

    Listener(std::string* into, char called) : log(into), name(called) {}
    void Hear(int number) { *log += name + std::to_string(number) + " "; }
};

TEST(Event, CallsInOrderAndTakesTheLastEqualHandlerAway) {
    std::string log;
    Listener a(&log, 'a'), b(&log, 'b');
    engine::Event<int> event;
    event.Add(&a, &Listener::Hear);
    event.Add(&b, &Listener::Hear);
    event.Add(&a, &Listener::Hear);
    event.Raise(1);
    // The first removal takes the later of the two handlers of a, the second takes the other, and
    // the third finds none and does nothing.
    event.Remove(&a, &Listener::Hear);
    event.Remove(&a, &Listener::Hear);
    event.Remove(&a, &Listener::Hear);
    event.Raise(2);
    // Set replaces all the handlers, b included, so only a hears the 3.
    event.Set(&a, &Listener::Hear);
    event.Raise(3);
    event.Remove(&a);
    EXPECT_EQ(log, "a1 b1 a1 b2 a3 ");
    EXPECT_FALSE(event.Any());
}

TEST(Event, SurvivesWhatItsHandlersDo) {
    std::string log;
    auto event = std::make_unique<engine::Event<int>>();
    Listener removed(&log, 'r');
    auto dying = std::make_unique<Listener>(&log, 'd');
    event->Add(&removed, [&](int number) {
        // Ends the inner raise here, which would otherwise repeat all this.
        if (number > 1) return;
        event->Remove(&removed, &Listener::Hear);
        // This listener's handler is still to come in the outer raise. No d appears in the log, so
        // a handler whose owner is gone is passed over.
        dying = nullptr;
        event->Add(&removed, &Listener::Hear);
        event->Raise(2);
        // Destroys the event in the middle of its own raise, which must still go on to the
        // handlers that are left.
        event = nullptr;
    });
    event->Add(&removed, &Listener::Hear);
    event->Add(dying.get(), &Listener::Hear);
    event->Raise(1);
    // The inner raise meets the handler that was added; the outer one still meets the handler that was
    // removed.
    EXPECT_EQ(log, "r2 r1 ");
}

TEST(Event, HooksChangeTheirArgument) {
    Listener owner(nullptr, 'o');
    engine::Event<int&> hook;
    hook.Add(&owner, [](int& damage) { damage += 5; });
    hook.Add(&owner, [](int& damage) { damage *= 2; });
    int damage = 10;
    // (10 + 5) * 2 = 30. In the other order it would be 25.
    hook.Raise(damage);
    EXPECT_EQ(damage, 30);
}

struct Popup : engine::Object, std::enable_shared_from_this<Popup> {
    // Refers to a counter outside, which can still be read when the popup is gone.
    int& answers;
    explicit Popup(int& count) : answers(count) {}
    void Answer(bool) { ++answers; }
};

TEST(Callback, KeepsASharedOwnerUntilItHasRunOrIsDropped) {
    int answers = 0;
    for (const bool runs : {true, false}) {
        auto popup = std::make_shared<Popup>(answers);
        const std::weak_ptr<Popup> watch = popup;
        engine::Callback<bool> callback(popup.get(), &Popup::Answer);
        const engine::Callback<bool> weak = callback.Weak();
        EXPECT_EQ(callback, weak);
        // From here on only the callback keeps the popup alive. The weak copy is equal to it but
        // holds nothing.
        popup = nullptr;
        EXPECT_TRUE(weak);
        if (runs) {
            callback(true);
        } else {
            callback = nullptr;
        }
        EXPECT_TRUE(watch.expired());
        // With the popup gone this call does nothing. The count is 1 from the first round and
        // stays so in the second, where the callback is dropped without running.
        weak(true);
        EXPECT_EQ(answers, 1);
    }
}

TEST(Ref, ReadsNoneOnceItsObjectIsGone) {
    std::string log;
    auto listener = std::make_unique<Listener>(&log, 'l');
    const engine::Ref<Listener> ref(listener.get());
    // A reference to the base type made from another one follows the same object and also reads
    // none once it is gone.
    const engine::Ref<engine::Object> base = ref;
    EXPECT_EQ(ref, listener.get());
    EXPECT_EQ(base, ref);
    listener = nullptr;
    EXPECT_FALSE(ref);
    EXPECT_FALSE(base);
}

}  // namespace
