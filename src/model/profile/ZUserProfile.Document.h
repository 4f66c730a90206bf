#pragma once

#include "model/profile/ZUserProfile.h"

class ZTraining;

// One document of the server on its way into a profile. ZUserProfile.Document.cpp has its keys and single
// values, ZUserProfile.Lists.cpp its lists.
class ZUserProfile::Document {
public:
    explicit Document(ZUserProfile& profile) : mProfile(profile) {}

    void Apply(const engine::Json& document);
    void ApplyActionResults(const engine::Json& document);
    void ApplyNotice(const engine::Json& data);

private:
    using Json = engine::Json;
    using Field = engine::JsonField<Document>;
    template <class Owner>
    using Loader = std::optional<engine::ParseError> (Owner::*)(const Json&);

    // The reader of a key. It throws ParseError for a bad value.
    template <auto Reader, auto... Options>
    static void By(const Json& value, Document& document) {
        (document.*Reader)(value, Options...);
    }
    void ReadKeys(const Json& document, std::span<const Field> fields);
    void Report(std::string_view text) const;
    // The last steps of the player's own document.
    void Finish();

    // Single values.
    template <auto Member>
    static void Plain(const Json& value, Document& document);
    template <auto Member>
    static void Record(const Json& value, Document& document);
    void Balance(const Json& value, EProperties property);
    void Ticket(const Json& value, EProperties property);
    // Nobody is told of these two.
    void PkTicket(const Json& value);
    void VideoAdsTicket(const Json& value);
    void CastleScore(const Json& value);
    void Stats(const Json& stats);
    void Energy(const Json& energy);
    void LiteCampaign(const Json& campaign);
    void Training(const Json& value, Loader<ZTraining> load);
    void GlobalGift(const Json& gifts);
    void ShopPack(const Json& list, Loader<ZShopPack> load);
    void Notice(const Json& notice);
    void Guild(const Json& guild);

    // Lists. A bad element costs only itself.
    enum class Sent { Whole, Changes };
    template <class Read>
    void EachElement(const Json& list, Read read);
    template <class Read>
    void EachMember(const Json& object, Read read);
    void ExpiredItems(const Json& times);
    void OrdinaryItems(const Json& quantities);
    template <class Kind>
    void Inventory(const Json& list, Items& owned, Sent sent);
    void Gems(const Json& list, Sent sent);
    void Tablets(const Json& list, Sent sent);
    void NewGems(const Json& ids);
    void TaskList(const Json& list);
    void EventTasks(const Json& list);
    void UpdateTask(const Json& data);
    void DeleteTasks(const Json& list);
    void TaskLimits(const Json& limits);
    void OfferList(const Json& offers);
    void Subscriptions(const Json& states);
    void Heroes(const Json& list, Sent sent);
    void Pets(const Json& list, Sent sent);
    void UpdateCharacter(const Json& data, Characters& owned, Sent sent);
    void ReportLevelUp(const ZCharacter& character);

    ZUserProfile& mProfile;
    std::string_view mKey;  // that is being read, for the log
    // Whose red marks are out of date.
    std::vector<std::string> mTouched;
    bool mIsEveryoneTouched = false;
};
