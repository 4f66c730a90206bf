/*
 * Keeps the latest lines of the global chat in a ring of fixed length. Listen makes OnChatReceived
 * the receiver, which fills the slot at `next`, raises the event and moves on. In a full ring
 * `next` is therefore also the oldest line.
 */
#include "ui/screens/common/CChatEvent.h"

#include "engine/Singleton.h"
#include "features/chat/ZChatManager.h"
#include "session/ZServerManager.h"

namespace CChatEvent {

namespace {

struct Store : engine::Singleton<Store> {
    std::array<std::optional<ZChatInfo>, Length> lines;
    int next = 0;
    engine::Event<ZChatInfo*> onLine;
};

std::optional<ZChatInfo>& Slot(int index) {
    return Store::Instance()->lines[static_cast<size_t>(index % Length)];
}

}  // namespace

int FirstIndex() { return Store::Instance()->next; }
int LastIndex() { return (FirstIndex() + Length - 1) % Length; }
// Adding Length keeps the remainder from going negative: with `next` at 0 this gives 23, and
// LastIndex 24.
int PreLastIndex() { return (FirstIndex() + Length - 2) % Length; }

ZChatInfo* GetInfo(int index) { return index >= 0 && Slot(index) ? &*Slot(index) : nullptr; }

engine::Event<ZChatInfo*>& OnLine() { return Store::Instance()->onLine; }

void Listen() {
    ZChatManager* chat = ZServerManager::Find<ZChatManager>();
    if (!chat) return;
    // Removes all earlier receivers, so a repeated Listen does not store lines twice.
    chat->OnChatReceived.Clear();
    chat->OnChatReceived.Add(OnChatReceived);
}

void OnChatReceived(const engine::SharedJson& data, ZChatInfo::EType type, ZChatInfo::ERoom room) {
    if (room == ZChatInfo::ERoom::Unidentify) room = ZChatInfo().GetRoom(data.get());
    if (room != ZChatInfo::ERoom::Global) return;
    Store& store = *Store::Instance();
    std::optional<ZChatInfo>& line = Slot(store.next);
    if (!line) line.emplace();
    line->SetData(data, room, type);
    // Raised before `next` moves, so handlers that ask for LastIndex still get the line before
    // this one.
    store.onLine.Raise(&*line);
    store.next = (store.next + 1) % Length;
}

void Clear() {
    Store& store = *Store::Instance();
    store.lines = {};
    store.next = 0;
}

}  // namespace CChatEvent
