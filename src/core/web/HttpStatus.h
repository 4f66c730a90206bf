#pragma once

// The status of a request that its server has answered as it was asked.
inline constexpr int HttpOk = 200;
// The status of a request that has got no answer, for whatever reason.
inline constexpr int HttpTimeOut = 408;
