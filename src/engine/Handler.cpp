#include "engine/Handler.h"

#include <algorithm>
#include <vector>

namespace engine {

// Shared with every raise that is under way. Whoever changes the list meanwhile changes a copy, so a raise
// walks what was there at its start, even when the event itself is gone.
struct HandlerList::Block {
    int holders = 1;
    std::vector<Handler> handlers;

    static void Release(Block* block) {
        if (block && --block->holders == 0) delete block;
    }
};

HandlerList::Block& HandlerList::Writable() {
    if (!mBlock) {
        mBlock = new Block;
    } else if (mBlock->holders > 1) {
        Block* copy = new Block{1, mBlock->handlers};
        Block::Release(std::exchange(mBlock, copy));
    }
    return *mBlock;
}

void HandlerList::Add(Handler handler) {
    std::vector<Handler>& handlers = Writable().handlers;
    // Owners that died never unsubscribe. Sweeping only before the list would grow keeps adding cheap.
    if (handlers.size() == handlers.capacity()) {
        std::erase_if(handlers, [](const Handler& old) { return !old.Ready(); });
    }
    handlers.push_back(std::move(handler));
}

void HandlerList::RemoveLast(const Handler& equal) {
    if (!mBlock) return;
    std::vector<Handler>& handlers = Writable().handlers;
    const auto found = std::find(handlers.rbegin(), handlers.rend(), equal);
    if (found != handlers.rend()) handlers.erase(std::next(found).base());
}

void HandlerList::RemoveAll(const LifeRef& owner) {
    if (!mBlock) return;
    std::erase_if(Writable().handlers, [&](const Handler& handler) { return handler.life == owner; });
}

void HandlerList::Clear() { Block::Release(std::exchange(mBlock, nullptr)); }

bool HandlerList::Any() const {
    return mBlock && std::any_of(mBlock->handlers.begin(), mBlock->handlers.end(),
                                 [](const Handler& handler) { return handler.Ready(); });
}

void HandlerList::Raise(void* arguments) const {
    if (!mBlock) return;
    struct Walk {
        Block* block;
        explicit Walk(Block* shared) : block(shared) { ++block->holders; }
        ~Walk() { Block::Release(block); }
    } walk(mBlock);
    for (const Handler& handler : walk.block->handlers) {
        if (handler.Ready()) handler.invoke(handler, arguments);
    }
}

}  // namespace engine
