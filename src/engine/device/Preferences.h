#pragma once

#include <string>
#include <string_view>

// Small values that the device remembers. They are safe on disk when the frame ends in which they were set.
namespace engine::Preferences {

int GetInt(std::string_view key, int otherwise = 0);
float GetFloat(std::string_view key, float otherwise = 0);
std::string GetText(std::string_view key, std::string_view otherwise = "");
void SetInt(std::string_view key, int value);
void SetFloat(std::string_view key, float value);
void SetText(std::string_view key, std::string_view value);
bool Has(std::string_view key);
void Delete(std::string_view key);
void DeleteAll();
// Writes at once what the frame's end would write.
void Save();

}  // namespace engine::Preferences

// The same for secrets: encrypted at rest with a key of this device, in files that only its user can read.
namespace engine::Secrets {

std::string Get(std::string_view key, std::string_view otherwise = "");
void Set(std::string_view key, std::string_view value);
void Delete(std::string_view key);
// Writes at once. Whether all of them are on disk.
bool Save();

}  // namespace engine::Secrets
