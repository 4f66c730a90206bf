#pragma once

#include <string>
#include <string_view>

class ZChatInfo;

// A line that no player has written: somebody has come or gone, won or lost, or has summoned a hero. The keys
// of its texts begin with `key`, "_c_txt" or "_c_txtHUD". Empty for what players say.
std::string ChatNews(const ZChatInfo& info, std::string_view key);
