/*
 * Shows an opponent on a button and shares ownership of the record shown.
 */
#pragma once

#include "ui/framework/buttons/CUxButton.h"

class ZAssaultEnemyInfo;

// An opponent of the older assault.
class CUxButtonAssaultEnemy : public CUxButtonBasic {
public:
    void SetInfo(std::shared_ptr<const ZAssaultEnemyInfo> info);
    // Null until SetInfo has received a record.
    const std::shared_ptr<const ZAssaultEnemyInfo>& Info() const { return mInfo; }

private:
    std::shared_ptr<const ZAssaultEnemyInfo> mInfo;
};
