#pragma once

#include "ui/framework/CUxBase.h"

class CMailBoxLeftPanel;
class CMailBoxMainPanel;

// The post: a rack of pigeonholes, and the letters that lie in one of them.
class CMailBoxPanel final : public CUxBase {
public:
    CMailBoxPanel();
    ~CMailBoxPanel() override;

private:
    void OnInit() override;
    void OnEnter() override;
    void OnBack() override;

    std::unique_ptr<CMailBoxLeftPanel> mLeftPanel;
    std::unique_ptr<CMailBoxMainPanel> mMainPanel;
};
