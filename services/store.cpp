#include "services/store.h"
#include "engine/assets/files.h"
#include "engine/assets/new_file.h"
#include <sstream>

// The clock's lead, then for each record a line "TYPE NUMBER SIZE" and its bytes.
void Store::Save(const std::string& file) const {
    std::ostringstream out;
    out << ahead.ticks;
    for (auto& [key, bytes] : records)
        out << '\n' << key.first << ' ' << key.second << ' ' << bytes.size() << '\n' << bytes;
    WriteFile(file, out.str());
}

void Store::Load(const std::string& file) {
    std::istringstream in(ReadFile(file).value_or("0"));
    in >> ahead.ticks;
    while (in.good() && in.peek() != EOF) {
        Key key;
        size_t size = 0;
        in >> key.first >> key.second >> size;
        std::string& bytes = records[key] = std::string(std::min(size, in.view().size()), '\0');
        in.ignore().read(bytes.data(), std::streamsize(bytes.size()));
    }
    if (!in) throw std::runtime_error(file + " is damaged: delete it to begin anew");
}
