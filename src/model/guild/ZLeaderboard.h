#pragma once

// The leaderboards as they were last fetched.
class ZLeaderboard {};
