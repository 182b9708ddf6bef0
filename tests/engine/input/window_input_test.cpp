/*
 * Builds SDL events by hand and passes them to WindowInput::Read, then checks what arrives in
 * Input. Strokes are read after RunFrames, while the composed text is checked at once. Covered are
 * shortcuts, text composition and the loss of the focus.
 */
#include "engine/input/input.h"
#include "engine/input/window_input.h"
#include "game_test.h"
#include <SDL.h>

namespace {
// letter depends on the keyboard layout, place only on the position of the key; the shortcuts have
// to weigh one against the other.
void Tell(SDL_EventType what, SDL_Keycode letter, SDL_Scancode place, uint16_t held) {
    SDL_Event e{};
    e.type = what;
    e.key.keysym = {.scancode = place, .sym = letter, .mod = held, .unused = 0};
    WindowInput::Read(e);
}

void Write(const char* text) {
    SDL_Event e{};
    e.type = SDL_TEXTINPUT;
    SDL_strlcpy(e.text.text, text, sizeof e.text.text);
    WindowInput::Read(e);
}

// Key::Count in the table means that no stroke is expected.
TEST_F(GameTest, ShortcutsWorkInEveryKeyboardLayoutAndTypeNoLetters) {
    struct {
        SDL_Keycode letter;
        SDL_Scancode place;
        Key key;
    } cases[] = {
        {SDLK_a, SDL_SCANCODE_A, Key::SelectAll},
        {SDLK_a, SDL_SCANCODE_Q, Key::SelectAll}, // French
        {0x444, SDL_SCANCODE_A, Key::SelectAll},  // Russian, like the next two
        {0x447, SDL_SCANCODE_X, Key::Cut},
        {0x441, SDL_SCANCODE_C, Key::Copy},
        {0xf6, SDL_SCANCODE_X, Key::Count}, // Turkish: in a Latin layout, only the letter counts
        {SDLK_LEFT, SDL_SCANCODE_LEFT, Key::Left},
    };
    for (auto& [letter, place, key] : cases) {
        Tell(SDL_KEYDOWN, letter, place, KMOD_LCTRL);
        // Text that comes while Ctrl is held must be dropped; otherwise there would be a second
        // stroke.
        Write("ф");
        Tell(SDL_KEYUP, letter, place, KMOD_LCTRL);
        Tell(SDL_KEYUP, SDLK_LCTRL, SDL_SCANCODE_LCTRL, KMOD_NONE);
        RunFrames(1);
        ASSERT_EQ(Input->Strokes().size(), size_t(key != Key::Count)) << letter;
        for (auto& stroke : Input->Strokes()) EXPECT_EQ(stroke.key, key) << letter;
    }
    // Without Ctrl the same key types its letter, and key and text together must give one stroke.
    Tell(SDL_KEYDOWN, 0x444, SDL_SCANCODE_A, KMOD_NONE);
    Write("ф");
    RunFrames(1);
    ASSERT_EQ(Input->Strokes().size(), 1u);
    EXPECT_EQ(Input->Strokes()[0].text, "ф");
}

TEST_F(GameTest, ComposedTextIsShownCompletely) {
    std::string sentence;
    // Makes 240 bytes, far more than the 32 that a plain SDL_TEXTEDITING event can hold.
    for (int i = 0; i < 20; ++i) sentence += "今天天气";
    SDL_Event e{};
    e.type = SDL_TEXTEDITING_EXT;
    e.editExt.text = SDL_strdup(sentence.c_str());
    WindowInput::Read(e);
    EXPECT_EQ(Input->composed, sentence);
    // This Return belongs to the composition, so only the text written next may count as a stroke.
    Tell(SDL_KEYDOWN, SDLK_RETURN, SDL_SCANCODE_RETURN, KMOD_NONE);
    Write("今天");
    EXPECT_EQ(Input->composed, "");
    RunFrames(1);
    EXPECT_EQ(Input->Strokes().size(), 1u) << "Enter has only ended the composition";
}

TEST_F(GameTest, LosingTheFocusCancelsTheMouseButNotFingers) {
    Input->Press({10, 20});
    Input->Press({50, 20}, 0);
    RunFrames(1);
    SDL_Event e{};
    e.type = SDL_WINDOWEVENT;
    e.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    WindowInput::Read(e);
    // The cancelled mouse stays visible for one frame, so that its users can react, and is gone in
    // the next.
    RunFrames(1);
    EXPECT_TRUE(Input->Find(Touch::Mouse)->isCancelled);
    RunFrames(1);
    EXPECT_FALSE(Input->Find(Touch::Mouse));
    EXPECT_TRUE(Input->Find(0));
}
}
