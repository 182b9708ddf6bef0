// Sounds and music written as notes, a line for each voice, in assets/sounds/:
//   2D-Pop-UP  pluck="C5 E5 G5 -"  beat=0.07  volume=0.5
// `-` holds the previous note, and `.` is a rest; each lasts one beat. The instruments are in tune.cpp. A sound ends
// when its last note has faded. If it is marked `loops`, it ends with its last beat, and notes that still sound fade at
// its beginning. Longer music has several parts, one after another, and parts=1,2,4 lists those in which a voice plays.
// A part lasts as long as its longest voice.
#pragma once
#include "engine/assets/settings_file.h"
#include "engine/audio/samples.h"
#include <map>

// How a note sounds: its overtones, how it begins and fades, how its pitch changes, and how much of it is noise.
struct Instrument {
    float overtones = 0.3f;
    float attack = 0.005f, fade = 0.4f; // seconds; fade: until a third of the volume is left
    bool holds = false;                 // fades only when the note has ended
    float bend = 0;                     // octaves per second
    float noise = 0;                    // 0 to 1
};

class Tune {
public:
    void Add(SettingsLine& line); // adds a voice
    float Seconds() const;
    Samples Render() const;

private:
    struct Note {
        float start, length, frequency;
    };
    struct Voice {
        Instrument instrument;
        float volume, seconds;
        std::vector<int> parts;
        std::vector<Note> notes;
    };
    static float AudibleSeconds(const Voice& voice, const Note& note); // for how many seconds the note can be heard
    static std::vector<float> Render(const Voice& voice, const Note& note, float rate);
    float StartOf(int part) const;
    std::vector<Voice> voices_;
    std::map<int, float> lengths_; // seconds of each part
    bool loops_ = false;
};
