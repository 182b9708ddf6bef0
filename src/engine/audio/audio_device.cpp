#include "engine/audio/audio_device.h"
#include "engine/audio/audio_source.h"
#include <SDL.h>
#include <stdexcept>

AudioDevice::AudioDevice() {
    SDL_AudioSpec wanted{};
    wanted.freq = Rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.callback = &Fill;
    wanted.userdata = this;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) || !(device_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0))) {
        std::string reason = SDL_GetError();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        throw std::runtime_error(reason);
    }
    SDL_PauseAudioDevice(device_, 0);
}

AudioDevice::~AudioDevice() {
    SDL_CloseAudioDevice(device_);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void AudioDevice::Fill(void* me, uint8_t* out, int bytes) {
    static_cast<AudioDevice*>(me)->mixer_.Mix(reinterpret_cast<float*>(out), bytes / int(2 * sizeof(float)), Rate);
}

void AudioDevice::Update() {
    auto voices = AudioSource::Voices();
    SDL_LockAudioDevice(device_);
    mixer_.SetVoices(std::move(voices));
    SDL_UnlockAudioDevice(device_);
}
