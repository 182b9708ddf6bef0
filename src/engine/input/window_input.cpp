#include "engine/input/window_input.h"
#include "engine/input/input.h"
#include "engine/render/screen.h"
#include "engine/time/time.h"
#include <SDL.h>
#include <algorithm>
#include <optional>
#include <vector>

static Vec2 Pixel(uint32_t window, float x, float y) { // in the image, whose size may differ from the window's
    int width = 0, height = 0;
    SDL_GetWindowSize(SDL_GetWindowFromID(window), &width, &height);
    if (!width || !height) return {};
    return {x * float(Screen->width) / float(width), (float(height) - y) * float(Screen->height) / float(height)};
}

static int Button(uint8_t button) {
    return button == SDL_BUTTON_LEFT    ? Touch::Mouse
           : button == SDL_BUTTON_RIGHT ? Touch::MouseRight
                                        : Touch::MouseMiddle;
}

// If another window grabs the mouse while a button is held, the release goes to that window. SDL still thinks that the
// button is held, and doesn't report the next press. So we ask the desktop whether the button is down.
static struct {
    bool isTaken = false;
    std::optional<int> releasedIn = {}; // the first frame in which the desktop reported the button as released
} heldMouse;

static bool HasMissedRelease() { // SDL would have reported the release by the next frame
    return heldMouse.releasedIn && Time::frame > *heldMouse.releasedIn + 1;
}

static void CancelMouse() {
    if (Input->Find(Touch::Mouse)) heldMouse = {.isTaken = true};
    for (int button : {Touch::Mouse, Touch::MouseRight, Touch::MouseMiddle}) Input->Cancel(button);
}

static void LookForPress(Vec2 at) {
    if (!heldMouse.isTaken) return;
    if (!(SDL_GetGlobalMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK))
        heldMouse.releasedIn = heldMouse.releasedIn.value_or(Time::frame);
    else if (HasMissedRelease()) {
        heldMouse = {};
        Input->Press(at);
    }
}

static void ReadButton(const SDL_MouseButtonEvent& e) {
    const int button = Button(e.button);
    const bool isClick = button == Touch::Mouse && HasMissedRelease();
    if (button == Touch::Mouse) heldMouse = {};
    if (e.type == SDL_MOUSEBUTTONDOWN || isClick) Input->Press(Pixel(e.windowID, float(e.x), float(e.y)), button);
    if (e.type == SDL_MOUSEBUTTONUP) Input->Release(button);
}

// Returns the finger's number. A finger gets the lowest free number when it touches the screen.
static int Finger(const SDL_TouchFingerEvent& e) {
    static std::vector<std::optional<SDL_FingerID>> down;
    auto place = std::find(down.begin(), down.end(), e.fingerId);
    if (place == down.end()) place = std::ranges::find_if(down, [](auto& id) { return !id; });
    if (place == down.end()) place = down.emplace(place);
    *place = e.type == SDL_FINGERUP ? std::nullopt : std::optional(e.fingerId);
    return int(place - down.begin());
}

static Key KeyOf(SDL_Keycode code, bool control) {
    switch (code) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK: return Key::Back;
    case SDLK_RETURN:
    case SDLK_KP_ENTER: return Key::Enter;
    case SDLK_TAB: return Key::Tab;
    case SDLK_BACKSPACE: return Key::Backspace;
    case SDLK_DELETE: return Key::Delete;
    case SDLK_LEFT: return Key::Left;
    case SDLK_RIGHT: return Key::Right;
    case SDLK_UP: return Key::Up;
    case SDLK_DOWN: return Key::Down;
    case SDLK_HOME: return Key::Home;
    case SDLK_END: return Key::End;
    case SDLK_LSHIFT:
    case SDLK_RSHIFT: return Key::Shift;
    case SDLK_a: return control ? Key::SelectAll : Key::Count;
    case SDLK_c: return control ? Key::Copy : Key::Count;
    case SDLK_x: return control ? Key::Cut : Key::Count;
    default: return Key::Count;
    }
}

