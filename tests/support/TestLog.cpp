/*
 * Collects what is logged during a test and afterwards judges the errors in it. Begin empties the
 * record and makes Keep the sink, so errors must be announced after it and before Judge. Judge
 * fails the test for an error that nobody allowed, and for an expected one that did not come.
 */
#include "support/TestLog.h"

#include "engine/Log.h"

#include <mutex>

namespace {

struct Record {
    std::string text;
    std::vector<std::string> errors;
    std::vector<std::string> expected;
    std::vector<std::string> allowed;
};

// Servers log from threads of their own, and a crash is told while the log may be in use.
std::recursive_mutex mutex;
Record record;

void Keep(engine::LogLevel level, std::string_view text) {
    const std::lock_guard lock(mutex);
    record.text.append(text) += '\n';
    // Errors are kept a second time on their own, besides their line in the whole text.
    if (level == engine::LogLevel::Error) record.errors.emplace_back(text);
}

bool Holds(const std::string& error, const std::string& words) {
    return error.find(words) != std::string::npos;
}

}  // namespace

void ExpectError(std::string_view words) {
    // An expected error is allowed as well, or Judge would report it when it comes.
    AllowErrors(words);
    record.expected.emplace_back(words);
}

void AllowErrors(std::string_view words) { record.allowed.emplace_back(words); }

namespace TestLog {

void Begin() {
    const std::lock_guard lock(mutex);
    record = Record();
    engine::SetLogSink(Keep);
}

void Judge() {
    // Works on a copy, so the list stays the same while other threads go on logging.
    const std::vector<std::string> errors = Errors();
    // The set reports an error that came many times only once.
    for (const std::string& error : std::set(errors.begin(), errors.end())) {
        if (std::ranges::none_of(record.allowed, [&](const auto& words) { return Holds(error, words); })) {
            ADD_FAILURE() << "An error in the log (see ExpectError): " << error;
        }
    }
    for (const std::string& words : record.expected) {
        if (std::ranges::none_of(errors, [&](const auto& error) { return Holds(error, words); })) {
            ADD_FAILURE() << "The expected error did not come: " << words;
        }
    }
}

std::string Text() {
    const std::lock_guard lock(mutex);
    return record.text;
}

std::vector<std::string> Errors() {
    const std::lock_guard lock(mutex);
    return record.errors;
}

}  // namespace TestLog
