#pragma once
#include <string>

// Small values saved in the data folder, each under its own key. A value of a different type counts as missing.
struct Preferences {
    static bool Has(const std::string& key);
    static int GetInt(const std::string& key, int otherwise = 0);
    static float GetFloat(const std::string& key, float otherwise = 0);
    static std::string GetText(const std::string& key, std::string otherwise = "");
    static void SetInt(const std::string& key, int v);
    static void SetFloat(const std::string& key, float v);
    static void SetText(const std::string& key, std::string v);
    static void Delete(const std::string& key);
    static void DeleteAll();
    // Saves now, instead of when the application next pauses or quits. On failure, logs an error and returns false.
    static bool Save();
};
