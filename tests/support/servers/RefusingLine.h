#pragma once

#include "engine/device/Http.h"

// While it lives, the server refuses every action, or every request with this method, because none arrives
// whole.
class RefusingLine : public engine::HttpLine {
public:
    explicit RefusingLine(std::string method = "") : mMethod(std::move(method)) { engine::SetHttpLine(this); }
    RefusingLine(const RefusingLine&) = delete;
    ~RefusingLine() override { engine::SetHttpLine(nullptr); }

    std::shared_ptr<engine::HttpRequest> Start(engine::HttpQuery query) override {
        for (auto& [field, text] : query.form) {
            if (mMethod.empty() ? field == "data" : text == mMethod) text.clear();
        }
        return HttpLine::Start(std::move(query));
    }

private:
    std::string mMethod;
};
