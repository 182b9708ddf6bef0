#include "engine/app/application.h"
#include "engine/app/log.h"
#include "engine/app/preferences.h"
#include "engine/object/parse.h"
#include "engine/object/per_game.h"
#include "engine/object/scene.h"
#include "engine/rx/subject.h"
#include <SDL_error.h>
#include <SDL_misc.h>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <pwd.h>
#include <unistd.h>

namespace {
struct Events final : Obj {
    bool quitting = false;
    Subject<bool> focus, pause;
    Subject<Unit> lowMemory, end;
};

PerGame<Events> events;
std::string dataFolder;
}

void Application::Quit() { events->quitting = true; }

bool Application::Quitting() { return events->quitting; }

Stream<bool> Application::FocusChanges() { return events->focus.AsStream(); }

Stream<bool> Application::PauseChanges() { return events->pause.AsStream(); }

Stream<Unit> Application::LowMemory() { return events->lowMemory.AsStream(); }

Stream<Unit> Application::Ending() { return events->end.AsStream(); }

void Application::NotifyFocus(bool on) {
    Scene::Tell("OnApplicationFocus", &Component::OnApplicationFocus, on);
    Guard("focus", [&] { events->focus.OnNext(on); });
}

void Application::NotifyPause(bool on) {
    Scene::Tell("OnApplicationPause", &Component::OnApplicationPause, on);
    Guard("pause", [&] { events->pause.OnNext(on); });
    if (on) Preferences::Save(); // saves now, because the system can kill a program in the background
}

void Application::NotifyLowMemory() {
    Scene::Tell("OnLowMemory", &Component::OnLowMemory);
    Guard("low memory", [] { events->lowMemory.OnNext({}); });
}

void Application::NotifyEnding() {
    events->quitting = true;
    Scene::Tell("OnApplicationQuit", &Component::OnApplicationQuit);
    Guard("end", [] { events->end.OnNext({}); });
    Preferences::Save();
}

// OpenURL only opens web addresses. Given another URL from a server, the desktop might open a file or run a program.
static bool IsWebAddress(const std::string& url) {
    std::string lower = LowerCase(url);
    return lower.starts_with("http://") || lower.starts_with("https://");
}

static void OpenAddress(const std::string& address) {
    if (Application::browser) return Application::browser(address);
    // The program that opens the address mustn't inherit the game's connections. Otherwise, the local service would
    // keep running after the game has ended, until that program ends, and the saved town couldn't be opened again.
    close_range(STDERR_FILENO + 1, ~0U, CLOSE_RANGE_CLOEXEC);
    if (SDL_OpenURL(address.c_str()) != 0) Log::Error("cannot open " + address + ": " + SDL_GetError());
}

void Application::OpenURL(const std::string& url) {
    if (!IsWebAddress(url)) return Log::Error("not opened, because it isn't a web address: " + url);
    OpenAddress(url);
}

void Application::OpenFile(const std::string& path) { OpenAddress("file://" + path); }

const std::string& Application::DataFolder() {
    if (dataFolder.empty()) SetDataFolder();
    return dataFolder;
}

static std::string HomeFolder() {
    if (const char* home = std::getenv("HOME"); home && *home) return home;
    const passwd* account = getpwuid(getuid());
    return account ? account->pw_dir : ".";
}

// Desktops store the folder as XDG_PICTURES_DIR="$HOME/Pictures". Its name depends on the user's language.
std::string Application::PicturesFolder() {
    if (!picturesFolder.empty()) return picturesFolder;
    const std::string home = HomeFolder();
    const char* settings = std::getenv("XDG_CONFIG_HOME");
    std::ifstream folders((settings && *settings == '/' ? settings : home + "/.config") + "/user-dirs.dirs");
    constexpr std::string_view entry = "XDG_PICTURES_DIR=\"", ofHome = "$HOME";
    for (std::string line; std::getline(folders, line);) {
        std::string_view folder = Trimmed(line);
        if (!folder.starts_with(entry) || !folder.ends_with('"')) continue;
        folder = folder.substr(entry.size(), folder.size() - entry.size() - 1);
        const bool isInHome = folder.starts_with(ofHome);
        if (isInHome) folder.remove_prefix(ofHome.size());
        if (folder.starts_with('/')) return (isInHome ? home : "") + std::string(folder);
    }
    return home + "/Pictures";
}

void Application::SetDataFolder(std::string folder) {
    if (folder.empty()) {
        const char* data = std::getenv("XDG_DATA_HOME"); // ignored unless it is an absolute path
        folder = (data && *data == '/' ? data : HomeFolder() + "/.local/share") + "/town-and-farm";
    }
    dataFolder = std::filesystem::absolute(folder);
}
