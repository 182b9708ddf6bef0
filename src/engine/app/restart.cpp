#include "engine/app/restart.h"
#include "engine/app/application.h"
#include <cerrno>
#include <cstdio>
#include <system_error>
#include <unistd.h>

// Kept outside the game's state, because it is read after the game has been destroyed.
static bool isRestartRequested = false;

void Restart::Request() {
    isRestartRequested = true;
    Application::Quit();
}

void Restart::IfRequested(char** argv) {
    if (!isRestartRequested) return;
    std::fflush(nullptr);
    execv("/proc/self/exe", argv);
    throw std::system_error(errno, std::generic_category(), "cannot restart");
}
