#pragma once

#include <string>

class CBuffBase;

// What is wrong with a buff as the content writes it, for one that has read its keys. Empty when all is well.
std::string FaultOf(const CBuffBase& buff);
