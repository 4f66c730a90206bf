#pragma once

#include "model/guild/ZGuildActivity.h"
#include "ui/framework/UxView.h"

class CUxButtonUser;

// An entry of the board in the hall: what somebody says, how a bout between members ended, or a line of news.
class CUxGuildActivity : public UxRow {
public:
    using Info = std::shared_ptr<ZGuildActivity::ActivityInfo>;

    // The template of the row that shows it.
    static std::string_view RowFor(const ZGuildActivity::ActivityInfo& info);

    // False, and hidden, when it cannot be shown. With `isFakeOnline`, a member whom the computer plays is
    // online for a while.
    virtual bool SetData(Info info, bool isFakeOnline) = 0;
    virtual void RefreshTime() {}

    const Info& ActivityInfo() const { return mActivityInfo; }

protected:
    bool Keep(Info info, std::initializer_list<const char*> players);
    static void FakeBotOnline(std::string_view member);
    std::string TextOf(const std::string& key) const;

    Info mActivityInfo;
};

class CUxGuildActivityChat final : public CUxGuildActivity {
public:
    bool SetData(Info info, bool isFakeOnline) override;
    void RefreshTime() override;

private:
    engine::Bound<> mGroup;  // "Me" or "Other"
};

class CUxGuildActivityNotification final : public CUxGuildActivity {
public:
    bool SetData(Info info, bool isFakeOnline) override;
};

class CUxGuildActivityPKReport final : public CUxGuildActivity {
public:
    bool SetData(Info info, bool isFakeOnline) override;

private:
    void OnClickReplay();
};
