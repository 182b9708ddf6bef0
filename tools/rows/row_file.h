// The format of services/data/*.rows. A file has the table rows that belong to one subject, with their texts.
//
//   # a comment
//   [Stuff]  Name Price  Type=Silo        begins a table. Plain words are columns; X=y applies to all rows below
//   20101    Wheat 2     Exp=1            a row: its key, its columns (- omits one), then any other fields
//       ExtName  Wheat | 小麦              indented: a field of the row's texts, in English and Chinese
//   [+Stuff]  RaftCoin                    adds fields that belong to this subject to rows in other files
//   Wheat     5
//   Type=Barn 1.3*Price                   or to all rows with Type=Barn, from their Price, unless they have a RaftCoin
//
// Values:  12   0.5   true   Silo   Wheat   "with blanks"   "2026-01-01 12:30:00"
//          3,2               a record: its fields in the order of the schema
//          Wheat,3;Corn,1    a list
// If a field refers to another table (references.cpp), the row can be given by its Name instead of its ID.
// Texts directly below a [Table] apply to all its rows. Tables with only texts, such as [Dialog], have the same format.
#pragma once
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

// A row as it was written. Its table and fields haven't been checked yet.
struct WrittenRow {
    using Translations = std::vector<std::string>; // in the order of TextLanguages

    std::string place; // such as "goods.rows:12"
    std::string table; // such as "Stuff"
    std::string key;
    bool isAddition = false; // adds fields to the rows that `key` names: 20101, Wheat or Type=Barn
    std::map<std::string, std::string> fields;
    std::map<std::string, Translations> texts;
};

struct RowError : std::runtime_error {
    RowError(const std::string& place, const std::string& fault) : runtime_error(place + ": " + fault) {}
};

std::vector<WrittenRow> ReadRowFile(const std::string& content, const std::string& fileName); // throws RowError
std::vector<std::string> SplitAt(char separator, const std::string& text);
