// recordgen OUT schema/*.thrift: writes OUT/<file>.h and .cpp for every schema file, OUT/names.h and OUT/registry.cpp.
#include <algorithm>
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <set>
#include <sstream>
#include <string>
#include <vector>
using std::string;

namespace {
// A type as the schema spells it, nested to any depth: map<i32, Crop> has of[0] = i32 and of[1] =
// Crop. Names stay unresolved while parsing, so a field may use a type that a later file defines.
struct Type {
    string name;
    std::vector<Type> of;
}; // `of`: the types of a list's or map's contents

struct Field {
    int id;
    Type type;
    string name;
};

// Filled by Parser::Run and only read afterwards. `where` is the file and line that errors about
// the definition report, and `base` is a short name such as ReqBase, to which Header() adds
// ::Orvo::.
struct Definition {
    string name, file, where, base;
    bool isEnum;
    std::vector<std::pair<string, int>> values; // of an enumeration
    std::vector<Field> fields;                  // of a structure
    string members;                             // other members of a structure, as C++ code

    // Blueprint.Farm in the schema: Orvo.Blueprint.Farm at run time, ::Orvo::Blueprint::Farm in C++
    string Full() const { return name.starts_with("CData.") ? name : "Orvo." + name; }

    string Cpp() const {
        string r;
        for (char c : Full()) r += c == '.' ? "::" : string(1, c);
        return r;
    }

    // Full() has a dot in it whichever prefix applies, so there is a last "::" to cut at.
    string Space() const { return Cpp().substr(0, Cpp().rfind("::")); }

    // Without a dot, rfind returns npos and npos + 1 wraps to 0, so the whole name is returned.
    string Short() const { return name.substr(name.rfind('.') + 1); }
};

// A map's nodes don't move when others are added, so the pointers in `order`, and those that
// Find() returns, stay valid while more files are parsed.
std::map<string, Definition> definitions;
std::vector<const Definition*> order; // in the order of the files

template<class... A> string Cat(const A&... a) {
    std::ostringstream s;
    (s << ... << a);
    return s.str();
}

[[noreturn]] void Fail(const string& where, const string& why) {
    std::cerr << where << ": " << why << "\n";
    std::exit(1);
}

// Returns null for built-in types and for unknown ones; Check() tells these apart.
const Definition* Find(const Type& t) {
    auto d = definitions.find(t.name);
    return d == definitions.end() ? nullptr : &d->second;
}

// ---- the part of Thrift's language that the schema uses
struct Parser {
    string file, text, token;
    size_t at = 0;
    int line = 1;

    explicit Parser(const std::filesystem::path& p) : file(p.stem()) {
        std::ifstream f(p);
        std::stringstream s;
        s << f.rdbuf();
        // The added line break lets Next() find an end for a comment on the last line.
        text = s.str() + "\n";
        Next();
    }

    string Where() const { return Cat(file, ".thrift:", line); }

    // Commas and semicolons count as white space, so the rest of the parser never sees them. The
    // text is cut into words, quoted strings with their quotes, and single characters.
    void Next() {
        for (; at < text.size(); ++at) {
            if (text[at] == '\n')
                ++line;
            else if (text.compare(at, 2, "//") == 0)
                at = text.find('\n', at) - 1;
            else if (!isspace(text[at]) && text[at] != ',' && text[at] != ';')
                break;
        }
        // With the dot and the minus among its characters, Blueprint.Farm and -5 are one token
        // each.
        auto word = [&] { return at < text.size() && (isalnum(text[at]) || strchr("_.-", text[at])); };
        size_t begin = at;
        if (word())
            while (word()) ++at;
        else if (at < text.size())
            at = text[at] == '"' ? std::min(text.find('"', at + 1), text.size() - 1) + 1 : at + 1;
        token = text.substr(begin, at - begin);
    }

    // Unlike the C library's function, this one doesn't match the terminating zero, so a zero byte
    // in the text isn't part of a word.
    static const char* strchr(const char* s, char c) {
        for (; *s; ++s)
            if (*s == c) return s;
        return nullptr;
    }

