#pragma once

union SDL_Event;

// Hands what SDL reports of the window to Input.
namespace WindowInput {
void Read(const SDL_Event& e);
void OfferKeyboard(); // every frame: when a text field has the focus
}
