// Plays the notes of assets/sounds/ and writes each sound as FOLDER/NAME.ogg: make_sounds FOLDER
//   3D-Prize  celesta="C6 E6+G6 - ."  glockenspiel="C7"  beat=0.09  volume=0.4
// A line is a voice. Each note lasts one beat, `-` holds the previous one, `.` is a rest, and + joins the notes of a
// chord. The instruments are listed below. Music is marked `loops`, and its last notes still sound when it begins
// again. Longer music has several parts, one after another, and parts=1,2,4 lists those in which a voice plays. A part
// lasts as long as its longest voice.
// An effect that is often heard has a list like varies=-5,0,2. Each time, the client transposes it by another of these
// numbers of semitones, and also varies its volume. Noises can take any numbers between -1 and 1. Tones need steps that
// suit the music.
#include "engine/assets/settings_file.h"
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fluidsynth.h>
#include <future>
#include <limits>
#include <map>
#include <memory>
#include <mutex>
#include <numbers>
#include <random>
#include <sndfile.h>
#include <sstream>
#include <stdexcept>
#include <thread>

namespace {
constexpr char Soundfont[] = "/usr/share/sounds/sf2/TimGM6mb.sf2"; // Debian's package timgm6mb-soundfont
constexpr int Rate = 44100;

// Played by the soundfont: the numbers are General MIDI's.
struct Player {
    int program;
    float seat = 0; // from -1 (left) to 1 (right)
    float ring = 1; // multiplies the time that the soundfont's notes take to fade after their end
    int bank = 0;
};
// Below C7, the glockenspiel consists almost only of overtones.
const std::map<std::string, Player> players{
    {"celesta", {8, 0.2f}}, {"glockenspiel", {9, 0.4f}}, {"musicbox", {10, 0.1f}}, {"vibraphone", {11, 0.2f, 2}},
    {"marimba", {12, -0.15f}}, {"guitar", {24, -0.25f, 4}}, {"bass", {32}}, {"pizzicato", {45, 0.2f}},
    {"harp", {46, -0.1f}}, {"strings", {49, 0.1f}}, {"horn", {60}}, {"clarinet", {71, -0.2f}}, {"flute", {73, 0.15f}},
    {"whistle", {79}}, {"kalimba", {108, 0.3f}}, {"woodblock", {115}},
    {"drums", {40, -0.1f, 1, 128}}, // each note is a different drum: C2 is a bass drum, D2 a snare, A#5 a shaker
};

// Generated from sine waves or noise, for sounds that aren't musical instruments.
struct Noise {
    float attack, fade; // seconds; fade: until a third of the volume is left
    bool hisses = false;
    bool holds = false; // fades only when the note has ended
    float bend = 0;     // octaves per second
};
const std::map<std::string, Noise> noises{
    {"drop", {.attack = 0.003f, .fade = 0.07f, .bend = 9}},
    {"fall", {.attack = 0.005f, .fade = 0.12f, .bend = -4}},
    {"chirp", {.attack = 0.004f, .fade = 0.05f}},
    {"brush", {.attack = 0.01f, .fade = 0.06f, .hisses = true}},
    {"wind", {.attack = 0.6f, .fade = 0.6f, .hisses = true, .holds = true}},
};

template<auto Delete> struct Deleter {
    void operator()(auto* object) const { Delete(object); }
};
template<class T, auto Delete> using Owned = std::unique_ptr<T, Deleter<Delete>>;

// Plays the soundfont, in a small room.
class Synthesizer {
public:
    Synthesizer() {
        fluid_settings_setnum(settings_.get(), "synth.sample-rate", Rate);
        fluid_settings_setnum(settings_.get(), "synth.gain", 5);
        fluid_settings_setint(settings_.get(), "synth.midi-channels", 64);
        fluid_settings_setnum(settings_.get(), "synth.reverb.room-size", 0.5);
        fluid_settings_setnum(settings_.get(), "synth.reverb.damp", 0.3);
        fluid_settings_setnum(settings_.get(), "synth.reverb.width", 1);
        fluid_settings_setnum(settings_.get(), "synth.reverb.level", 0.6);
        static std::mutex turn; // the first one fills tables that all of them use
        std::lock_guard lock(turn);
        synth_.reset(new_fluid_synth(settings_.get()));
        font = fluid_synth_sfload(synth_.get(), Soundfont, false);
        if (font == FLUID_FAILED) throw std::runtime_error(std::string("can't read ") + Soundfont);
    }
    fluid_synth_t* get() const { return synth_.get(); }
    int font;

private:
    Owned<fluid_settings_t, delete_fluid_settings> settings_{new_fluid_settings()};
    Owned<fluid_synth_t, delete_fluid_synth> synth_;
};

struct Note {
    float start, length; // seconds
    int key;             // 60 is C4
    bool isStrong;       // on every second beat
};
struct Voice {
    const Player* player = nullptr; // null: noise
    const Noise* noise = nullptr;
    float volume;
    std::vector<int> parts;
    std::vector<Note> notes;
    float seconds = 0;
};

class Tune {
public:
    void Add(SettingsLine& line);                      // adds its voices
    std::vector<float> Play(Synthesizer& synth) const; // stereo: two values per frame
    std::string Comment() const;                       // what the client should know: "varies=-5,0,2"

private:
    float StartOf(int part) const;
    void PlayInstruments(Synthesizer& synth, std::vector<float>& out) const;
    void PlayNoise(const Voice& voice, const Note& note, float* out, const float* end) const;
    std::vector<Voice> voices_;
    std::map<int, float> lengths_; // seconds of each part
    bool loops_ = false;
    std::vector<float> varies_;
};

int Key(const std::string& note) {
    static const int steps[] = {9, 11, 0, 2, 4, 5, 7}; // semitones above C, from A to G
    bool sharp = note.size() == 3 && note[1] == '#';
    if (note.size() != (sharp ? 3u : 2u) || note[0] < 'A' || note[0] > 'G' || !std::isdigit(uint8_t(note.back())))
        Loader::ThrowExpected(note, "note");
    return 12 * (note.back() - '0' + 1) + steps[note[0] - 'A'] + sharp;
}

void Tune::Add(SettingsLine& line) {
    float beat = 0.25f, volume = 0.5f;
    line.Read("beat", beat);
    line.Read("volume", volume);
    line.Read("loops", loops_);
    line.Read("varies", varies_);
    if (loops_ && !varies_.empty()) line.Fail("music doesn't vary");
    std::vector<int> parts{1};
    line.Read("parts", parts);
    auto add = [&](const std::string& instrument, Voice voice) {
        std::string text, word;
        line.Read(instrument, text);
        if (text.empty()) return;
        size_t chord = 0; // how many notes the last one has
        bool strong = true;
        for (std::istringstream words(text); words >> word; voice.seconds += beat, strong = !strong) {
            if (word == "-")
                for (size_t i = 0; i < chord; ++i) voice.notes.end()[-1 - int(i)].length += beat;
            else if (word != ".") {
                chord = 0;
                std::string name;
                for (std::istringstream names(word); std::getline(names, name, '+'); ++chord)
                    voice.notes.push_back({voice.seconds, beat, Key(name), strong});
            }
        }
        for (int part : parts) lengths_[part] = std::max(lengths_[part], voice.seconds);
        voices_.push_back(std::move(voice));
    };
    for (auto& [name, player] : players) add(name, {&player, nullptr, volume, parts, {}});
    for (auto& [name, noise] : noises) add(name, {nullptr, &noise, volume, parts, {}});
    line.CheckAllRead();
}

float Tune::StartOf(int part) const {
    float begin = 0;
    for (auto& [earlier, length] : lengths_)
        if (earlier < part) begin += length;
    return begin;
}

void Tune::PlayInstruments(Synthesizer& synth, std::vector<float>& out) const {
    fluid_synth_system_reset(synth.get());
    Owned<fluid_sequencer_t, delete_fluid_sequencer> score(new_fluid_sequencer2(false));
    Owned<fluid_event_t, delete_fluid_event> event(new_fluid_event());
    fluid_event_set_source(event.get(), -1);
    fluid_event_set_dest(event.get(), fluid_sequencer_register_fluidsynth(score.get(), synth.get()));

    std::minstd_rand random; // always the same, so that each build makes the same music
    auto about = [&](float most) { return loops_ ? most * float(random()) / float(random.max()) : 0; };
    int channel = -1;
    for (auto& voice : voices_) {
        if (!voice.player) continue;
        const auto [program, seat, ring, bank] = *voice.player;
        fluid_synth_program_select(synth.get(), ++channel, synth.font, bank, program);
        enum { Pan = 10, Reverb = 91 };
        fluid_synth_cc(synth.get(), channel, Pan, loops_ ? int(64 + 63 * seat) : 64);
        fluid_synth_cc(synth.get(), channel, Reverb, loops_ ? 80 : 30);
        fluid_synth_set_gen(synth.get(), channel, GEN_ATTENUATION, -200 * std::log10(voice.volume)); // in 0.1 dB
        fluid_synth_set_gen(synth.get(), channel, GEN_VOLENVRELEASE, 1200 * std::log2(ring));
        float middle = 0;
        for (auto& note : voice.notes) middle += float(note.key) / float(voice.notes.size());
        for (int part : voice.parts)
            for (auto& note : voice.notes) {
                // Strong beats are louder, and so is the top of a phrase.
                const float force = 80 + (note.isStrong ? 6.f : -6.f) + (float(note.key) - middle) / 2 + about(8);
                const float start = StartOf(part) + note.start + about(0.015f);
                fluid_event_note(event.get(), channel, short(note.key), short(std::clamp(force, 30.f, 120.f)),
                    unsigned(1000 * (note.length - 0.02f)));
                fluid_sequencer_send_at(score.get(), event.get(), unsigned(1000 * start), true);
            }
    }
    if (channel >= 0) fluid_synth_write_float(synth.get(), int(out.size() / 2), out.data(), 0, 2, out.data(), 1, 2);
}

void Tune::PlayNoise(const Voice& voice, const Note& note, float* out, const float* end) const {
    const Noise& sound = *voice.noise;
    float phase = 0, frequency = 440 * std::exp2(float(note.key - 69) / 12), smooth = 0, fading = 1, at = 0;
    constexpr float turn = 2 * std::numbers::pi_v<float> / Rate;
    const float bend = std::exp2(sound.bend / Rate), fade = std::exp(-1 / (sound.fade * Rate));
    const float follow = std::min(1.f, frequency * turn);
    std::minstd_rand random;
    for (; out < end && fading > 0.001f; out += 2, at += 1.f / Rate) {
        if (!sound.holds || at > note.length) fading *= fade;
        float value = std::sin(phase += frequency * turn);
        frequency *= bend;
        if (sound.hisses) { // higher notes hiss more sharply, but all are equally loud
            smooth += follow * (2 * float(random()) / float(random.max()) - 1 - smooth);
            value = smooth * std::sqrt(2 / follow - 1);
        }
        value *= fading * std::min(1.f, at / sound.attack) * voice.volume;
        out[0] += value;
        out[1] += value;
    }
}

std::vector<float> Tune::Play(Synthesizer& synth) const {
    constexpr float longestEcho = 4; // seconds
    const float seconds = StartOf(std::numeric_limits<int>::max());
    std::vector<float> out(2 * size_t((seconds + longestEcho) * Rate));
    PlayInstruments(synth, out);
    for (auto& voice : voices_)
        if (voice.noise)
            for (int part : voice.parts)
                for (auto& note : voice.notes) {
                    size_t at = 2 * size_t((StartOf(part) + note.start) * Rate);
                    PlayNoise(voice, note, out.data() + at, out.data() + out.size());
                }
    size_t length = 2 * size_t(seconds * Rate);
    if (loops_) {
        for (size_t i = length; i < out.size(); ++i) out[i % length] += out[i];
        out.resize(length);
    } else {
        constexpr float silence = 0.01f;
        while (out.size() > 2 && std::abs(out.end()[-1]) < silence && std::abs(out.end()[-2]) < silence)
            out.resize(out.size() - 2);
        const size_t fade = std::min<size_t>(out.size(), Rate / 10);
        for (size_t i = 0; i < fade; ++i) out.end()[-1 - int(i)] *= float(i) / float(fade);
    }
    constexpr float loud = 0.8f, rest = 1 - loud; // only peaks are bent
    for (float& value : out) {
        const float over = std::abs(value) - loud;
        if (over > 0) value = std::copysign(loud + rest * std::tanh(over / rest), value);
    }
    return out;
}

std::string Tune::Comment() const {
    std::ostringstream text;
    for (float by : varies_) text << (text.tellp() ? "," : "varies=") << by;
    return text.str();
}

void Write(const std::string& file, const std::vector<float>& sound, const std::string& comment) {
    SF_INFO info{};
    info.samplerate = Rate;
    info.channels = 2;
    info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
    Owned<SNDFILE, sf_close> out(sf_open(file.c_str(), SFM_WRITE, &info));
    if (!out) throw std::runtime_error(file + ": " + sf_strerror(nullptr));
    if (!comment.empty()) sf_set_string(out.get(), SF_STR_COMMENT, comment.c_str());
    constexpr size_t most = 8192; // The encoder crashes if it gets more at once, because it puts them on its stack.
    for (size_t i = 0; i < sound.size(); i += most)
        sf_writef_float(out.get(), sound.data() + i, sf_count_t(std::min(most, sound.size() - i) / 2));
}
}

int main(int count, char** words) try {
    if (count != 2) {
        std::fputs("usage: make_sounds FOLDER\n", stderr);
        return 2;
    }
    std::filesystem::create_directories(words[1]);
    std::map<std::string, Tune> tunes;
    for (auto& line : ReadAllSettings("sounds")) tunes[line.name].Add(line);
    // Several threads each take the next tune, last names first, because those are the longest.
    std::mutex turn;
    auto next = tunes.rbegin();
    auto work = [&] {
        while (true) {
            std::unique_lock lock(turn);
            if (next == tunes.rend()) return;
            auto& [name, tune] = *next++;
            lock.unlock();
            Synthesizer synth; // a new one each time, because a used one echoes differently
            Write(words[1] + ("/" + name) + ".ogg", tune.Play(synth), tune.Comment());
        }
    };
    std::vector<std::future<void>> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (auto& worker : workers) worker = std::async(std::launch::async, work);
    for (auto& worker : workers) worker.get();
} catch (std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    return 1;
}
