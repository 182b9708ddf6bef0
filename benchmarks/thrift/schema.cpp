// Prints the benchmarked records, and those that they contain, as a schema for Apache Thrift's compiler.
#include "protocol/record.h"
#include <algorithm>
#include <cstdio>
#include <set>

static std::string NameIn(std::string_view fullName) { // names in Thrift's schemas have no dots
    std::string name(fullName);
    std::replace(name.begin(), name.end(), '.', '_');
    return name;
}

static std::string TypeOf(Kind kind, const Field& field) {
    switch (kind) {
    case Kind::Boolean: return "bool";
    case Kind::I8: return "i8";
    case Kind::I16: return "i16";
    case Kind::I64:
    case Kind::DateTime: return "i64";
    case Kind::Double: return "double";
    case Kind::String: return "string";
    case Kind::Record: return NameIn(field.record->name);
    case Kind::List: return "list<" + TypeOf(field.item, field) + ">";
    case Kind::Map: return "map<" + TypeOf(field.key, field) + ", " + TypeOf(field.item, field) + ">";
    default: return "i32"; // enumerations, and a float's bits
    }
}

static void Print(const RecordType& type, std::set<const RecordType*>& printed) {
    if (!printed.insert(&type).second) return;
    for (auto& field : type.Fields())
        if (field.record) Print(*field.record, printed); // Thrift needs them first
    std::printf("struct %s {\n", NameIn(type.name).c_str());
    for (auto& field : type.Fields()) // with _, because a field can't have the same name as its type
        std::printf("  %d: optional %s _%s\n", field.id, TypeOf(field.kind, field).c_str(), field.name);
    std::printf("}\n");
}

int main(int count, char** names) {
    std::printf("namespace cpp theirs\n");
    std::set<const RecordType*> printed;
    for (int i = 1; i < count; ++i) Print(*FindRecord(names[i]), printed);
}
