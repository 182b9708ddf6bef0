// Converts table and message files to JSON and back.
#include "engine/assets/files.h"
#include "engine/assets/new_file.h"
#include "protocol/json.h"
#include "protocol/message.h"
#include <cstdio>
#include <filesystem>

// Turns a binary file into a record and prints it as JSON, or turns JSON into a record and writes
// it in binary form. Both ways depend on the record's type, which comes from the command line, the
// file's name, the ID at its beginning or the JSON itself. Errors are thrown as exceptions, which
// main reports with the input file's name.
static const char usage[] =
    "usage: records print FILE [RECORD]        prints it as JSON\n"
    "       records pack JSON FILE [RECORD]    converts JSON to FILE\n"
    "Tables are recognised by their file names (Crop.bytes, Crop.l10n.bytes), messages by the IDs at their beginning.\n"
    "With RECORD, such as CData.GridByteData or Orvo.Mail (Orvo. is optional), the file contains only that record.\n";

static const RecordType& Named(const std::string& name) {
    if (auto type = FindRecord(name)) return *type;
    if (auto type = FindRecord("Orvo." + name)) return *type;
    throw FormatError("there is no record " + name + "; names are like Orvo.FarmMoveReq and Orvo.Blueprint.Crop");
}

static const RecordType* TableOf(const std::string& path) {
    std::string name = std::filesystem::path(path).filename();
    // The longer ending must be tried first, because Crop.l10n.bytes also ends with .bytes. It
    // gives Orvo.Blueprint.L10N.CropTable, and Crop.bytes gives Orvo.Blueprint.CropTable.
    for (auto [ending, space] : {std::pair(".l10n.bytes", "Orvo.Blueprint.L10N."), {".bytes", "Orvo.Blueprint."}})
        if (name.ends_with(ending)) return FindRecord(space + name.substr(0, name.find('.')) + "Table");
    return nullptr;
}

static Ref<Record> Read(const std::string& path, const RecordType* type) {
    auto bytes = ReadFile(path);
    if (!bytes) throw FormatError("cannot be read");
    // Only a view, so `bytes` must live until the record is read.
    std::string_view body = *bytes;
    if (!type && !(type = TableOf(path))) {
        if (!(type = FindMessage(MessageIdOf(body)))) type = FindRequest(MessageIdOf(body));
        if (!type) throw FormatError("neither a table's name nor a message's ID: name the record that it contains");
        // Only a message found by its ID loses those bytes. With a named record or a table,
        // reading starts at the first byte.
        body.remove_prefix(sizeof type->id);
    }
    std::string fault;
    if (auto record = ReadMessage(*type, body, &fault)) return record;
    throw FormatError(fault);
}

// Mirrors Read(): a record named on the command line (`alone`) is written without a message ID.
// Comparing addresses makes sure that the type found under the ID is this very one.
static std::string Packed(const Record& record, bool alone) {
    auto& type = record.type();
    bool isMessage = FindMessage(type.id) == &type || FindRequest(type.id) == &type;
    return isMessage && !alone ? WriteMessage(record) : Encode(record);
}

int main(int count, char** words) {
    std::vector<std::string> word(words + 1, words + count);
    bool print = word.size() >= 2 && word.size() <= 3 && word[0] == "print";
    bool pack = word.size() >= 3 && word.size() <= 4 && word[0] == "pack";
    if (!print && !pack) {
        std::fputs(usage, stderr);
        return 2;
    }
    // Also the index of the optional RECORD: 2 after print FILE, 3 after pack JSON FILE.
    size_t files = print ? 2 : 3;
    try {
        auto type = word.size() > files ? &Named(word[files]) : nullptr;
        if (print) {
            auto record = Read(word[1], type);
            std::fputs(ToJson(*record).c_str(), stdout);
            // Packs the record again and compares it with the file. A difference is only a
            // warning, and the exit code stays 0.
            if (Packed(*record, type) != ReadFile(word[1]))
                std::fputs("It contains unknown data, so packing this JSON will create a different file.\n", stderr);
        } else {
            auto json = ReadFile(word[1]);
            if (!json) throw FormatError("cannot be read");
            auto record = FromJson(*json);
            // The JSON determines the type by itself; RECORD only confirms it and leaves out the
            // message ID.
            if (type && type != &record->type()) throw FormatError("contains " + std::string(record->type().name));
            WriteFile(word[2], Packed(*record, type));
        }
    } catch (std::exception& e) {
        std::fprintf(stderr, "%s: %s\n", word[1].c_str(), e.what());
        return 1;
    }
}
