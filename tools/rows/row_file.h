// The form of services/data/*.rows: the rows of any tables that belong to one subject, with their texts.
//
//   # a comment
//   [Stuff]  Name Price  Type=Silo        opens a table. Bare words are columns; X=y holds for all rows below
//   20101    Wheat 2     Exp=1            a row: its key, its columns (- leaves one out), then any other fields
//       ExtName  Wheat | 小麦              indented: a field of the row's texts, in English and Chinese
//   [+Stuff]  RaftCoin                    completes rows that stand in another file, with what this subject has to say
//   Wheat     5
//   Type=Barn 1.3*Price                   or all rows that say Type=Barn, by their own Price; their own RaftCoin holds
//
// Values:  12   0.5   true   Silo   Wheat   "with blanks"   "2026-01-01 12:30:00"
//          3,2               a record: its fields in the order of the schema
//          Wheat,3;Corn,1    a list
// Where a field refers to another table (references.cpp), the row meant may be called by its Name in place of its id.
// Texts right below a [Table] hold for all its rows. A table that has only texts, such as [Dialog], is written the same way.
#pragma once
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

// A row as it was written. Whether its table and fields exist is not known yet.
struct WrittenRow {
    using Translations = std::vector<std::string>; // in the order of TextLanguages

    std::string place; // "goods.rows:12"
    std::string table; // "Stuff"
    std::string key;
    bool isAddition = false; // it completes the row that has the key
    std::map<std::string, std::string> fields;
    std::map<std::string, Translations> texts;
};

struct RowError : std::runtime_error {
    RowError(const std::string& place, const std::string& fault) : runtime_error(place + ": " + fault) {}
};

std::vector<WrittenRow> ReadRowFile(const std::string& content, const std::string& fileName); // throws RowError
std::vector<std::string> SplitAt(char separator, const std::string& text);
