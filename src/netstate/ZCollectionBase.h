#pragma once

#include "core/Value.h"

#include <string>
#include <vector>

namespace ZNetworkLayer {

class ZMessageBuffer;
class ZObjectState;

// The base of replicated collections: it logs its changes until its object state sends them.
class ZCollectionBase {
public:
    enum class RevisionOpCode : uint8_t { Add, Remove, Edit };
    struct Revision {
        RevisionOpCode OpCode;
        uint8_t Index;
        Value Data;
    };

    explicit ZCollectionBase(std::string name) : mName(std::move(name)) {}
    ZCollectionBase(const ZCollectionBase&) = delete;
    ZCollectionBase& operator=(const ZCollectionBase&) = delete;
    virtual ~ZCollectionBase();

    const std::string& Name() const { return mName; }
    void SetName(std::string name) { mName = std::move(name); }
    // Neither a read-only nor a disabled collection is sent; either forgets its changes when it becomes so.
    bool ReadOnly() const { return mReadOnly; }
    void SetReadOnly(bool readOnly);
    bool Enable() const { return mEnable; }
    void SetEnable(bool enable);

    // False when the value does not convert, or when there is no such item.
    virtual bool Add(const Value& value) = 0;
    virtual bool Remove(const Value& value) = 0;
    virtual bool RemoveAt(uint8_t index) = 0;
    virtual bool Set(uint8_t index, const Value& value) = 0;
    virtual Value Get(uint8_t index) const = 0;
    virtual int Count() const = 0;
    virtual std::string ToString() const = 0;

    // Writes the changes and forgets them. At most 255 fit; the next message takes the rest.
    virtual void Serialize(ZMessageBuffer& message) = 0;
    // False when the message makes no sense. What is applied is not logged as a change.
    virtual bool Deserialize(ZMessageBuffer& message, bool isApplyValue) = 0;

    bool HasChange() const { return mEnable && !mReadOnly && !mChangeLog.empty(); }
    void ForgetChanges() { mChangeLog.clear(); }

protected:
    std::vector<Revision> mChangeLog;  // the oldest first

private:
    friend class ZObjectState;

    ZObjectState* mState = nullptr;  // the one that it is registered with
    bool mReadOnly = false;
    bool mEnable = true;
    std::string mName;
};

}  // namespace ZNetworkLayer
