/*
 * Turns the reason why a payload was rejected into a runtime_error that names the record type in
 * readable form.
 */
#include "net/engine/CBinaryConverter.h"

#include <boost/core/demangle.hpp>

namespace archery::wire {

void throwDeserializeError(const std::type_info& type, std::string_view reason) {
    throw std::runtime_error("Failed to deserialize: " + boost::core::demangle(type.name()) +
                             ". exception: " + std::string(reason));
}

}  // namespace archery::wire
