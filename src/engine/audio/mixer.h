#pragma once
#include "engine/audio/samples.h"
#include <cstdint>

// Adds up voices to a stereo sound. No loudness changes at one stroke, as that would crack.
class Mixer {
public:
    struct Voice {
        uint64_t id = 0; // tells one playing from the next
        SharedSamples samples;
        bool loop = false;
        float left = 1, right = 1; // how loud
    };
    // What is to be heard from now on. Voices under way go on where they are; those left out fade in a moment.
    void SetVoices(std::vector<Voice> voices);
    void Mix(float* out, int frames, int rate); // two numbers for each frame

private:
    struct Playing {
        Voice voice;
        float left, right; // how loud it has become
        double at = 0;     // how far it has come, in samples
        bool IsHeard() const;
    };
    static void Mix(Playing& playing, float* out, int frames, int rate);
    std::vector<Playing> playing_;
};
