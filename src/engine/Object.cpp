/*
 * Creates an object's Life when it is first watched, and ends or replaces it when handles must
 * read as none.
 */
#include "engine/Object.h"

namespace engine {

LifeRef Object::Watch() const {
    if (!mLife) mLife = LifeRef(new Life);
    return mLife;
}

void Object::Expire() {
    // All expired objects share this dead Life. Its initial holder is never released, so the count
    // stays above 0 and LifeRef does not delete a static.
    static Life gone{1, false};
    mLife.End();
    mLife = LifeRef(&gone);
}

void Object::DropHandles() {
    // Old handles keep the ended Life; the next Watch makes a new one.
    mLife.End();
    mLife = LifeRef();
}

}  // namespace engine
