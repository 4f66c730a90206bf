/*
 * Compares Values that hold object pointers: living targets differ, while destroyed ones equal
 * each other and a null pointer, in hash as well, as hashed containers require.
 */
#include "core/Value.h"

namespace {

TEST(Value, ObjectsThatAreGoneAreAllAlike) {
    struct Target : engine::Object {};
    std::optional<Target> first(std::in_place), second(std::in_place);
    const Value one(&*first), other(&*second), none(static_cast<Target*>(nullptr));
    EXPECT_NE(one, other);
    EXPECT_NE(one.Hash(), other.Hash());
    first.reset();
    second.reset();
    EXPECT_EQ(one, other);
    EXPECT_EQ(one, none);
    EXPECT_EQ(one.Hash(), other.Hash());
    EXPECT_EQ(one.Hash(), none.Hash());
}

}  // namespace
