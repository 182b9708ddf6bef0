/*
 * Builds the error for a message whose argument type differs from the one its handler reads.
 */
#include "engine/object/arg.h"
#include "engine/object/guard.h"
#include <stdexcept>

void Arg::ThrowWrongType(const std::type_info& wanted) const {
    throw std::runtime_error("the handler expects " + detail::Demangled(wanted) + ", but the message has " +
                             (type_ ? detail::Demangled(*type_) : "no argument"));
}
