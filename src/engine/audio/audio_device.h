#pragma once
#include "engine/audio/mixer.h"

// Plays the sounds of the scene's AudioSources.
class AudioDevice {
public:
    AudioDevice(); // throws if there is no sound device; the game then runs without sound
    ~AudioDevice();
    AudioDevice(const AudioDevice&) = delete;
    void Update(); // call this once per frame while sounds may be playing
    // Call this instead of Update while nothing should be heard. Fades out and closes the device, so that it doesn't
    // wake the processor.
    void Suspend();

private:
    static constexpr int Rate = 44100;
    static void Fill(void* me, uint8_t* out, int bytes); // called on the device's own thread
    bool Open();
    void Close();
    void TryReopen();

    static constexpr double LongAgo = -1000;
    uint32_t device_ = 0; // 0: closed
    double triedAt_ = LongAgo;
    Mixer mixer_;
};
