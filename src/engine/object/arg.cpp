#include "engine/object/arg.h"
#include "engine/object/guard.h"
#include <stdexcept>

void Arg::Bad(const std::type_info& wanted) const {
    throw std::runtime_error("message argument is " + (type_ ? detail::Demangled(*type_) : "missing") +
                             ", handler wants " + detail::Demangled(wanted));
}