    string Take() {
        if (token.empty()) Fail(Where(), "unexpected end of the file");
        string t = token;
        Next();
        return t;
    }

    bool Skip(const string& t) {
        if (token != t) return false;
        Next();
        return true;
    }

    void Want(const string& t) {
        if (!Skip(t)) Fail(Where(), "expected " + t + " before " + token);
    }

    int Number() {
        if (token.empty() || !(isdigit(token[0]) || token[0] == '-')) Fail(Where(), "expected a number, not " + token);
        return std::stoi(Take());
    }

    // Recurses for the contents. Each > is a token of its own, so the >> of nested types closes
    // two of them.
    Type ReadType() {
        Type t{Take(), {}};
        if (Skip("<"))
            while (!Skip(">")) t.of.push_back(ReadType());
        return t;
    }

    // Does nothing if there is no parenthesis. Values go to the strings that the map points to,
    // without their quotes; a key that isn't in the map ends the program.
    void ReadNotes(const std::map<string, string*>& notes) { // reads (key = "value", key = "value")
        if (!Skip("(")) return;
        while (!Skip(")")) {
            auto note = notes.find(Take());
            if (note == notes.end()) Fail(Where(), "unknown annotation");
            Want("=");
            string quoted = Take();
            *note->second = quoted.substr(1, quoted.size() - 2);
        }
    }

    void Run() {
        while (!token.empty()) {
            string what = Take(), name = Take();
            // Both have three words, of which the last is dropped here. A typedef therefore
            // defines nothing: the name it introduces must be in `kinds` if fields are to use it.
            if (what == "namespace" || what == "typedef") {
                Take();
                continue;
            }
            if (what != "struct" && what != "enum") Fail(Where(), "expected struct or enum, not " + what);
            Definition d{name, file, Where(), "", what == "enum", {}, {}, ""};
            Want("{");
            // n is the value of the next enumerator without a number: A, B = 5, C become 0, 5 and
            // 6.
            for (int n = 0; !Skip("}");) {
                if (d.isEnum) {
                    string v = Take();
                    if (Skip("=")) n = Number();
                    d.values.push_back({v, n++});
                    continue;
                }
                Field f;
                f.id = Number();
                Want(":");
                f.type = ReadType();
                f.name = Take();
                for (auto& o : d.fields)
                    if (o.id == f.id || o.name == f.name)
                        Fail(Where(), Cat(f.id, " ", f.name, " clashes with ", o.id, " ", o.name));
                d.fields.push_back(f);
            }
            // Must come before the search for message names, which leaves an annotated base alone.
            ReadNotes({{"base", &d.base}, {"members", &d.members}});
            // Messages are recognised by their names, which may end with 2.
            string n = name.back() == '2' ? name.substr(0, name.size() - 1) : name;
            // FarmMoveReq2 is looked up as FarmMoveReq and gets ReqBase. Names with a dot, such as
            // those in Blueprint, are never taken for messages.
            for (string k : {"Req", "Ack", "Noti", "Route"})
                if (!d.isEnum && d.base.empty() && name.find('.') == name.npos && n.ends_with(k)) d.base = k + "Base";
            // emplace keeps the first definition if the name is taken, so the error can tell where
            // that one is.
            auto [it, isNew] = definitions.emplace(name, d);
            if (!isNew) Fail(d.where, name + " is already defined in " + it->second.where);
            order.push_back(&it->second);
        }
    }
};

// ---- types
struct Kind {
    string cpp, kind;
    int wire, size;
};

const std::map<string, Kind> kinds = {
    {"bool", {"bool", "Boolean", 1, 1}},
    {"i8", {"int8_t", "I8", 3, 1}},
    {"i16", {"int16_t", "I16", 4, 2}},
    {"i32", {"int32_t", "I32", 5, 4}},
    {"i64", {"int64_t", "I64", 6, 8}},
    {"double", {"double", "Double", 7, 8}},
    {"float32", {"float", "Float", 5, 4}},
    {"string", {"std::string", "String", 8, 8}},
    {"typed", {"std::string", "String", 8, 8}},
    {"TimeSpan", {"::TimeSpan", "I64", 6, 8}},
    {"DateTime", {"::DateTime", "DateTime", 6, 8}},
    {"list", {"::List", "List", 9, 8}},
    {"map", {"::Map", "Map", 11, 8}},
    {"enum", {"", "I32", 5, 4}},
    {"struct", {"", "Record", 12, 8}},
};

// Definitions come before built-in names. An unknown name makes at() throw, so Check() has to run
// first.
const Kind& KindOf(const Type& t) {
    auto d = Find(t);
    return kinds.at(d ? d->isEnum ? "enum" : "struct" : t.name);
}

// Enumerations are held by value and structures through Ref: for a structure Crop, map<i32, Crop>
// gives ::Map<int32_t, ::Ref<::Orvo::Crop>>.
string CppType(const Type& t) { // fully qualified, because some fields have the same names as types
    if (auto d = Find(t)) return d->isEnum ? "::" + d->Cpp() : "::Ref<::" + d->Cpp() + ">";
    string s = KindOf(t).cpp, sep = "<";
    for (auto& a : t.of) {
        s += sep + CppType(a);
        sep = ", ";
    }
    return t.of.empty() ? s : s + ">";
}

using Names = std::map<string, const Definition*>; // keyed by qualified name, so most neighbours share a namespace

// Lists and maps are not among the permitted items, so containers can't be nested. Source() relies
// on that: a field's description has room for one key kind and one item kind.
void Check(const Type& t, const string& where) {
    if (!Find(t) && !kinds.count(t.name)) Fail(where, "unknown type " + t.name);
    const std::set<string> items = {"i8", "i16", "i32", "i64", "float32", "string"}, keys = {"i32", "string"};
    for (auto& of : t.of) {
        Check(of, where);
        auto d = Find(of);
        bool isKey = t.name == "map" && &of == &t.of[0];
        if (isKey ? !(d && d->isEnum) && !keys.count(of.name) : !d && !items.count(of.name))
            Fail(where, "no " + t.name + " has " + (isKey ? "keys" : "items") + " of type " + of.name);
    }
}

// Callers add to `text` after calling In(), and must finish with In("") to close the last
// namespace.
struct Spaced { // C++ code; In() begins and ends the namespaces
    string text, space;

