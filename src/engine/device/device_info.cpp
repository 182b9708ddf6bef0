/*
 * Collects facts about a Linux device from system files, uname, SDL and the data folder while a
 * DeviceInfo is constructed. Battery charge and network reachability can change during a run, so
 * the constructor stores functions for them, and each call measures again. The text helpers return
 * an empty string for what they can't find, except that the language falls back to English.
 */
#include "engine/device/device_info.h"
#include "engine/app/application.h"
#include "engine/assets/files.h"
#include "engine/assets/new_file.h"
#include "engine/device/digest.h"
#include "engine/object/guard.h"
#include <SDL_cpuinfo.h>
#include <SDL_locale.h>
#include <SDL_power.h>
#include <SDL_stdinc.h>
#include <cstring>
#include <fstream>
#include <ifaddrs.h>
#include <memory>
#include <net/if.h>
#include <random>
#include <sys/utsname.h>

namespace {
// Returns a value from one of the system's files, which have lines such as NAME="value" or name : value. Without a
// name, returns the first line.
std::string Fact(const std::string& path, const std::string& name = "") {
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);)
        if (line.starts_with(name)) {
            // Skips the separators after the name. The value then ends at the next quote, or at
            // the end of the line if there is none, because substr limits a count that is too
            // large. So VERSION_ID="12" gives 12.
            size_t start = line.find_first_not_of(" \t:=\"", name.size());
            return start == line.npos ? "" : line.substr(start, line.find('"', start) - start);
        }
    return "";
}

std::string System() {
    utsname system;
    // uname returns 0 when it succeeds, so any other result gives an empty string.
    return uname(&system) ? "" : std::string(system.sysname) + ' ' + system.release;
}

std::string StoredID() {
    std::string file = Application::DataFolder() + "/device";
    // An empty file counts as no ID, so a new one is made.
    if (auto id = ReadFile(file); id && !id->empty()) return *id;
    std::random_device random;
    uint32_t number[4];
    for (auto& n : number) n = random();
    // Four numbers of 4 bytes give 16 bytes, so the ID has 32 hexadecimal digits.
    std::string id = ToHex({reinterpret_cast<char*>(number), sizeof number});
    Guard("device", [&] { WriteFile(file, id); });
    return id;
}

std::string Language() {
    // SDL returns one allocated list in order of preference, which ends with an entry without a
    // language. Only the first entry is used.
    std::unique_ptr<SDL_Locale, decltype(&SDL_free)> wanted(SDL_GetPreferredLocales(), SDL_free);
    if (!wanted || !wanted->language) return "en";
    return std::string(wanted->language) + (wanted->country ? std::string("-") + wanted->country : "");
}

float Battery() {
    // Stays negative if SDL can't tell the charge or there is no battery.
    int percent = -1;
    SDL_GetPowerInfo(nullptr, &percent);
    return percent < 0 ? -1 : float(percent) / 100;
}

Reachability Network() {
    ifaddrs* all = nullptr;
    getifaddrs(&all);
    auto best = Reachability::None;
    for (auto* i = all; i; i = i->ifa_next) {
        // An interface can lack an address, so the pointer is checked before the family is read.
        // Loopback only reaches this device and doesn't count as a connection.
        bool connected = i->ifa_addr && (i->ifa_addr->sa_family == AF_INET || i->ifa_addr->sa_family == AF_INET6) &&
                         (i->ifa_flags & IFF_RUNNING) && !(i->ifa_flags & IFF_LOOPBACK);
        // std::max relies on the order of the enum's values: a local network wins over carrier
        // data, whichever is listed first. strncmp returns 0 for names that begin with "ww", such
        // as wwan0, which therefore count as carrier data.
        if (connected)
            best = std::max(
                best, std::strncmp(i->ifa_name, "ww", 2) ? Reachability::LocalNetwork : Reachability::CarrierData);
    }
    freeifaddrs(all);
    return best;
}
}

// atoi drops the fraction of the clock speed, so 2400.5 becomes 2400, and a missing entry becomes
// 0.
DeviceInfo::DeviceInfo()
    : id(StoredID()), operatingSystem(System()), systemVersion(Fact("/etc/os-release", "VERSION_ID")),
      maker(Fact("/sys/class/dmi/id/sys_vendor")), model(Fact("/sys/class/dmi/id/product_name")),
      processor(Fact("/proc/cpuinfo", "model name")), language(Language()), memory(SDL_GetSystemRAM()),
      processors(SDL_GetCPUCount()), processorSpeed(std::atoi(Fact("/proc/cpuinfo", "cpu MHz").c_str())),
      battery(&Battery), network(&Network) {}
