#pragma once
#include "engine/audio/mixer.h"

// Makes heard what the sources of the scene play.
class AudioDevice {
public:
    AudioDevice(); // throws where there is none: the game goes on in silence
    ~AudioDevice();
    AudioDevice(const AudioDevice&) = delete;
    void Update(); // once a frame in which something may be heard
    void Rest();   // until the next update: nothing is heard, and nothing wakes the processor

private:
    static constexpr int Rate = 44100;
    static void Fill(void* me, uint8_t* out, int bytes); // on the device's own thread
    bool Open();
    void ComeBack();

    static constexpr double LongAgo = -1000;
    uint32_t device_ = 0; // 0: closed
    double triedAt_ = LongAgo;
    Mixer mixer_;
};
