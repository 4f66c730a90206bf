#pragma once

#include "engine/world/Skin.h"

#include <boost/describe/enum.hpp>

#include <string>

namespace engine {

// Somebody on the battlefield: a rounded token with an icon, a bar above it and a name below. It stands on
// the ground where its object is.
class Figure : public Skin {
public:
    enum class Side { Ours, Theirs, Nobodys };
    BOOST_DESCRIBE_NESTED_ENUM(Side, Ours, Theirs, Nobodys)

    std::string icon = "account";
    std::string caption;
    Side side = Side::Ours;
    float width = 44;  // in the world
    float bar = -1;    // 0 to 1, or none
    bool chosen = false;

    void PaintShadow(Painter& painter, const Camera& camera) const override;
    void Paint(Painter& painter, const Camera& camera) const override;
    static void Describe(ClassTable<Figure>& table);
};

}  // namespace engine
