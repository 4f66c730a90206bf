#pragma once

#include "ui/framework/buttons/UxTabs.h"
#include "ui/screens/common/SearchStop.h"

class CUxScrollView;

// The camp, from which the party sets out on errands: some every day, some only at weekends.
class CCrusadePanel final : public SearchStop {
public:
    enum class ETab { Daily, Event, Shop, Rule };

private:
    void OnInit() override;
    void OnEnter() override;

    void _LoadTab(ETab tab);
    // Those that are open come first.
    void ShowPackages(std::string_view type);

    engine::Bound<CUxScrollView> mBoard;
    UxTabs mTabs;
};
