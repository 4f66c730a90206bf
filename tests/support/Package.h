#pragma once

#include <string>
#include <utility>
#include <vector>

// The bytes of a content package: a zip archive of these files, by their resource paths with extensions.
std::string MakePackage(const std::vector<std::pair<std::string, std::string>>& files);
// The hash that lists give for it.
std::string PackageHash(const std::string& package);
