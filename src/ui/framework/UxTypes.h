#pragma once

// Where a panel or popup is in its life. It passes OnEnter, OnVisible, OnUpdateUx, OnExit, OnInvisible,
// OnIdle.
enum class UxState {
    OnEnter = 0,      // to be entered
    OnVisible = 1,    // appearing
    OnUpdateUx = 2,   // live
    OnInvisible = 3,  // disappearing
    OnExit = 4,       // to be closed
    OnIdle = 5
};

// Where a scene of the interface is in a switch. The first four are those of the scene that is left.
enum class UxSceneState { UnLoad, PreLoad, Load, PosLoad, PosLoadInit, PosLoadComplete, Playing };

// The number of a panel (below 300) or popup; UxCatalog.cpp lists them with their names.
using EPanelID = int;
