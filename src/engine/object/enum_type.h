// Enumerations whose values have names, for templates, IDs and logs: Name(e) == "Front", Parse("Front", e). Those of
// the schema are generated. The engine and the game define their own like this:
//   NAMED_ENUM(PanelType, Forefront, Front, Back = 5)
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>

struct EnumValue {
    int32_t number;
    const char* name;
};
struct EnumType {
    const char* name; // such as "Orvo.GuildResult"
    const EnumValue* values;
    uint32_t count;
    std::string Name(int32_t number) const; // the number itself if it has no name
    const int32_t* Find(std::string_view name) const;
    static EnumType Of(const char* name, const char* values); // values: "A, B = 4, C"
};

template<class E>
concept NamedEnum = std::is_enum_v<E> && requires { TypeOf(E()); };
template<NamedEnum E> std::string Name(E e) { return TypeOf(e).Name(int32_t(e)); }
template<NamedEnum E> bool Parse(std::string_view name, E& e) {
    auto n = TypeOf(e).Find(name);
    if (n) e = E(*n);
    return n;
}

#define ENUM_TYPE(E, ...)                                                                                              \
    const EnumType& TypeOf(E) {                                                                                        \
        static const EnumType type = EnumType::Of(#E, #__VA_ARGS__);                                                   \
        return type;                                                                                                   \
    }
#define NAMED_ENUM(E, ...)                                                                                             \
    enum class E : int32_t { __VA_ARGS__ };                                                                            \
    inline ENUM_TYPE(E, __VA_ARGS__)
#define NESTED_ENUM(E, ...)                                                                                            \
    enum class E : int32_t { __VA_ARGS__ };                                                                            \
    friend ENUM_TYPE(E, __VA_ARGS__) // inside a class
