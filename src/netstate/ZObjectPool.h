#pragma once

#include "core/containers/ZObjectPool.h"

namespace ZNetworkLayer {

using ZCore::ZObjectPool;
using ZCore::ZPoolableObject;

}  // namespace ZNetworkLayer
