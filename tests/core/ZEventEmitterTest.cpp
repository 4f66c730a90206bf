/*
 * Tests how ZEventEmitter calls handlers by event number, at once through Emit or later through
 * EmitDelay and FlushEmitDelay. A Hearer collects the text of each value it gets, so the string
 * shows the order and number of calls.
 */
#include "core/ZEventEmitter.h"

namespace {

using ZCore::ZEventEmitter;

struct Hearer : engine::Object {
    std::string heard;
    void Hear(const Value& value) { heard += value.Text() + " "; }
};

TEST(ZEventEmitter, CallsHandlersByNumber) {
    ZEventEmitter emitter;
    Hearer hearer;
    const ZEventEmitter::Handler hear(&hearer, &Hearer::Hear);
    emitter.Emit(1, 0);
    emitter.Register(5, hear);
    emitter.Register(5, hear);
    emitter.Register(7, hear);
    emitter.Emit(5, 1);
    emitter.UnRegister(5, hear);
    emitter.EmitDelay(5, "a");
    emitter.EmitDelay(7, "b");
    emitter.EmitDelay(5, "c");
    emitter.FlushEmitDelay();
    emitter.FlushEmitDelay();
    // Registered twice, the handler hears 1 twice, and one UnRegister takes away one of the two.
    // Of the delayed values for event 5 only the last, "c", arrives, and the second flush finds
    // nothing left.
    EXPECT_EQ(hearer.heard, "1 1 c b ");
}

TEST(ZEventEmitter, SurvivesWhatItsHandlersDo) {
    auto emitter = std::make_unique<ZEventEmitter>();
    Hearer hearer;
    const ZEventEmitter::Handler hear(&hearer, &Hearer::Hear);
    emitter->Register(1, {&hearer, [&](const Value&) {
                              emitter->UnRegister(1, hear);
                              emitter->Register(1, hear);
                              emitter->EmitDelay(2, "late");
                          }});
    emitter->Register(1, hear);  // taken away before its turn, and added again for the next time
    emitter->Register(2, hear);
    emitter->EmitDelay(1, "first");
    emitter->FlushEmitDelay();
    // The handler added again misses the running event, and "late", delayed during a flush, waits
    // for the next one.
    EXPECT_EQ(std::exchange(hearer.heard, ""), "");
    emitter->FlushEmitDelay();
    EXPECT_EQ(std::exchange(hearer.heard, ""), "late ");
    // Destroying the emitter from a handler ends the event, so the handler behind it is not
    // called.
    emitter->Register(3, {&hearer, [&](const Value&) { emitter = nullptr; }});
    emitter->Register(3, hear);
    emitter->Emit(3, 0);
    EXPECT_EQ(hearer.heard, "");
}

}  // namespace
