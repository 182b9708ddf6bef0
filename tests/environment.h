#pragma once
#include <cstdlib>
#include <optional>
#include <string>

// Sets an environment variable while this object exists, or removes it if there is no value.
class EnvironmentVariable {
public:
    explicit EnvironmentVariable(std::string name, std::optional<std::string> value = std::nullopt)
        : name(std::move(name)) {
        if (const char* kept = std::getenv(this->name.c_str())) before = kept;
        Set(value);
    }
    EnvironmentVariable(const EnvironmentVariable&) = delete;
    ~EnvironmentVariable() { Set(before); }

private:
    void Set(const std::optional<std::string>& value) const {
        value ? setenv(name.c_str(), value->c_str(), /*overwrite=*/1) : unsetenv(name.c_str());
    }
    const std::string name;
    std::optional<std::string> before;
};
