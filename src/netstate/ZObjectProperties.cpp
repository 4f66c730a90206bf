/*
 * Compiles the members of ZObjectProperties for these nine types in one place; the header declares
 * the same nine extern, so other files need not repeat it.
 */
#include "netstate/ZObjectProperties.h"

namespace ZNetworkLayer {

template class ZObjectProperties<bool>;
template class ZObjectProperties<uint8_t>;
template class ZObjectProperties<int16_t>;
template class ZObjectProperties<uint16_t>;
template class ZObjectProperties<int32_t>;
template class ZObjectProperties<uint32_t>;
template class ZObjectProperties<float>;
template class ZObjectProperties<engine::Vector3>;
template class ZObjectProperties<engine::Quaternion>;

}  // namespace ZNetworkLayer
