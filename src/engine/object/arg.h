#pragma once
#include <type_traits>
#include <typeinfo>

// The argument of a message: any value. Its type is checked when the receiver reads it.
class Arg {
public:
    Arg() = default;
    template<class T>
        requires(!std::is_same_v<T, Arg>)
    Arg(const T& v) : type_(&typeid(T)), value_(&v) {}
    template<class T> const T& Get() const {
        if (!type_ || *type_ != typeid(T)) ThrowWrongType(typeid(T));
        return *static_cast<const T*>(value_);
    }

private:
    [[noreturn]] void ThrowWrongType(const std::type_info& wanted) const;
    const std::type_info* type_ = nullptr;
    const void* value_ = nullptr;
};
