/*
 * Asks for the signal before comparing parents, so that a parent that ended earlier shows as a
 * different process number.
 */
#include "engine/device/Parent.h"

#include <sys/prctl.h>
#include <unistd.h>

#include <csignal>

namespace engine {

bool EndWithParent(int parent) {
    prctl(PR_SET_PDEATHSIG, SIGTERM);
    return getppid() == parent;
}

}  // namespace engine
