#pragma once

// An error in the log fails the test that caused it, unless the test has said that it expects it.

// The running test will log an error that holds these words, once or often. It fails when none comes.
void ExpectError(std::string_view words);
// For tests that feed the game with nonsense: errors that hold these words may come, or not.
void AllowErrors(std::string_view words = "");

namespace TestLog {

// Takes over the game's log, with nothing logged and nothing expected.
void Begin();
// Fails the running test for the errors that it did not expect, and for those that it expected in vain.
void Judge();
// All that it has logged, a line each.
std::string Text();
std::vector<std::string> Errors();

}  // namespace TestLog
