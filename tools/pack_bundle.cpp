// Packs a folder into an asset bundle and prints the bundle's entry for a list of bundles.
#include "engine/assets/asset_bundle.h"
#include "engine/assets/files.h"
#include "engine/assets/lz4.h"
#include "engine/assets/new_file.h"
#include "engine/device/digest.h"
#include <cstdio>
#include <cstring>

int main(int count, char** words) try {
    bool lz4 = count == 4 && !std::strcmp(words[3], "--lz4");
    if (count != 3 && !lz4) {
        std::fputs("usage: pack_bundle FOLDER FILE [--lz4]\n", stderr);
        return 2;
    }
    std::string file = words[2];
    AssetBundle::Pack(words[1], file);
    std::string bytes = ReadFile(file).value();
    std::printf("{\"hash\": \"%s\", \"crc\": 0, \"size\": %zu}\n", ToHex(Xxh128(bytes)).c_str(), bytes.size());
    if (lz4) WriteFile(file, PackLz4(bytes));
} catch (std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    return 1;
}
