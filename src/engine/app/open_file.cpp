#include "engine/app/open_file.h"
#include "engine/app/application.h"
#include "engine/app/log.h"
#include <SDL_error.h>
#include <SDL_misc.h>

void OpenFile(const std::string& path) {
    std::string address = "file://" + path;
    if (Application::browser) return Application::browser(address);
    if (SDL_OpenURL(address.c_str()) != 0) Log::Error("cannot open " + address + ": " + SDL_GetError());
}