// Returns the key's code. For a non-Latin letter, returns the one that a US keyboard has on this key, for shortcuts.
static SDL_Keycode CodeOf(const SDL_Keysym& key) {
    constexpr SDL_Keycode firstOfOthers = 0x370; // Greek begins here, followed by all other scripts
    const bool isOther = key.sym >= firstOfOthers && !(key.sym & SDLK_SCANCODE_MASK);
    const bool isLetter = key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z;
    return isOther && isLetter ? SDLK_a + int(key.scancode - SDL_SCANCODE_A) : key.sym;
}

static bool isControlHeld = false; // as of the last key event that was read; SDL's own state may be newer

static void ReadKey(const SDL_KeyboardEvent& e) {
    isControlHeld = e.keysym.mod & (KMOD_CTRL | KMOD_GUI);
    const bool shift = e.keysym.mod & KMOD_SHIFT;
    const SDL_Keycode code = CodeOf(e.keysym);
    if (isControlHeld && code == SDLK_v && e.type == SDL_KEYDOWN) {
        char* text = SDL_GetClipboardText();
        Input->Type(text);
        SDL_free(text);
        return;
    }
    Key key = KeyOf(code, isControlHeld);
    if (key == Key::Count || (key == Key::Back && e.repeat)) return; // holding Back down would close every open screen
    const bool endsComposing = key == Key::Enter && !Input->composed.empty();
    if (e.type == SDL_KEYUP)
        Input->ReleaseKey(key);
    else if (!endsComposing)
        Input->PressKey(key, shift, e.repeat);
}

void WindowInput::SyncTextInputAndClipboard() {
    if (Input->textWanted != bool(SDL_IsTextInputActive()))
        Input->textWanted ? SDL_StartTextInput() : SDL_StopTextInput();
    if (Input->textWanted) {
        SDL_Rect at{int(Input->textAt.x), Screen->height - int(Input->textAt.y), 1, 30};
        SDL_SetTextInputRect(&at);
    }
    if (!Input->clipboard.empty()) SDL_SetClipboardText(std::exchange(Input->clipboard, {}).c_str());
}

void WindowInput::Read(const SDL_Event& e) {
    switch (e.type) {
    case SDL_MOUSEMOTION:
        if (e.motion.which != SDL_TOUCH_MOUSEID) {
            Vec2 at = Pixel(e.motion.windowID, float(e.motion.x), float(e.motion.y));
            LookForPress(at);
            Input->Move(at);
        }
        break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (e.button.which != SDL_TOUCH_MOUSEID) ReadButton(e.button);
        break;
    case SDL_WINDOWEVENT:
        if (e.window.event == SDL_WINDOWEVENT_FOCUS_LOST) CancelMouse();
        break;
    case SDL_MOUSEWHEEL:
        Input->TurnWheel(e.wheel.preciseY);
        Input->ScrollSideways(e.wheel.preciseX);
        break;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION: {
        Vec2 at{e.tfinger.x * float(Screen->width), (1 - e.tfinger.y) * float(Screen->height)};
        if (e.type == SDL_FINGERDOWN)
            Input->Press(at, Finger(e.tfinger));
        else
            Input->Move(at, Finger(e.tfinger));
        break;
    }
    case SDL_FINGERUP: Input->Release(Finger(e.tfinger)); break;
    case SDL_KEYDOWN:
    case SDL_KEYUP: ReadKey(e.key); break;
    case SDL_TEXTINPUT:
        Input->Compose("");
        if (!isControlHeld) Input->Type(e.text.text); // otherwise it is a shortcut with a non-Latin letter
        break;
    case SDL_TEXTEDITING: Input->Compose(e.edit.text); break;
    case SDL_TEXTEDITING_EXT: // for text that is too long for SDL_TEXTEDITING
        Input->Compose(e.editExt.text);
        SDL_free(e.editExt.text);
        break;
    default: break;
    }
}
