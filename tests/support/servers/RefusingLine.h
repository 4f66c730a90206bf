#pragma once

#include "engine/device/Http.h"

// While it lives, the server refuses every action, because none arrives whole.
class RefusingLine : public engine::HttpLine {
public:
    RefusingLine() { engine::SetHttpLine(this); }
    RefusingLine(const RefusingLine&) = delete;
    ~RefusingLine() override { engine::SetHttpLine(nullptr); }

    std::shared_ptr<engine::HttpRequest> Start(engine::HttpQuery query) override {
        for (auto& [field, text] : query.form) {
            if (field == "data") text.clear();
        }
        return HttpLine::Start(std::move(query));
    }
};
