#pragma once

#include "ui/framework/CUxBase.h"

// All that robbers have taken from the player since a certain time.
class CRobberyStatisticsPopup final : public CUxBase {
public:
    // A local date.
    void SetData(int64_t since);

private:
    void OnInit() override { CloseWith({"Panel/Confirm"}); }
    void OnBack() override { Close(); }
};
