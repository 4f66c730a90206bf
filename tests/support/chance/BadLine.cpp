#include "support/chance/BadLine.h"

#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Text.h"

namespace {

constexpr float Never = std::numeric_limits<float>::max();

struct Mishap {
    const char* name;
    bool reachesServer;
    float earliest, latest;  // the second in which the transfer ends
};

constexpr Mishap Mishaps[] = {
    {"a slow answer", true, 0.2f, 3},         {"a slow answer", true, 0.2f, 3},
    {"a late answer", true, 3, 25},           {"a lost answer", true, Never, Never},
    {"a lost question", false, Never, Never}, {"no connection", false, 0, 0},
};

// Ends after its second, with the answer that the server gave before, or without one. So never in the frame
// in which it began, whoever wins the race: a seed has to repeat its run.
class DelayedRequest : public engine::HttpRequest {
public:
    DelayedRequest(std::shared_ptr<HttpRequest> real, float seconds)
        : mReal(std::move(real)), mEnd(engine::SecondsSinceStart() + seconds) {}

    bool Done() const override { return engine::SecondsSinceStart() > mEnd && (!mReal || mReal->Done()); }
    float Progress() const override { return Done() ? 1 : 0; }
    const std::string& Error() const override { return mReal ? mReal->Error() : mError; }
    int Status() const override { return mReal ? mReal->Status() : 0; }
    const std::string& Body() const override { return mReal ? mReal->Body() : mBody; }
    const std::map<std::string, std::string>& Headers() const override {
        return mReal ? mReal->Headers() : mHeaders;
    }

private:
    const std::shared_ptr<HttpRequest> mReal;
    const double mEnd;
    const std::string mError = "no connection", mBody;
    const std::map<std::string, std::string> mHeaders;
};

}  // namespace

BadLine::BadLine(uint32_t seed, int rarity) : mDice(seed), mRarity(rarity) { engine::SetHttpLine(this); }

BadLine::~BadLine() { engine::SetHttpLine(nullptr); }

std::shared_ptr<engine::HttpRequest> BadLine::Start(engine::HttpQuery query) {
    // Whatever address was typed in, nothing leaves this machine.
    if (!query.url.starts_with("http://127.0.0.1:")) return std::make_shared<DelayedRequest>(nullptr, 0);
    if (!mDice.OneIn(mRarity)) return std::make_shared<DelayedRequest>(HttpLine::Start(std::move(query)), 0);

    const Mishap& mishap = mDice.Pick(::Mishaps);
    ++mMishaps;
    engine::LogInfo(engine::Format("The line: {0} at {1}", mishap.name, query.url));
    return std::make_shared<DelayedRequest>(
        mishap.reachesServer ? HttpLine::Start(std::move(query)) : nullptr,
        mDice.Between(mishap.earliest, mishap.latest));
}
