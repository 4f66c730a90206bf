#pragma once

// What has happened in the player's guild.
class ZGuildActivity {};
