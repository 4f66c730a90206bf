#pragma once

// The present war of the player's guild.
class ZGuildWar {};
