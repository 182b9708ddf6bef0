#pragma once
#include "engine/audio/mixer.h"

// Makes heard what the sources of the scene play.
class AudioDevice {
public:
    AudioDevice(); // throws where there is none: the game goes on in silence
    ~AudioDevice();
    AudioDevice(const AudioDevice&) = delete;
    void Update(); // once a frame

private:
    static constexpr int Rate = 44100;
    static void Fill(void* me, uint8_t* out, int bytes); // on the device's own thread
    uint32_t device_ = 0;
    Mixer mixer_;
};
