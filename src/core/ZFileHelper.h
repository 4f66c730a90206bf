#pragma once

#include <optional>
#include <string>
#include <string_view>

// Whole files. Plain texts live in the persistent folder and are known by name; the others by their full
// path. Every write replaces the file at once or leaves the old one, and tells whether it did. Any thread may
// call.
namespace ZCore::ZFileHelper {

// Puts the persistent folder before the name.
void TranslateFilePath(std::string& fileName);
bool WriteStringToFile(std::string fileName, std::string_view data);
// An empty text and false when there is no such file.
bool ReadFileToString(std::string fileName, std::string& output);

bool WriteCompressTextToFile(const std::string& path, std::string_view content);
// None when it is missing, damaged or unreasonably large.
std::optional<std::string> ReadCompressTextFromFile(const std::string& path);

std::optional<std::string> ReadFileAsBase64(const std::string& path);
bool WriteFileFromBase64(const std::string& path, std::string_view base64Data);

// They change nothing.
inline std::string EncodeData(std::string content) { return content; }
inline std::string DecodeData(std::string content) { return content; }

}  // namespace ZCore::ZFileHelper
