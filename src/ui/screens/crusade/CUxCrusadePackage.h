#pragma once

#include "ui/framework/UxView.h"

class ZCrusadePackageInfo;

// An errand's card, with a button for each of its levels. While it is closed, it lies under a cover and
// counts down to the next time that it opens.
class CUxCrusadePackage final : public UxRow {
public:
    // When it opened, or opens next; an errand without hours comes after all others.
    static int64_t BeginOf(const ZCrusadePackageInfo& package);

    void SetInfo(std::shared_ptr<const ZCrusadePackageInfo> info);

private:
    void Refresh();
    void ShowLevels();
    void OnClickFight(int level) const;

    std::shared_ptr<const ZCrusadePackageInfo> mInfo;
};
