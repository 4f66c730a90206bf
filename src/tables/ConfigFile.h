#pragma once

#include "engine/Json.h"

// The files below "Configs/", from a content package or the game's own. They are JSON with comments.
namespace ConfigFile {

// None for a text that is no JSON, and then why.
engine::SharedJson Parse(std::string_view text, std::string* why = nullptr);
// None, and no line in the log, when the file is missing or no JSON.
engine::SharedJson Read(std::string_view path);
// The IDs that an index lists; none without one.
std::vector<std::string> ReadIndex(std::string_view path);
// The text of a file that the store cannot do without. A missing one is an error of that `loader`.
std::optional<std::string> NeedText(std::string_view path, std::string_view loader);
// An error for whoever wrote the file: it cannot be read, or not to its end.
void ReportFault(std::string_view path, std::string_view fault);
// Reads a part of a file. Its faults begin with its name: "piece 2: ...".
template <class Read>
void ReadPart(std::string_view name, Read read) {
    try {
        read();
    } catch (const engine::ParseError& error) {
        throw engine::ParseError{engine::Format("{0}: {1}", name, error.text)};
    }
}

}  // namespace ConfigFile
