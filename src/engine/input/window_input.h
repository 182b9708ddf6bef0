#pragma once

union SDL_Event;

// Passes SDL's window events on to Input.
namespace WindowInput {
void Read(const SDL_Event& e);
void SyncTextInputAndClipboard(); // called every frame; shows the keyboard while a text field has the focus
}
