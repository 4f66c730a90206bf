#pragma once

#include "ui/framework/CUxBase.h"

// A screen that is made of several views, which take taps and send actions through it.
class ItemScreen : public CUxBase {
public:
    using CUxBase::Need;
    using CUxBase::OnCreate;
    using CUxBase::OnTap;
    using CUxBase::Send;
};
