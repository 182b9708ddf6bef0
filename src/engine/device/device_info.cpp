#include "engine/device/device_info.h"
#include <fstream>
#include <sys/utsname.h>

DeviceInfo::DeviceInfo() {
    utsname system;
    if (uname(&system) == 0) operatingSystem = std::string(system.sysname) + ' ' + system.release;
    std::ifstream product("/sys/class/dmi/id/product_name"); // not every machine has one
    std::getline(product, model);
}
