#pragma once

#include "core/ZObjectPool.h"

namespace ZNetworkLayer {

using ZCore::ZObjectPool;
using ZCore::ZPoolableObject;

}  // namespace ZNetworkLayer