    void In(const string& s) {
        if (s == space) return;
        if (!space.empty()) text += "}\n";
        if (!s.empty()) text += "\nnamespace " + s + " {\n";
        space = s;
    }
};

string Header(const string& file) {
    Spaced s;
    for (auto d : order)
        if (d->file == file && !d->isEnum) {
            s.In(d->Space());
            s.text += "struct " + d->Short() + " : " + (d->base.empty() ? "Record" : "::Orvo::" + d->base) +
                      Cat(" { RECORD(", d->fields.size() / 32 + 1, ")");
            // These must be all the sizes in `kinds`. A field of another size would be left out of
            // the structure, though Source() would still take its offset. Member order is free to
            // differ from the schema because the descriptions use offsetof.
            for (int size : {4, 2, 1, 8})
                for (auto& f : d->fields) { // sorted by size, so that there are few gaps
                    Check(f.type, d->where);
                    if (KindOf(f.type).size != size) continue;
                    // Numbers, enumerations and times are below 8 and would otherwise start
                    // without a value.
                    s.text += "\n    " + CppType(f.type) + " " + f.name + (KindOf(f.type).wire < 8 ? " = {};" : ";");
                }
            if (!d->members.empty()) s.text += "\n    " + d->members + ";";
            s.text += d->fields.empty() ? " };\n" : "\n};\n";
        }
    s.In("");
    return "// Generated from schema/" + file + ".thrift\n#pragma once\n#include \"protocol/record.h\"\n" + s.text;
}

string Descriptions(const Names& uses) {
    Spaced s;
    for (auto& [n, d] : uses) {
        s.In(d->Space());
        s.text += "extern const RecordType " + d->Short() + "_record;\n";
    }
    s.In("");
    return "#include \"protocol/describe.h\"\n" + s.text + "\n";
}

// Descriptions come in schema order, while `uses` gathers each record they point to. The
// declarations made from it are put in front, so that records can refer to each other in any
// order.
string Source(const string& file) {
    Names uses;
    string s;
    for (auto d : order)
        if (d->file == file) {
            if (d->isEnum) {
                s += "DESCRIBE_ENUM(" + d->Cpp() + ", \"" + d->Full() + "\"";
                for (auto& [v, i] : d->values) s += Cat(", {", i, ", \"", v, "\"}");
                s += ")\n";
                continue;
            }
            uses[d->Cpp()] = d;
            s += "template<> constinit const Field Fields<" + d->Cpp() + ">::list[] = {\n";
            int last = 0;
            for (auto& f : d->fields) {
                // What the container holds: a list's items or a map's values.
                const Type& item = f.type.of.empty() ? f.type : f.type.of.back();
                // A `typed` field is stored like a string, but gets String instead of Stop as its
                // item kind, which tells the two apart.
                bool isPlain = f.type.of.empty() && f.type.name != "typed";
                string record = "nullptr", names = "nullptr";
                for (auto& type : f.type.of.empty() ? std::vector{f.type} : f.type.of)
                    if (auto t = Find(type)) {
                        // Enumerations aren't added, because names.h already declares their
                        // _names.
                        if (!t->isEnum) uses[t->Cpp()] = t;
                        (t->isEnum ? names : record) = "&" + t->Cpp() + (t->isEnum ? "_names" : "_record");
                    }
                s += Cat("    {\"", f.name, "\", ", record, ", ", names, ", ", f.id, ", offsetof(T, ", f.name,
                    "), Kind::", KindOf(f.type).kind, ", Kind::", isPlain ? "Stop" : KindOf(item).kind,
                    ", Kind::", f.type.of.size() == 2 ? KindOf(f.type.of[0]).kind : "Stop", ", ",
                    (f.id > last && f.id < last + 16 ? (f.id - last) << 4 : 0) | KindOf(f.type).wire, "},\n");
                last = f.id;
            }
            // The empty entry ends the list, and keeps the array from being empty for a structure
            // without fields.
            s += Cat("    {}};\nDESCRIBE(", d->Cpp(), ", \"", d->Full(), "\", ", d->fields.size(), ")\n");
        }
    return "#include \"protocol/" + file + ".h\"\n" + Descriptions(uses) + s;
}

// Returns what protocol/table.h needs to know: the type of each table's keys if it isn't int32_t, and the record with
// the texts of each row.
string KeysAndTexts() {
    string s = "\ntemplate<class Row> struct KeyOf { using type = int32_t; };\ntemplate<class Row> struct TextsOf;\n";
    for (auto d : order) {
        if (d->isEnum || d->fields.empty()) continue;
        const Field& first = d->fields[0];
        // A table is recognised by its first field, a map from keys to rows. For map<string, X>,
        // KeyOf<X> becomes std::string.
        if (auto& of = first.type.of; of.size() == 2 && Find(of[1]) && of[0].name != "i32")
            s += "template<> struct KeyOf<" + Find(of[1])->Cpp() + "> { using type = " + CppType(of[0]) + "; };\n";
        auto texts = definitions.find("Blueprint.L10N." + d->Short());
        // Only rows directly in Blueprint get texts: Blueprint.Crop is paired with
        // Blueprint.L10N.Crop. For others TextsOf stays declared but undefined.
        if (d->name != "Blueprint." + d->Short() || texts == definitions.end() || d->name.ends_with("Table")) continue;
        // The generated Key() accepts a row or its texts, so both need a key field of the same
        // name.
        if (texts->second.fields[0].name != first.name)
            Fail(texts->second.where, "must begin with the same key as its row");
        s += "template<> struct TextsOf<" + d->Cpp() + "> {\n    using type = " + texts->second.Cpp() +
             ";\n    static auto& Key(auto& row) { return row." + first.name + "; }\n};\n";
    }
    return s;
}

string NamesHeader() {
    Names all;
    for (auto d : order) all[d->Cpp()] = d;
    Spaced s;
    for (auto& [n, d] : all) {
        s.In(d->Space());
        if (!d->isEnum) {
            s.text += "struct " + d->Short() + ";  // " + d->file + ".h\n";
            continue;
        }
        s.text += "enum class " + d->Short() + " : int32_t {";
        int next = 0;
        for (auto& [v, i] : d->values) {
            // A number is written only where the count is broken: 0, 5, 6 become A, B = 5, C.
            s.text += " " + v + (i == next ? "," : Cat(" = ", i, ","));
            next = i + 1;
        }
        s.text += " };\nextern const EnumType " + d->Short() + "_names;\nconstexpr const EnumType& TypeOf(" +
                  d->Short() + ") { return " + d->Short() + "_names; }\n";
    }
    s.In("");
    return "// Generated from the schema: every enumeration, and every record by name with the header that holds it.\n"
           "#pragma once\n#include \"engine/object/enum_type.h\"\n#include \"engine/object/date_time.h\"\n#include "
           "\"protocol/list.h\"\n" +
           s.text + "\nnamespace Blueprint = Orvo::Blueprint;  // the game's tables\n" + KeysAndTexts();
}

// Starts at 5381 and wraps at 32 bits: "Ab" gives (5381 * 33 + 65) * 33 + 98 = 5862152. The sum is
// unsigned because signed overflow would be undefined.
int32_t MessageId(const string& fullName) {
    uint32_t id = 5381;
    for (unsigned char c : fullName) id = id * 33 + c;
    return int32_t(id);
}

// Writes pointers in the order of the map's keys, without the keys. The array is therefore sorted
// by name or by signed message ID.
template<class Key>
string Table(const string& name, const std::map<Key, const Definition*>& entries, const string& what = "record") {
    string type = what == "record" ? "RecordType" : "EnumType";
    string s = "\nstatic constinit const " + type + "* const " + name + "Table[] = {\n";
    for (auto& [key, d] : entries) s += "    &" + d->Cpp() + "_" + what + ",\n";
    return s + "};\nconstinit const std::span<const " + type + "* const> " + name + " = " + name + "Table;\n";
}

string Registry() { // all records and enumerations by name, messages by their id
    // `all` and `byName` hold the same records but can sort differently: a dot comes before digits
    // and a colon after them. The first groups namespaces, the second gives the order of the
    // table.
    Names all, byName, enums;
    std::map<int32_t, const Definition*> messages, requests;
    for (auto d : order) {
        if (d->isEnum) {
            enums[d->Full()] = d;
            continue;
        }
        all[d->Cpp()] = byName[d->Full()] = d;
        if (d->base.empty()) continue;
        // Requests have a table of their own, so an ID must be unique only within its table. Two
        // equal IDs there stop the generator.
        auto [same, isNew] = (d->base == "ReqBase" ? requests : messages).emplace(MessageId(d->Full()), d);
        if (!isNew) Fail(d->where, "has the same message ID as " + same->second->name);
    }
    return Descriptions(all) + Table("recordsByName", byName) + Table("messagesById", messages) +
           Table("requestsById", requests) + Table("enumsByName", enums, "names");
}

} // namespace

int main(int argc, char** argv) {
    std::filesystem::path out = argv[1];
    std::filesystem::create_directories(out);
    std::set<string> files;
    auto write = [&](const string& name, const string& text) { // skips unchanged files, so that nothing is recompiled
        // If the file doesn't exist yet, nothing is read and the comparison with the new text
        // fails, so it is written.
        std::stringstream old;
        old << std::ifstream(out / name).rdbuf();
        if (old.str() != text) std::ofstream(out / name) << text;
    };
    // All files are parsed before any output, since types may be defined in a later file.
    for (int i = 2; i < argc; ++i) Parser(argv[i]).Run();
    for (auto d : order) files.insert(d->file);
    for (auto& f : files) {
        // Header() goes first because it checks the field types that Source() takes for granted.
        write(f + ".h", Header(f));
        write(f + ".cpp", Source(f));
    }
    write("registry.cpp", Registry());
    write("names.h", NamesHeader());
}
