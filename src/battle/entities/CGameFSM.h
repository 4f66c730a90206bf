#pragma once

// A team's input only carries out commands, so its behaviour is empty.
class CGameFSM {};
