#pragma once

namespace engine {

// The game's heartbeat. One call of Advance is one frame: input, as many fixed steps as scaled time allows,
// routines and tweens, frame steps, animators and their events, late steps, layout, destruction. Drawing
// follows outside. A window advances by real time, a test by hand.
class Frame {
public:
    // `seconds` is real time; it counts for at most a third of a second.
    static void Advance(float seconds);
    // The application goes to the background or comes back.
    static void Pause(bool begins);
    // Runs the quit steps; the window closes when they are done.
    static void Quit();
    static bool HasQuit();

    // The length of the present frame, scaled and real.
    static float Seconds();
    static float RealSeconds();
    // Scaled seconds since the game started, and the number of frames.
    static double Time();
    static int Count();

    // The constant length of a fixed step; 0.05 at the start.
    static float FixedSeconds();
    static void SetFixedSeconds(float seconds);
    // Stretches game time. At 0 no fixed step runs, and frame steps get 0 seconds.
    static float TimeScale();
    static void SetTimeScale(float scale);

    // How many frames a second the window draws at most; 60 at the start.
    static int Rate();
    static void SetRate(int perSecond);

    // Back to the first frame, for the next test.
    static void Reset();
};

}  // namespace engine
