#pragma once

#include <array>

namespace engine {
class SceneObject;
struct Color;
}  // namespace engine
class ZAssaultLeagueInfo;

// How the screens of the assault show its leagues.
namespace Leagues {

// On the children "Image" and "League" of an object. The first league stands in for an unknown one.
void Show(engine::SceneObject* icon, int leagueID);

// Where a rank leads when the season ends.
enum class Zone { Up, Stay, Down };
Zone ZoneOf(const ZAssaultLeagueInfo& league, int rank);
// The next season's league; the highest and the lowest keep their players.
int NextLeague(const ZAssaultLeagueInfo& league, int rank);

// What a rank earns when the season ends, on the children "Gold", "AGold" and "Diamond" of an object. They
// stay as they are for one that earns nothing.
void ShowPrizes(engine::SceneObject* prizes, const ZAssaultLeagueInfo& league, int rank);
// Where it leads, on the child "League".
void ShowNext(engine::SceneObject* prizes, int leagueID);

// Of a zone's rows, which take turns; and of the lines between them.
engine::Color ColorOf(Zone zone, int row);
engine::Color LineColorOf(Zone zone);

}  // namespace Leagues
