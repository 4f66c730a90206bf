#pragma once

// The behaviour of a team's input, which so far has none of its own.
class CGameFSM {};
