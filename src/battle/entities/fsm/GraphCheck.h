#pragma once

#include <filesystem>
#include <string>
#include <vector>

// What is wrong with a graph's conditions and ids: a line each that names the graph and the transition. A
// condition is compiled anew and compared with the byte code that the graph stores.
std::vector<std::string> CheckGraph(const std::string& name, const std::string& text);

// The same for every state machine in a folder "Configs/FSM" below `content`.
std::vector<std::string> CheckGraphs(const std::filesystem::path& content);
